#include "framework/events/EventManager.h"

#include "framework/events/EventHelper.h"

namespace VQ::Events {

EventManager::EventManager() { engine::Object::Make("[EventHelper]")->Add<EventHelper>(); }

std::vector<HandlerBase*> EventManager::Handlers() const {
  std::vector<HandlerBase*> handlers;
  for (const auto& handler : _handlers)
    if (handler) handlers.push_back(handler.get());
  return handlers;
}

void EventManager::CleanUp() {
  for (HandlerBase* handler : Handlers()) handler->CleanUp();
}

void EventManager::CheckHandlersOnLoad() {
  for (HandlerBase* handler : Handlers()) handler->FixWatchers();
}

}  // namespace VQ::Events
