#include "game/farm_views/FarmScope.h"

#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/state/TimeController.h"

namespace Verdalis {

FarmScope::FarmScope(IFarmReports& reports, IRewardFlights& rewardFlights, IFarmExits& exits)
    : TimeAway{Player<TimeController>().Now() - Player<GameplayController>().LastFarmTime()},
      RewardFlights(rewardFlights),
      FarmManager(FarmInfoProvider, GameState::Instance(), {WindowsHelper, reports, rewardFlights, exits}),
      DroneManager(FarmInfoProvider, Player<DefsController>()),
      RobotFairManager(Player<GameplayController>(), Player<FarmController>(), Player<RobotsController>(),
                       Player<BalanceController>()) {}

}  // namespace Verdalis
