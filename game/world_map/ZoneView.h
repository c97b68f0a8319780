#pragma once

#include "engine/controls/Label.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/events/MetaEvents.h"
#include "game/ui/tutorial/TutorialTarget.h"
#include "game/world_map/MapView.h"

namespace Verdalis {

// A piece of land: overgrown until it is bought, then with a chest on it, then a place for a building.
class ZoneView final : public MapView {
 public:
  std::vector<std::shared_ptr<engine::Sprite>> Obstacles;  // of which each piece has one
  std::shared_ptr<engine::Sprite> ClosedChest, OpenedChest;
  engine::Color EnoughColor, NotEnoughColor;  // of the price
  engine::Handle<engine::SpriteRenderer> Ground, Obstacle, Outline, RewardChest, PriceSign;
  engine::Handle<engine::Object> OldChestRoot;  // says that there is a chest to be found
  engine::Handle<engine::Label> PriceText;
  engine::Handle<engine::ParticleRenderer> Leaves;
  engine::Handle<TutorialTarget> Target;
  void Describe(engine::Fields& f) override;

  void Init(GridCoords zone);
  GridCoords ZoneCoords() const { return _zone; }
  void Tap();

 protected:
  void WhenFirstFrame() override;
  void Refresh() override;

 private:
  bool CanBeOpened() const;
  void CollectReward();
  void OnZoneUnlocked(const Events::Meta::ZoneUnlocked& event);

  GridCoords _zone;
  bool _isChestOpen = false;
};

}  // namespace Verdalis
