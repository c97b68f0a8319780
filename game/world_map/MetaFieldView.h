#pragma once

#include "engine/drawing/Particles.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/events/MetaEvents.h"
#include "game/ui/kit/Animations.h"
#include "game/world_map/BuildViews.h"

namespace Verdalis {

// A building on the map, or one that is being carried there. A tap collects what it has earned.
class MetaFieldView final : public MapView {
 public:
  float YOffset = 70;                             // by which a carried one is lifted
  engine::Color SelectionColor, NotAllowedColor;  // of a carried one, where it can be put down and where not
  engine::Color OtherDye;                         // meanwhile, of those that don't merge with it
  engine::Handle<engine::Object> FieldRoot, CashMainIconRoot, CashTimer, MatchSign;
  engine::Handle<engine::SpriteRenderer> Picture;
  engine::Handle<GridAreaView> Outline;
  engine::Handle<engine::Image> CashTimerProgressBar;
  engine::Handle<engine::Label> CashTimerText;
  engine::Handle<MoveFadeText> CashFlyingText;
  engine::Handle<engine::ParticleRenderer> FieldMergeEffect;
  void Describe(engine::Fields& f) override;

  void Init(MetaBuildManager::Building building);
  const MetaPlacedObjectState& State() const { return *_building; }
  bool IsOf(const MetaBuildManager::Building& building) const { return _building == building; }
  bool Tap();  // false when there was nothing to collect
  bool TryCollect();

 protected:
  void WhenFirstFrame() override;
  void WhenUpdated() override;
  void Refresh() override;

 private:
  bool IsCarried() const;
  void Place();
  void Jump(float strength);
  void OnPlaced(const Events::Meta::MetaObjectPlaced& event);

  MetaBuildManager::Building _building;
  engine::Vector2 _aside;  // of the building from its place, while it is lifted or settles
  engine::Tween _jump;
};

}  // namespace Verdalis
