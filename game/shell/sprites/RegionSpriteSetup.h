#pragma once

#include "engine/drawing/Clip.h"
#include "game/farm/TruckInfoProvider.h"
#include "game/shell/sprites/FieldSpriteSetup.h"

namespace Verdalis {

// How closed land looks while at least so many quests are left on it. The instrument is what clears it next.
struct ClosedFieldSprites {
  int Quests = 0;
  SpritePtr FieldSprite, InstrumentSprite, InstrumentGlowSprite;

  void Describe(engine::Fields& f);
};

// The look of the farm in one region. Each region's package has its own drawings under the same names; what it lacks is
// that of the first region.
class RegionSpriteSetup final : public engine::DataAsset {
 public:
  SpritePtr FarmBackgroundSprite, FarmGroundSprite, RoadSprite, RoadEndSprite, RoadPatchSprite, MarketSprite,
      ConveyorLineSprite, FenceSprite, ClosedFenceSprite, PlantGroundSprite, AnimalGroundSprite, MarkSprite,
      BarnHighlightSprite, MarketHighlightSprite, EndLevelRoad;
  SpritePtr PaddockTopSprite, PaddockSideSprite, PaddockFloorSprite, PaddockEndSprite, PaddockGateSprite;
  std::shared_ptr<engine::Clip> RoadBeltClip, ConveyorRushClip;  // of the lightning boosters; none: the usual ones
  SpritePtr RoadBeltEndSprite;
  TemplatePtr BarnPrefab, ParticlesPrefab;
  engine::OrderedMap<int, TruckOverrideEntry> TruckOverrides;           // by the truck's stage
  std::vector<ClosedFieldSprites> FieldStateSprites, RoadStateSprites;  // most quests last

  SpritePtr GetGroundSprite(FieldCategory category) const {
    return category == FieldCategory::Plant ? PlantGroundSprite : AnimalGroundSprite;
  }
  // By the number of quests that are left on it.
  SpritePtr GetClosedFieldStateSprite(int quests) const { return ClosedState(FieldStateSprites, quests).FieldSprite; }
  SpritePtr GetClosedFieldInstrumentSprite(int quests) const {
    return ClosedState(FieldStateSprites, quests).InstrumentSprite;
  }
  SpritePtr GetClosedFieldInstrumentGlowSprite(int quests) const {
    return ClosedState(FieldStateSprites, quests).InstrumentGlowSprite;
  }
  SpritePtr GetClosedRoadStateSprite(int quests) const { return ClosedState(RoadStateSprites, quests).FieldSprite; }
  SpritePtr GetClosedRoadInstrumentSprite(int quests) const {
    return ClosedState(RoadStateSprites, quests).InstrumentSprite;
  }
  SpritePtr GetClosedRoadInstrumentGlowSprite(int quests) const {
    return ClosedState(RoadStateSprites, quests).InstrumentGlowSprite;
  }

  void DressRoadBelt(engine::ClipRenderer& belt) const;  // and its end, which lies below it
  void Describe(engine::Fields& f) override;

 private:
  static ClosedFieldSprites ClosedState(const std::vector<ClosedFieldSprites>& states, int quests);
};

}  // namespace Verdalis
