#pragma once

#include "game/shell/starters/SceneScope.h"
#include "game/state/RewardCollector.h"
#include "game/windows/SharedWindowHelper.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {

// The managers of the world map, in the order of their making.
struct MapScope final : SceneScope {
  Verdalis::MetaInfoProvider MetaInfoProvider;
  SharedWindowHelper WindowsHelper{*this};
  Verdalis::RewardCollector Collector;

  MapScope();
  IRewardCollector& RewardCollector() override { return Collector; }
  SharedWindowHelper& Windows() override { return WindowsHelper; }
};

}  // namespace Verdalis
