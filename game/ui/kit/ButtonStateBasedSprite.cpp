#include "game/ui/kit/ButtonStateBasedSprite.h"

#include "engine/controls/Group.h"
#include "engine/controls/Image.h"

namespace Verdalis {

void ButtonStateBasedSprite::Describe(engine::Fields& f) {
  FIELDS(f, InteractableSprite, NotInteractableSprite)
  f("ButtonForCheck", ButtonForCheck, {.Optional = true});
}

void ButtonStateBasedSprite::WhenLateUpdated() {
  const engine::Button& button = ButtonForCheck ? *ButtonForCheck : *Get<engine::Button>();
  // A window on its way out keeps its looks.
  if (const auto* group = button.Owner().GetAbove<engine::Group>(); group && !group->IsInteractable()) return;
  if (auto* face = dynamic_cast<engine::Image*>(button.Face.Get()))
    face->Sprite = button.IsInteractable() && !LooksOff ? InteractableSprite : NotInteractableSprite;
}

}  // namespace Verdalis
