#pragma once

#include "game/events/RobotEvents.h"
#include "game/records/TimeRecords.h"
#include "game/robots/RobotsCache.h"
#include "game/values/WorkerName.h"

namespace Verdalis {

class FarmInfoProvider;
class GameplayController;
class SoftCurrency;

// Moves the workers of the level being played: robots between fields, truck, conveyors and paddock, and the farmer to
// the first open field without a robot. As long as it lives, the timed abilities of the robots at work go on. Robots
// get better here, and are taken apart.
class RobotsManager final : public engine::Living {
 public:
  RobotsManager(GameplayController& gameplayController, RobotsController& robotsController,
                const FarmInfoProvider& farmInfoProvider, IFreeUpgrades& farm);

  // Whoever works there has to leave, and the worker leaves his old place.
  void TryAutomateField(const WorkerName& worker, int fieldIndex);
  void TryAutomateTruck(const std::string& robotName) { AutomateMachine(robotName, RobotInstalledPlaceType::Truck); }
  void TryAutomateConveyor(const std::string& robotName) {
    AutomateMachine(robotName, RobotInstalledPlaceType::Conveyor);
  }
  void TryRemoveFromOldPlace(const WorkerName& worker);
  void TryRemoveRobotFromField(int fieldIndex);
  void TryRemoveRobotFromTruck() { RemoveRobotFromMachine(RobotInstalledPlaceType::Truck); }
  void TryRemoveRobotFromConveyor() { RemoveRobotFromMachine(RobotInstalledPlaceType::Conveyor); }

  // Truck or conveyors of an old game, which wait for a tap without a robot: for coins, they no longer do.
  const SoftCurrency& PriceToAutomate(AreaType machine) const;
  bool TryAutomate(AreaType machine);

  // For tokens, by some levels at once
  bool CanRaise(const std::string& robotName, int levels) const;
  bool TryRaise(const std::string& robotName, int levels);
  // One of the abilities that the robot has to choose from. The others are gone then.
  bool TryTeach(const std::string& robotName, std::shared_ptr<BaseAbilityState> ability);
  bool TryDismantle(const std::string& robotName);  // leaves GetRobotDecompileMeta; unless the level's quests need it

  void SetFarmerOnStartField();
  void TrySetFarmerOnRemainigOpenedField();

  void TickAbilities(float seconds);
  void WarpTimedAbilities(const std::vector<BoostedTimeDelta>& boostedTimes);

 private:
  struct TimedAbility {
    std::shared_ptr<const Robot> Owner;  // keeps the ability alive
    ITimedAbility* Ability = nullptr;
  };

  void SetRobotOnField(const WorkerName& worker, int fieldIndex);
  void AutomateMachine(const std::string& robotName, RobotInstalledPlaceType machine);
  void RemoveRobotFromMachine(RobotInstalledPlaceType machine);
  void WriteRobotOfMachine(const std::string& robotName, RobotInstalledPlaceType machine);
  void BringToLife(const std::string& robotName);
  void RefreshTimedAbilities();
  void OnLevelChanged();
  void OnRobotUpgraded(const Events::RobotUpgraded& event);

  GameplayController& _gameplayController;
  RobotsController& _robotsController;
  const FarmInfoProvider& _farmInfoProvider;
  RobotsCache _cache;                         // the robots at work
  std::vector<TimedAbility> _timedAbilities;  // theirs, as far as they work where they are
};

}  // namespace Verdalis
