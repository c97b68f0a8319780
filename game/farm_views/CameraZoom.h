#pragma once

#include "game/ui/Attention.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// The farm opens out of its middle. Until then the player can do nothing.
class CameraZoom final : public GameComponent {
 public:
  float ZoomValue = 50, AnimDuration = 2;
  engine::Handle<engine::Object> RaycastBlocker;

  void ShowAnim();
  void Describe(engine::Fields& f) override { FIELDS(f, ZoomValue, AnimDuration, RaycastBlocker) }

 private:
  Attention _opening;
};

}  // namespace Verdalis
