#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Gives the scenery of the farm the look of its region.
class FarmSpritesController final : public FarmView {
 public:
  engine::Handle<engine::SpriteRenderer> BackgroundImage, MarketImage, InitRoadPatchImage;
  std::vector<engine::Handle<engine::SpriteRenderer>> GroundImages, ConveyorLineImages, InitFenceImages;

  void Describe(engine::Fields& f) override {
    FIELDS(f, BackgroundImage, MarketImage, InitRoadPatchImage, GroundImages, ConveyorLineImages, InitFenceImages)
  }

 protected:
  void Init() override;
};

// Part of a region's scenery: what lies under everything has this colour.
class GroundColor final : public GameComponent {
 public:
  engine::Color Color;
  void Describe(engine::Fields& f) override { FIELDS(f, Color) }

 protected:
  void WhenFirstFrame() override {
    if (engine::Camera* camera = engine::Camera::Main()) camera->Background = Color;
  }
};

}  // namespace Verdalis
