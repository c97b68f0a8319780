#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Gives the scenery of the farm the look of its region.
class FarmSpritesController final : public FarmView {
 public:
  engine::Handle<engine::SpriteRenderer> BackgroundImage, MarketImage, InitRoadPatchImage;
  engine::Handle<engine::Image> GroundImage;
  std::vector<engine::Handle<engine::SpriteRenderer>> ConveyorLineImages, InitFenceImages;

  void Describe(engine::Fields& f) override {
    FIELDS(f, BackgroundImage, MarketImage, InitRoadPatchImage, GroundImage, ConveyorLineImages, InitFenceImages)
  }

 protected:
  void Init() override;
};

}  // namespace Verdalis
