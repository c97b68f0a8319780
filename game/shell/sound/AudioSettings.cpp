#include "game/shell/sound/AudioSettings.h"

#include "game/state/GameState.h"
#include "game/state/SettingsController.h"

namespace Verdalis {

void AudioSettings::WhenCreated() {
  _musicGroup = engine::Packages::Find<engine::SoundGroup>("Music");
  _effectsGroup = engine::Packages::Find<engine::SoundGroup>("Effects");
  VQ::Hear<Events::Settings_MusicChanged>(this, &AudioSettings::Follow<Events::Settings_MusicChanged>);
  VQ::Hear<Events::Settings_SoundChanged>(this, &AudioSettings::Follow<Events::Settings_SoundChanged>);
  VQ::Hear<Events::AppFocusChanged>(this, &AudioSettings::OnFocus);
  Apply();
}

void AudioSettings::OnFocus(const Events::AppFocusChanged& event) {
  _appFocus = event.InFocus;
  Apply();
}

void AudioSettings::UpdateVideoAdMute(bool isMuted) {
  _videoAd = isMuted;
  Apply();
}

void AudioSettings::Apply() const {
  const auto& settings = Player<SettingsController>();
  const bool isSilent = !_appFocus || _videoAd;
  _musicGroup->SetMuted(isSilent || !settings.MusicEnabled());
  _effectsGroup->SetMuted(isSilent || !settings.SoundsEnabled());
}

}  // namespace Verdalis
