#pragma once

#include "game/state/GameState.h"
#include "game/state/MetaController.h"

// Buys so many pieces of land, the nearest first. In place of what stands on the map there are so many buildings of all
// kinds and levels.
inline void BuildTown(size_t land, size_t buildings) {
  using namespace Verdalis;
  auto& meta = Player<MetaController>();
  for (const auto& each : std::vector(meta.PlacedObjectStates())) meta.TryRemoveObject(each->Id);
  std::vector<GridCoords> open;
  for (const ZoneState& each : std::vector(meta.ZoneStates())) {
    const bool isClosed = each.CurStatus == ZoneStatus::Closed;
    if (isClosed && land == 0) continue;
    if (isClosed) {
      --land;
      meta.OpenZone(each.ZoneCoords);
      meta.SetZoneRewardCollected(each.ZoneCoords);
    }
    open.push_back(each.ZoneCoords);
  }
  constexpr const char* kinds[] = {"bakery", "mill", "dairy", "florist", "juicery"};
  for (size_t i = 0; i < buildings; ++i) {
    const auto building = meta.PrepareNewPlacedObjectState(kinds[i % 5], static_cast<int>(i % 6));
    meta.StoreObject(building->Type, building->Level, 1);
    meta.TryPlaceStored(building, open[i % open.size()], false);
  }
  GameState::Instance().Save();
}
