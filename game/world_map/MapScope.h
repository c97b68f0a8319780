#pragma once

#include "game/shell/starters/SceneScope.h"
#include "game/state/RewardCollector.h"
#include "game/windows/SharedWindowHelper.h"
#include "game/world_map/MetaInfoProvider.h"
#include "game/world_map/MetaManager.h"
#include "game/world_map/MetaWindowHelper.h"

namespace Verdalis {

// The managers of the world map, in the order of their making.
struct MapScope final : SceneScope {
  Verdalis::MetaInfoProvider MetaInfoProvider;
  Verdalis::MetaManager MetaManager{MetaInfoProvider};
  MetaWindowHelper WindowsHelper{*this};
  Verdalis::RewardCollector Collector;

  MapScope();
  IRewardCollector& RewardCollector() override { return Collector; }
  SharedWindowHelper& Windows() override { return WindowsHelper; }
};

}  // namespace Verdalis
