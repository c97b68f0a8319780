/*
 * Runs the callbacks of one event through the engine's listener list and wraps what they throw in
 * an exception that names the event. The list also remembers the watchers, by which callbacks are
 * dropped when their component is gone.
 */
#include "framework/events/Handler.h"

#include "engine/objects/Component.h"
#include "framework/core/WrapperException.h"
#include "framework/log/Log.h"

namespace VQ::Events {

class EventCallbackException : public WrapperExceptionOf<EventCallbackException> {
 public:
  EventCallbackException(std::string_view eventName, engine::ExceptionPtr inner)
      : ExceptionOf("Failed to call event callback for " + std::string(eventName), std::move(inner)) {}
};

// Whether it is a component is noted now, since a destroyed object can't be asked any more. Null
// counts as none.
Watcher::Watcher(const engine::Living* object)
    : Object(object), IsComponent(dynamic_cast<const engine::Component*>(object) != nullptr) {}

bool HandlerBase::Fire(const void* const* arguments) {
  // Captures nothing and gets the name as an argument, because a callback may have destroyed this
  // handler before the report.
  constexpr auto report = [](std::string_view eventName) {
    Log::TraceException(EventCallbackException(engine::ShortName(eventName), engine::Capture()), true);
  };
  return _actions.Walk(arguments, report, _eventName);
}

std::vector<Watcher> HandlerBase::Watchers() const {
  std::vector<Watcher> watchers;
  for (const auto& entry : _actions.Entries()) watchers.emplace_back(entry.Watcher.Get());
  return watchers;
}

bool HandlerBase::FixWatchers() {
  bool anyGone = _actions.RemoveUnwatched();
  // Pending removals go in the same pass but don't count for the result.
  CleanUp();
  return !anyGone;
}

}  // namespace VQ::Events
