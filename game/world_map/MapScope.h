#pragma once

#include "game/shell/starters/SceneScope.h"
#include "game/state/RewardCollector.h"
#include "game/world_map/MetaBuildManager.h"
#include "game/world_map/MetaInfoProvider.h"
#include "game/world_map/MetaManager.h"
#include "game/world_map/MetaQuestManager.h"
#include "game/world_map/MetaWindowHelper.h"

namespace Verdalis {

// The managers of the world map, in the order of their making.
struct MapScope final : SceneScope {
  Verdalis::MetaInfoProvider MetaInfoProvider;
  Verdalis::MetaManager MetaManager{MetaInfoProvider};
  Verdalis::MetaBuildManager MetaBuildManager{MetaManager};
  MetaWindowHelper WindowsHelper{*this};
  Verdalis::RewardCollector Collector;
  Verdalis::MetaQuestManager MetaQuestManager;

  MapScope();
  IRewardCollector& RewardCollector() override { return Collector; }
  SharedWindowHelper& Windows() override { return WindowsHelper; }
};

}  // namespace Verdalis
