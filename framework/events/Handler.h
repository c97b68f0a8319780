#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/base/TypeName.h"
#include "framework/core/Namespaces.h"

namespace VQ::Events {

// Who subscribed. Callbacks whose watcher is a destroyed component are dropped when a scene has been loaded.
struct Watcher {
  Watcher(const engine::Living* object = nullptr);

  engine::Handle<const engine::Living> Object;
  bool IsComponent = false;
};

// The subscribers of one event. They are called in the order of subscription, within `Fire`; one that fails is reported
// and the others still run. An unsubscribed callback is never called again, but keeps its place until the next
// clean-up, in case it is subscribed again.
class HandlerBase {
 public:
  explicit HandlerBase(std::string_view eventName) : _eventName(eventName) {}

  void Subscribe(const Watcher& watcher, engine::AnyCallback action) {
    _actions.Add(std::move(action), watcher.Object, watcher.IsComponent);
  }
  void Unsubscribe(const engine::AnyCallback& action) { _actions.Remove(action); }
  bool Fire(const void* const* arguments);  // false when a callback destroyed the handler

  std::vector<Watcher> Watchers() const;
  bool HasWatchers() const { return !_actions.Entries().empty(); }
  std::string_view EventName() const { return _eventName; }  // with its namespace
  void CleanUp() { _actions.Tidy(); }                        // applies the pending removals
  bool FixWatchers();                                        // false when it dropped callbacks of destroyed components

 private:
  std::string_view _eventName;
  engine::ListenerList _actions;
};

// The same for callbacks that take a T, or nothing at all.
template <class... T>
requires(sizeof...(T) <= 1) class Handler : public HandlerBase {
 public:
  using Action = engine::Callback<const T&...>;

  Handler() : HandlerBase(Name()) {}
  void Subscribe(const Watcher& watcher, Action action) { HandlerBase::Subscribe(watcher, std::move(action)); }
  void Unsubscribe(const Action& action) { HandlerBase::Unsubscribe(action); }
  bool Fire(const T&... argument) {
    const void* const places[] = {std::addressof(argument)..., nullptr};
    return HandlerBase::Fire(places);
  }

 private:
  static constexpr std::string_view Name() {
    if constexpr (sizeof...(T) == 0)
      return "UntypedHandler";
    else
      return engine::FullTypeName<T...>();
  }
};

}  // namespace VQ::Events
