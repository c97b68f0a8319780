#include "game/ui/kit/ButtonClickSound.h"

#include "game/shell/sound/SoundHelper.h"

namespace Verdalis {

// Among the listeners of the content, which stay when code takes its own back.
void ButtonClickSound::WhenCreated() {
  GameComponent::WhenCreated();
  Get<engine::Button>()->Listeners.emplace_back(this);
}

void ButtonClickSound::WhenClicked() {
  if (IsActiveAndEnabled()) SoundHelper::PlaySound(SoundId{Id});
}

}  // namespace Verdalis
