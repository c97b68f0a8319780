#pragma once

#include "game/shell/sprites/Catalogue.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// A load that grows and shrinks from picture to picture. Each fades in over the one before.
class StepAlphaAnimation final : public GameComponent {
 public:
  std::vector<SpritePtr> Steps;  // the smallest first
  engine::Handle<engine::SpriteRenderer> ActiveState, AppearingState;

  void Show(float step);  // counts from 0 and may lie between two; -1: nothing yet
  void Describe(engine::Fields& f) override;

 private:
  SpritePtr At(float step) const;
};

}  // namespace Verdalis
