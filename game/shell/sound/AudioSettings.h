#pragma once

#include "engine/sound/Sound.h"
#include "game/events/ApplicationEvents.h"

namespace Verdalis {

// Keeps music and effects as loud as the player's switches say. All is silent while the game isn't in front and while
// an ad plays its own sound.
class AudioSettings final : public engine::Component {
 public:
  void UpdateVideoAdMute(bool isMuted);

 protected:
  void WhenCreated() override;

 private:
  template <class Event>
  void Follow(const Event&) {
    Apply();
  }
  void OnFocus(const Events::AppFocusChanged& event);
  void Apply() const;

  std::shared_ptr<engine::SoundGroup> _musicGroup, _effectsGroup;
  bool _appFocus = true, _videoAd = false;
};

}  // namespace Verdalis
