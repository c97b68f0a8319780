#include "game/farm_views/FarmScope.h"

#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"

namespace Verdalis {

FarmScope::FarmScope(const FarmServices& services)
    : FarmInfoProvider(GameState::Instance()),
      FarmManager(FarmInfoProvider, GameState::Instance(), services),
      DroneManager(FarmInfoProvider, Player<DefsController>()),
      RobotFairManager(Player<GameplayController>(), Player<FarmController>(), Player<RobotsController>(),
                       Player<BalanceController>()) {}

}  // namespace Verdalis
