#pragma once

#include "engine/controls/Control.h"
#include "engine/drawing/Sprite.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Gives a button one picture while it can be used and another one while it can't.
class ButtonStateBasedSprite final : public GameComponent {
 public:
  std::shared_ptr<engine::Sprite> InteractableSprite, NotInteractableSprite;
  engine::Handle<engine::Button> ButtonForCheck;  // without one, the button on its own object
  bool LooksOff = false;                          // though a tap still tells more
  void Describe(engine::Fields& f) override;

 protected:
  void WhenLateUpdated() override;
};

}  // namespace Verdalis
