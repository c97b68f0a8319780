#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "engine/drawing/Sprite.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Gives a button one picture while it can be used and another one while it can't. What stands on it is outlined in the
// colour of the picture, and a price that is too dear in white.
class ButtonStateBasedSprite final : public GameComponent {
 public:
  std::shared_ptr<engine::Sprite> InteractableSprite, NotInteractableSprite;
  engine::Handle<engine::Button> ButtonForCheck;  // without one, the button on its own object
  bool LooksOff = false;                          // though a tap still tells more
  void Describe(engine::Fields& f) override;

 protected:
  void WhenFirstFrame() override;
  void WhenLateUpdated() override;

 private:
  const engine::Button& Button() const;
  // With their outlines while it can be used
  std::vector<std::pair<engine::Handle<engine::Label>, engine::Color>> _texts;
};

}  // namespace Verdalis
