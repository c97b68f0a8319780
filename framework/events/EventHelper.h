#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "framework/events/Handler.h"

namespace VQ::Events {

// Who listens to one event, for developers.
struct EventData {
  std::string Name;
  std::vector<engine::Handle<const engine::Living>> MonoWatchers;  // components; null for destroyed ones
  std::vector<std::string> OtherWatchers;                          // the classes of the others
};

// Cleans the event manager's handlers up, every 10 s of game time and when a scene has been loaded. The manager makes
// it.
class EventHelper final : public engine::Component {
 public:
  std::vector<EventData> Events;

  void Fill();                // Events, anew
  void CheckEventHandlers();  // writes every event's subscribers to the console
  void ClearEventHandlers();  // drops every subscription

 protected:
  void WhenCreated() override;
  void WhenEnabled() override;
  void WhenDisabled() override;
  void WhenUpdated() override;

 private:
  void OnSceneLoaded();
  float _cleanupTimer = 0;
};

}  // namespace VQ::Events
