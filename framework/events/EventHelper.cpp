/*
 * Drives the upkeep of the event manager: it adds up frame time until a clean-up is due, and has
 * the handlers checked after each scene load. It also lists the subscribers, as data in Events or
 * as lines in the console.
 */
#include "framework/events/EventHelper.h"

#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "framework/events/EventManager.h"

namespace VQ::Events {
namespace {

std::string ClassOf(const Watcher& watcher) {
  // typeid gives the object's actual class but needs an object, so a subscriber without one is
  // written as "null".
  return watcher.Object ? engine::FullTypeName(typeid(*watcher.Object)) : "null";
}

}  // namespace

// The clean-up has to go on in later scenes, so the owner must outlast the one it was made in.
void EventHelper::WhenCreated() { Owner().SurviveSceneLoads(); }
void EventHelper::WhenEnabled() { engine::Scenes::WasLoaded().Add({this, &EventHelper::OnSceneLoaded}); }
// Names the same object and method as WhenEnabled, which is how the callback is found again.
void EventHelper::WhenDisabled() { engine::Scenes::WasLoaded().Remove({this, &EventHelper::OnSceneLoaded}); }
void EventHelper::OnSceneLoaded() { EventManager::Instance().CheckHandlersOnLoad(); }

void EventHelper::WhenUpdated() {
  // The frame that cleans up adds no time. With frames of 0.5 s the sum is 10 after 20 frames,
  // which isn't yet more than 10; the 21st makes it 10.5 and the 22nd cleans up.
  if (_cleanupTimer > EventManager::CleanUpInterval) {
    EventManager::Instance().CleanUp();
    _cleanupTimer = 0;
  } else {
    _cleanupTimer += engine::Clock::FrameSeconds();
  }
}

void EventHelper::Fill() {
  Events.clear();
  for (const HandlerBase* handler : EventManager::Instance().Handlers()) {
    EventData& data = Events.emplace_back();
    data.Name = handler->EventName();
    for (const Watcher& watcher : handler->Watchers())
      if (watcher.IsComponent)
        data.MonoWatchers.push_back(watcher.Object);
      else
        data.OtherWatchers.push_back(ClassOf(watcher));
  }
}

void EventHelper::CheckEventHandlers() {
  for (const HandlerBase* handler : EventManager::Instance().Handlers()) {
    // Fill, in contrast, also lists events without subscribers.
    if (!handler->HasWatchers()) continue;
    std::string name(handler->EventName());
    engine::Console::Write(engine::LogType::Log, {}, name);
    for (const Watcher& watcher : handler->Watchers())
      engine::Console::Write(engine::LogType::Log, {}, name + " => " + ClassOf(watcher));
  }
}

void EventHelper::ClearEventHandlers() { EventManager::Instance().ClearHandlers(); }

}  // namespace VQ::Events
