/*
 * Keeps a list of the buses that have subscribers, so that they can be tidied without knowing
 * their owners. A bus enters the list when someone subscribes and is marked as forgotten once its
 * handler is found empty. The next pass of CheckEventBuses takes it out; passes are started by the
 * timer and by scene loads.
 */
#include "framework/events/EventBus.h"

#include <algorithm>

#include "engine/objects/Scenes.h"

namespace VQ::Events {

void BaseEventBus::FixWatchers() {
  Handler().FixWatchers();
  // Must come last, as it looks at what the handler has left.
  TryUnregister();
}

void BaseEventBus::CleanUp() {
  Handler().CleanUp();
  TryUnregister();
}

void BaseEventBus::TryRegister() { EventBusManager::Instance().TryRegister(*this); }

void BaseEventBus::TryUnregister() {
  if (!Handler().HasWatchers() && EventBusManager::HasInstance()) EventBusManager::SafeInstance()->TryUnregister(*this);
}

void EventBusManager::Init() { engine::Scenes::WasLoaded().Add({this, &EventBusManager::OnSceneLoaded}); }

void EventBusManager::WhenUpdated() {
  if (_cleanUpTimer.DeltaTick()) CheckEventBuses(&BaseEventBus::CleanUp);
}

void EventBusManager::OnSceneLoaded() { CheckEventBuses(&BaseEventBus::FixWatchers); }

void EventBusManager::TryRegister(BaseEventBus& bus) {
  // A bus that was marked but not yet taken out keeps its old entry, so none is listed twice.
  if (Entry* entry = Find(bus))
    entry->IsForgotten = false;
  else
    _buses.push_back({&bus});
}

void EventBusManager::TryUnregister(const BaseEventBus& bus) {
  // Only marks: this is also reached from the loop in CheckEventBuses, where erasing would break
  // the iteration.
  if (Entry* entry = Find(bus)) entry->IsForgotten = true;
}

void EventBusManager::CheckEventBuses(void (BaseEventBus::*act)()) {
  for (Entry& entry : _buses)
    if (entry.Bus) (entry.Bus.Get()->*act)();
  std::erase_if(_buses, [](const Entry& entry) { return entry.IsForgotten || !entry.Bus; });
}

EventBusManager::Entry* EventBusManager::Find(const BaseEventBus& bus) {
  auto found = std::find_if(_buses.begin(), _buses.end(), [&](const Entry& entry) { return entry.Bus == &bus; });
  return found == _buses.end() ? nullptr : &*found;
}

}  // namespace VQ::Events
