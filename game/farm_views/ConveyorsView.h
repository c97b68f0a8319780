#pragma once

#include "game/farm_views/FarmView.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"

namespace Verdalis {

class Conveyor;

// One belt with its box between the barn and the market.
class ConveyorView final : public GameComponent {
 public:
  engine::Handle<engine::Object> BoxPos, BoxStartPos, BoxEndPos;
  engine::Handle<engine::SpriteRenderer> BoxImage, Rollers;
  engine::Handle<engine::Image> ProgressBar;
  engine::Handle<BalanceUpdateAnimation> StorageText;
  std::shared_ptr<engine::Sprite> BoxEmptySprite, BoxFullSprite;

  void Show(const Conveyor& line);
  void Describe(engine::Fields& f) override;
};

class ConveyorsView final : public FarmView {
 public:
  std::vector<engine::Handle<ConveyorView>> ConveyorViews;  // as many as there can be lines

  void Describe(engine::Fields& f) override { FIELDS(f, ConveyorViews) }

 protected:
  void WhenUpdated() override;
};

}  // namespace Verdalis
