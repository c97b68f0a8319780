#include "game/ui/kit/ButtonStateBasedSprite.h"

#include "engine/controls/Group.h"
#include "engine/controls/Image.h"
#include "game/ui/PriceColor.h"

namespace Verdalis {
namespace {

constexpr engine::Color OutlineWhenOff{0x55 / 255.0F, 0x4B / 255.0F, 0x42 / 255.0F, 1};  // of stone

}  // namespace

void ButtonStateBasedSprite::Describe(engine::Fields& f) {
  FIELDS(f, InteractableSprite, NotInteractableSprite)
  f("ButtonForCheck", ButtonForCheck, {.Optional = true});
}

const engine::Button& ButtonStateBasedSprite::Button() const {
  return ButtonForCheck ? *ButtonForCheck : *Get<engine::Button>();
}

void ButtonStateBasedSprite::WhenFirstFrame() {
  for (engine::Label* each : Button().Owner().GetAllBelow<engine::Label>())
    _texts.emplace_back(each, each->Style().OutlineColor);
}

void ButtonStateBasedSprite::WhenLateUpdated() {
  const engine::Button& button = Button();
  // A window on its way out keeps its looks.
  if (const auto* group = button.Owner().GetAbove<engine::Group>(); group && !group->IsInteractable()) return;
  const bool isOff = !button.IsInteractable() || LooksOff;
  if (auto* face = dynamic_cast<engine::Image*>(button.Face.Get()))
    face->Sprite = isOff ? NotInteractableSprite : InteractableSprite;
  for (const auto& [text, outline] : _texts)
    if (text) text->SetOutlineColor(text->Color == TooDear ? engine::Color() : isOff ? OutlineWhenOff : outline);
}

}  // namespace Verdalis
