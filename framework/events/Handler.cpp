#include "framework/events/Handler.h"

#include "engine/objects/Component.h"
#include "framework/core/Log.h"
#include "framework/core/WrapperException.h"

namespace VQ::Events {

class EventCallbackException : public WrapperExceptionOf<EventCallbackException> {
 public:
  EventCallbackException(std::string_view eventName, engine::ExceptionPtr inner)
      : ExceptionOf("Failed to call event callback for " + std::string(eventName), std::move(inner)) {}
};

Watcher::Watcher(const engine::Living* object)
    : Object(object), IsComponent(dynamic_cast<const engine::Component*>(object) != nullptr) {}

void HandlerBase::ReportFailure(std::string_view eventName) {
  Log::TraceException(EventCallbackException(eventName, engine::Capture()), true);
}

}  // namespace VQ::Events
