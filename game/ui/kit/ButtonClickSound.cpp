#include "game/ui/kit/ButtonClickSound.h"

#include "game/shell/sound/SoundHelper.h"

namespace Verdalis {

void ButtonClickSound::WhenCreated() {
  GameComponent::WhenCreated();
  Get<engine::Button>()->Clicked.Add({this, &ButtonClickSound::Play});
}

void ButtonClickSound::Play() { SoundHelper::PlaySound(SoundId{Id}); }

}  // namespace Verdalis
