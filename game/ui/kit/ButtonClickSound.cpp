#include "game/ui/kit/ButtonClickSound.h"

#include "game/shell/sound/SoundHelper.h"

namespace Verdalis {

// Not through `Clicked`, whose listeners a window may replace.
void ButtonClickSound::WhenCreated() {
  GameComponent::WhenCreated();
  Get<engine::Button>()->Listeners.emplace_back(this);
}

void ButtonClickSound::WhenClicked() {
  if (IsActiveAndEnabled()) SoundHelper::PlaySound(SoundId{Id});
}

}  // namespace Verdalis
