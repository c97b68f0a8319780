#include "game/ui/kit/ButtonStateBasedSprite.h"

#include "engine/controls/Image.h"

namespace Verdalis {

void ButtonStateBasedSprite::Describe(engine::Fields& f) {
  FIELDS(f, InteractableSprite, NotInteractableSprite)
  f("ButtonForCheck", ButtonForCheck, {.Optional = true});
}

void ButtonStateBasedSprite::WhenLateUpdated() {
  const engine::Button& button = ButtonForCheck ? *ButtonForCheck : *Get<engine::Button>();
  if (auto* face = dynamic_cast<engine::Image*>(button.Face.Get()))
    face->Sprite = button.IsInteractable() ? InteractableSprite : NotInteractableSprite;
}

}  // namespace Verdalis
