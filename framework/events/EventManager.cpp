/*
 * Holds one handler per event type in a vector, indexed by the type's number, and makes it on
 * first use. The EventHelper created by the constructor calls back for the regular clean-ups.
 */
#include "framework/events/EventManager.h"

#include "framework/events/EventHelper.h"

namespace VQ::Events {

EventManager::EventManager() { engine::Object::Make("[EventHelper]")->Add<EventHelper>(); }

HandlerBase& EventManager::HandlerOf(Kind& kind) {
  static size_t count = 0;
  // 0 means not yet numbered, so slot 0 stays empty: the third type gets 3 and needs a vector of 4
  // slots.
  if (kind.Number == 0) kind.Number = ++count;
  auto& handlers = Instance()._handlers;
  if (handlers.size() <= kind.Number) handlers.resize(kind.Number + 1);
  std::unique_ptr<HandlerBase>& handler = handlers[kind.Number];
  // Also empty after ClearHandlers; the type keeps its number, so the new handler takes the old
  // slot.
  if (!handler) handler = std::make_unique<HandlerBase>(kind.Name);
  return *handler;
}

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
