#pragma once

#include "game/robots/RobotsCache.h"
#include "game/state/RobotsController.h"
#include "game/values/Places.h"
#include "game/values/WorkerName.h"

namespace Verdalis {

class BoostersController;
class DefsController;
class GameplayController;
struct GameplayLevelState;

// Where the robots of the current level work, and what they change by it. It only answers; placements are read live.
//
// Whether an ability changes anything at a place is said by `Works` alone, for the farm and for who shows it. A robot's
// own income, speed, field and value have what it knows of them wherever it is. What can't be found is neutral: 1 for a
// factor, 0 for levels, -1 for a field, an empty name. The farmer is a worker without abilities.
//
// A question about a place means the robot as it would be there; without one, where it is.
class RobotInfoProvider final : public engine::Living {
 public:
  RobotInfoProvider(GameplayController& gameplayController, const DefsController& defsController,
                    const RobotsController& robotsController, const BoostersController& boostersController);

  // By the number of the current level

  bool IsRobotUpgradeUnlocked() const;
  bool CanUseRobotAbilities() const;
  bool IsLevelMoreThan(int levelIndex) const;

  // The collection

  LevelId CurLevel() const;
  RobotsController::RobotStates AllStates() const { return _robotsController.AllStates(); }
  int RobotMaxWins() const { return _robotsController.MaxRobotWins(); }
  int RobotMaxLevel() const { return _robotsController.GetRobotMaxLevel(); }
  int GetPointsFromRobotLevel(int robotLevel) const { return _robotsController.GetPointsFromRobotLevel(robotLevel); }
  int GetPointsFromAbilityLevel(int level) const { return _robotsController.GetPointsFromAbilityLevel(level); }
  int GetPointsFromIncome(const SoftCurrency& curIncome) const {
    return _robotsController.GetPointsFromIncome(curIncome);
  }
  int GetRobotLevel(const std::string& robotName) const { return _robotsController.GetRobotLevel(robotName); }
  float GetRobotBaseSpeed(const std::string& robotName) const { return _robotsController.GetRobotBaseSpeed(robotName); }
  float GetRobotBaseIncome(const std::string& robotName) const {
    return _robotsController.GetRobotBaseIncome(robotName);
  }
  std::shared_ptr<RobotState> GetRobotState(const std::string& robotName) const {
    return _robotsController.GetRobotState(robotName);
  }
  int GetPossibleRobotLevelFromAllMeta(int curLevel, const SoftCurrency& meta) const {
    return _robotsController.GetPossibleRobotLevelFromAllMeta(curLevel, meta);
  }
  std::vector<const IAbility*> GetRobotAbilities(const std::string& robotName) const {
    return _robotsCache.GetAbilitiesFromRobot<const IAbility>(robotName);
  }

  // With ready robots in place of the random ones; nothing as long as one of them can't be made.
  std::optional<RewardInfo> TryMakeRobots(const RewardInfo& reward) const;

  // Who works where

  WorkerName GetCurFieldRobotName(int fieldIndex, bool farmerIncluded) const;
  int GetRobotCurFieldIndex(const std::string& robotName) const;  // of the farmer too
  bool IsRobotHiredOnField(const std::string& robotName, int fieldIndex) const;
  bool IsRobotHiredOnAnyField(const std::string& robotName) const { return GetRobotCurFieldIndex(robotName) != -1; }
  std::string GetConveyorRobotName() const;
  std::string GetTruckRobotName() const;
  RobotInstalledPlaceType GetRobotPlace(const std::string& robotName) const { return WhereIs(robotName).PlaceType; }
  Machine WhereIs(const std::string& robotName) const;
  bool Works(const BaseAbilityState& ability, const std::string& robotName, const Machine& place) const;
  std::vector<std::string> GetPlacedWorkerNames() const;  // robots on the fields, the conveyors and the truck
  std::shared_ptr<const Robot> GetRobotOnPreviousField(const std::string& robotName) const;
  std::shared_ptr<const Robot> GetRobotOnNextField(const std::string& robotName) const;

  // Factors

  float GetRobotIncomeMult(const std::string& robotName) const;
  float GetRobotIncomeMultAtLevel(const std::string& robotName, int level) const {
    return GetRobotIncomeMultAtLevel(robotName, level, WhereIs(robotName));
  }
  float GetRobotIncomeMultAtLevel(const std::string& robotName, int level, const Machine& place) const;
  float GetRobotSpeedMultiplier(const std::string& robotName) const;
  float GetRobotSpeedMultiplier(const std::string& robotName, int robotLevel) const {
    return GetRobotSpeedMultiplier(robotName, robotLevel, WhereIs(robotName));
  }
  float GetRobotSpeedMultiplier(const std::string& robotName, int robotLevel, const Machine& place) const;
  // Of one that may not be the player's yet, as it comes out of its box.
  float GetRobotIncomeMult(const RobotState& robot) const;
  float GetRobotSpeedMultiplier(const RobotState& robot) const;
  float GetTruckSpeedRobotMultiplier() const { return GetSpeedMultiplier(RobotInstalledPlaceType::Truck); }
  float GetConveyorSpeedRobotMultiplier() const { return GetSpeedMultiplier(RobotInstalledPlaceType::Conveyor); }
  float GetTruckUpgradePriceMultiplier() const;
  float GetConveyorUpgradePriceMultiplier() const;
  float GetFieldPriceMultiplierFromRobot(int fieldIndex) const;
  float GetTotalTruckStorageBonusFromRobots() const { return GetStorageBonus(RobotInstalledPlaceType::Truck); }
  float GetTotalConveyorStorageBonusFromRobots() const { return GetStorageBonus(RobotInstalledPlaceType::Conveyor); }
  float GetGlobalRobotsIncomeAddon() const { return 1; }

  // Levels beside the bought ones

  int GetTotalUpgradeBonusFromRobots(RobotInstalledPlaceType machine) const;  // `Field`: for all fields
  int GetUpgradeLevelBonusFromRobots(RobotInstalledPlaceType machine) const {
    return GetTotalUpgradeBonusFromRobots(machine);
  }
  int GetFieldUpgradeBonusFromRobot(const std::string& robotName) const;  // for the field that it works on

  // Meta currency for a dismantled robot

  float GetOnRobotDestroyMetaMultiplier(const std::string& robotName) const;
  int GetRobotDecompileMeta(const std::string& robotName) const;

 private:
  using LevelState = std::shared_ptr<const GameplayLevelState>;

  void OnRobotsChanged() { _robotsCache.InitWithAllRobots(); }
  template <class T, class Act>
  void ForEachActive(Act act) const;  // act(ability)
  LevelState Level() const;
  WorkerName GetWorkerBeside(const std::string& robotName, const Machine& place, int distance) const;
  std::shared_ptr<const Robot> GetNeighbour(const std::string& robotName, const Machine& place, int distance) const;
  float GetSpeedMultiplier(RobotInstalledPlaceType machine) const;
  float GetStorageBonus(RobotInstalledPlaceType machine) const;
  float GetPriceMultiplier(std::string_view abilityName) const;

  GameplayController& _gameplayController;
  const DefsController& _defsController;
  const RobotsController& _robotsController;
  const BoostersController& _boostersController;
  RobotsCache _robotsCache;  // all robots of the player
};

}  // namespace Verdalis
