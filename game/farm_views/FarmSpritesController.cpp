#include "game/farm_views/FarmSpritesController.h"

#include "game/shell/sprites/RegionSpriteSetup.h"

namespace Verdalis {

void FarmSpritesController::Init() {
  const auto region = RegionLook();
  if (!region) {
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, "SpriteSetup is null");
    return;
  }
  BackgroundImage->Sprite = region->FarmBackgroundSprite;
  MarketImage->Sprite = region->MarketSprite;
  InitRoadPatchImage->Sprite = region->RoadPatchSprite;
  for (const auto& each : GroundImages) each->Sprite = region->FarmGroundSprite;
  for (const auto& each : ConveyorLineImages) each->Sprite = region->ConveyorLineSprite;
  for (const auto& each : InitFenceImages) each->Sprite = region->FenceSprite;
  if (region->ParticlesPrefab) region->ParticlesPrefab->Copy(&BackgroundImage->Owner());
  const LevelId level = Info().LevelId();
  const auto* looks = LevelLooks.Find(level.RegionIndex);
  if (looks && level.LevelIndex < std::ssize(*looks)) (*looks)[static_cast<size_t>(level.LevelIndex)]->Copy(&Owner());
}

}  // namespace Verdalis
