#include "game/world_map/MapScope.h"

#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/MetaController.h"

namespace Verdalis {

MapScope::MapScope()
    : MetaInfoProvider(Player<FarmController>(), Player<MetaController>(), Player<BalanceController>(),
                       Player<GameplayController>()),
      MetaManager(GameState::Instance(), MetaInfoProvider, FarmInfoProvider),
      MetaBuildManager(GameState::Instance(), MetaManager),
      MetaQuestManager(MetaManager, Player<MetaController>(), MetaInfoProvider,
                       [this](const RewardInfo& reward, SharedWindowHelper::OnReward whenPaid) {
                         return WindowsHelper.TryShowRewardWindow(reward, "meta_quest", std::move(whenPaid));
                       }) {}

}  // namespace Verdalis
