#pragma once

#include "game/shell/starters/SceneScope.h"
#include "game/world_map/MetaBuildManager.h"
#include "game/world_map/MetaInfoProvider.h"
#include "game/world_map/MetaManager.h"
#include "game/world_map/MetaQuestManager.h"
#include "game/world_map/MetaWindowHelper.h"

namespace Verdalis {

// The managers of the world map, in the order of their making.
struct MapScope final : SceneScope {
  Verdalis::MetaInfoProvider MetaInfoProvider;
  Verdalis::MetaManager MetaManager;
  Verdalis::MetaBuildManager MetaBuildManager;
  MetaWindowHelper WindowsHelper{*this};
  Verdalis::MetaQuestManager MetaQuestManager;

  MapScope();
  IRewardCollector& RewardCollector() override { return MetaManager; }
  SharedWindowHelper& Windows() override { return WindowsHelper; }
};

}  // namespace Verdalis
