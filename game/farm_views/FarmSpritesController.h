#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Gives the scenery of the farm the look of its region, and the weather and decoration of its level.
class FarmSpritesController final : public FarmView {
 public:
  engine::Handle<engine::SpriteRenderer> BackgroundImage, MarketImage, InitRoadPatchImage;
  std::vector<engine::Handle<engine::SpriteRenderer>> GroundImages, ConveyorLineImages, InitFenceImages;
  engine::OrderedMap<int, std::vector<std::shared_ptr<engine::Template>>> LevelLooks;  // by region and level

  void Describe(engine::Fields& f) override {
    FIELDS(f, BackgroundImage, MarketImage, InitRoadPatchImage, GroundImages, ConveyorLineImages, InitFenceImages,
           LevelLooks)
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
