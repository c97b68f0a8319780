#include "game/shell/sprites/RegionSpriteSetup.h"

namespace Verdalis {

void ClosedFieldSprites::Describe(engine::Fields& f){
    FIELDS(f, Quests, FieldSprite, InstrumentSprite, InstrumentGlowSprite)}

ClosedFieldSprites RegionSpriteSetup::ClosedState(const std::vector<ClosedFieldSprites>& states, int quests) {
  for (auto each = states.rbegin(); each != states.rend(); ++each)
    if (each->Quests <= quests) return *each;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, "Out of bounds FieldEntries count for index {0}", quests);
  return {};
}

void RegionSpriteSetup::DressRoadBelt(engine::ClipRenderer& belt) const {
  if (RoadBeltClip) belt.Clip = RoadBeltClip;
  for (engine::SpriteRenderer* end : belt.Owner().GetAllBelow<engine::SpriteRenderer>())
    if (RoadBeltEndSprite) end->Sprite = RoadBeltEndSprite;
}

void RegionSpriteSetup::Describe(engine::Fields& f) {
  FIELDS(f, FarmBackgroundSprite, FarmGroundSprite, RoadSprite, RoadEndSprite, RoadPatchSprite, MarketSprite,
         ConveyorLineSprite, FenceSprite, ClosedFenceSprite, PlantGroundSprite, AnimalGroundSprite, MarkSprite,
         BarnHighlightSprite, MarketHighlightSprite, EndLevelRoad)
  FIELDS(f, PaddockTopSprite, PaddockSideSprite, PaddockFloorSprite, PaddockEndSprite, PaddockGateSprite)
  f("RoadBeltClip", RoadBeltClip, {.Optional = true});
  f("RoadBeltEndSprite", RoadBeltEndSprite, {.Optional = true});
  f("ConveyorRushClip", ConveyorRushClip, {.Optional = true});
  FIELDS(f, BarnPrefab, ParticlesPrefab, TruckOverrides, FieldStateSprites, RoadStateSprites)
}

}  // namespace Verdalis
