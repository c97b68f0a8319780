#pragma once

#include "game/configs/FarmConfig.h"
#include "game/events/FarmEvents.h"
#include "game/farm/BoostersInfoProvider.h"
#include "game/farm/DefaultPriceController.h"
#include "game/farm/TruckInfoProvider.h"
#include "game/records/GameplayRecords.h"
#include "game/robots/RobotInfoProvider.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"

namespace Verdalis {

class BalanceController;
class FarmController;
class GameState;

// How many levels an upgrade button buys: one, or all that can be paid up to the next tier.
ENUM(UpgradeSwitchState, X1, MAX)

// What the conveyors sell in a span of time, when the barn may run out.
struct TimeWarpInfo {
  int Rounds = 0;
  SoftCurrency Money;
  float WarpedTime = 0;  // that the rounds take, in seconds
};

// Answers everything that can be computed about the farm level being played: levels, prices, rates, gates. It stores
// nothing of the game and follows the current level as long as it lives; several may live at once.
//
// Upgrade levels count from 0, and a closed field has -1. "With bonus" adds the levels that robots give. Pointers and
// references into the configuration are good until its next refresh; a pointer is null for what isn't configured.
class FarmInfoProvider final : public engine::Living {
 public:
  static constexpr int MaxSimulQuests = 1;
  static constexpr int AdProhibitedLevelIndex = 0;  // no rewarded ad multiplies the income there

  const Verdalis::BoostersInfoProvider BoostersInfoProvider;
  const Verdalis::TruckInfoProvider TruckInfoProvider;
  const Verdalis::RobotInfoProvider RobotInfoProvider;

  // Without the pictures the truck has no look.
  explicit FarmInfoProvider(const GameState& gameState, const IFarmArt* art = nullptr);

  const Verdalis::LevelId& LevelId() const { return _levelId; }
  void SetCurLevelId(const Verdalis::LevelId& levelId) { _levelId = levelId; }
  int CurCommonIncomeMult() const;  // of the level

  // Balances

  SoftCurrency CurSoft() const;
  SoftCurrency CurCheatSoft() const;  // the part of it that developers gave
  SoftCurrency CurSoftWithoutCheat() const { return CurSoft() - CurCheatSoft(); }
  int CurHard() const;
  const SoftCurrency& CurMeta() const;

  // Rules

  float FarmersSpeed() const;
  float FieldStorageMaxCoef() const { return _defsController.FieldStorageMaxCoef(); }
  float OfflineIncomeAdCoef() const { return _defsController.OfflineIncomeAdCoef(); }
  int CurBoostersIncomeMult() const;
  float GetLevelTime() const;  // in seconds
  const FarmDefsQuestGeneratorInfo& GetFarmQuestGeneratorInfo() const { return _defsController.GeneratorInfo(); }
  const FarmFieldInfo* GetFieldInfo(int fieldIndex) const;
  const TruckInfo& GetTruckInfo() const;
  const ConveyorsInfo& GetConveyorsInfo() const;
  std::shared_ptr<const RewardInfo> GetCurLevelCompleteReward() const;
  std::shared_ptr<const RewardInfo> GetCurFairWinReward() const;
  int GetCurRegionIndexForSprites() const;

  // What is open from which level on

  bool IsLevelMoreThan(int levelIndex) const { return _levelId.GlobalIndex() + 1 > levelIndex; }  // by its number
  bool IsFirstLevel() const { return !IsLevelMoreThan(1); }
  bool IsMetaUnlocked() const { return IsLevelMoreThan(3); }
  bool IsShopUnlocked() const { return IsLevelMoreThan(2) || _gameplayController.IsShopAvailable(); }
  bool IsBoostersButtonUnlocked() const {
    return IsLevelMoreThan(2) || BoostersInfoProvider.HasAvailableOrActiveBooster(_levelId);
  }
  bool CanOpenMeta() const { return IsLevelMoreThan(_defsController.MaxLevelWithoutMeta()); }
  bool CanShowTimedSpecial() const { return IsLevelMoreThan(_defsController.MaxLevelWithoutNoviceBundles()); }
  bool CanOpenFair() const { return IsLevelMoreThan(_defsController.MaxLevelWithoutFair()); }
  bool CanUseRobotAbilities() const { return IsLevelMoreThan(_defsController.MaxRobotBonusDisabledGameplayLevel()); }
  bool CanEndLevel() const { return _gameplayController.CanEndLevel(); }
  bool IsOldPlayerUpdate() const { return _gameplayController.MigrationOldPlayer(); }  // whose save had other levels
  bool IsCurLevelRewardTaken() const { return _gameplayController.IsCurLevelRewardTaken(); }
  bool IsCurFairPassed() const { return _gameplayController.CurLevelFairPassed(); }
  bool IsPlayerWonInFair() const { return _gameplayController.IsPlayerWonInFair(); }
  bool IsFairPrizeTaken() const { return _gameplayController.IsFairPrizeTaken(); }

  // The level's fields

  int GetFieldsNum() const;
  int GetOpenFieldsNum() const;  // up to the first closed one
  bool HasField(int fieldIndex) const;
  bool HasField(std::string_view fieldType) const;
  int GetFieldIndex(std::string_view fieldType) const;
  std::string GetFieldType(int fieldIndex) const;
  bool IsFieldOpen(int fieldIndex) const { return _gameplayController.IsFieldOpen(_levelId, fieldIndex); }
  bool IsFieldAutomated(int fieldIndex) const {  // a robot works there
    return _gameplayController.IsFieldAutomated(_levelId, fieldIndex);
  }
  bool HasNonAutomatedField() const;  // an open one on which nobody works, not even the farmer

  // Its quests. A plain number counts through the fields' quests and then the road's.

  std::shared_ptr<const FarmQuestInfo> GetQuestInfo(const GlobalQuestIndex& questIndex) const;
  std::shared_ptr<FarmQuestState> GetQuestState(const GlobalQuestIndex& questIndex) const {
    return _gameplayController.GetQuestState(_levelId, questIndex);
  }
  std::shared_ptr<FarmQuestState> GetQuestState(int questIndex) const {
    return GetQuestState(ConvertIntToGlobalQuestIndex(questIndex));
  }
  std::shared_ptr<FarmQuestState> GetCurrentQuest() const { return GetQuestState(GetEndedQuestsNum()); }
  GlobalQuestIndex ConvertIntToGlobalQuestIndex(int questIndex) const;
  bool IsQuestCompleted(const GlobalQuestIndex& questIndex) const {
    return _gameplayController.IsQuestCompleted(_levelId, questIndex);
  }
  bool IsQuestEnded(const GlobalQuestIndex& questIndex) const {
    return _gameplayController.IsQuestEnded(_levelId, questIndex);
  }
  int GetQuestsNum() const;
  int GetQuestsNum(const QuestGroupIndex& groupIndex) const;
  int GetFieldQuestNum(int fieldIndex) const;
  int GetEndedQuestsNum() const { return _gameplayController.GetEndedQuestsNum(_levelId); }
  int GetEndedQuestsNum(const QuestGroupIndex& groupIndex) const {
    return _gameplayController.GetEndedQuestsNum(_levelId, groupIndex);
  }
  int GetRemainingQuestsCountOnField(const QuestGroupIndex& groupIndex) const {
    return GetQuestsNum(groupIndex) - GetEndedQuestsNum(groupIndex);
  }
  std::shared_ptr<FarmQuestsProcessorState> GetCurQuestProcessorState() const {
    return _gameplayController.GetQuestProcessorState(_levelId);
  }

  // Who works where

  WorkerName GetCurFieldRobotName(int fieldIndex, bool farmerIncluded) const {
    return RobotInfoProvider.GetCurFieldRobotName(fieldIndex, farmerIncluded);
  }
  std::string GetTruckRobotName() const { return RobotInfoProvider.GetTruckRobotName(); }
  std::string GetConveyorRobotName() const { return RobotInfoProvider.GetConveyorRobotName(); }
  std::string GetRobotNameForAreaType(RobotInstalledPlaceType placeType) const;  // empty for a field
  int GetRobotCurFieldIndex(const std::string& robotName) const {
    return RobotInfoProvider.GetRobotCurFieldIndex(robotName);
  }
  bool IsRobotHiredOnField(const std::string& robotName, int fieldIndex) const {
    return RobotInfoProvider.IsRobotHiredOnField(robotName, fieldIndex);
  }
  bool IsWorkerHired(const std::string& robotName) const { return GetRobotCurFieldIndex(robotName) != -1; }
  bool IsFarmerOnField(int fieldIndex) const { return GetCurFieldRobotName(fieldIndex, true).IsFarmer(); }
  bool HasWorkerOnField(int fieldIndex) const { return !GetCurFieldRobotName(fieldIndex, true).IsNobody(); }
  bool HasWorkerOnTruck() const { return !GetTruckRobotName().empty(); }
  bool HasWorkerOnConveyor() const { return !GetConveyorRobotName().empty(); }
  int GetRobotsNumForQuests() const;  // that the level's quests want on fields at once, the ended ones included
  bool CanSpareRobot() const;         // if not, the level's quests need all there are, and it couldn't end without one

  // Robots

  static bool IsDefaultRobot(const std::string& robotName) { return robotName == RobotsController::DefaultRobotName; }
  static bool IsRobotTruckOrConveyor(const std::string& robotName) {
    return robotName == RobotsController::TruckRobotType || robotName == RobotsController::ConveyorsRobotType;
  }
  std::string GetRobotTextId(const std::string& robotName) const;  // under which its name is translated
  int GetRobotLevel(const std::string& robotName) const { return _robotsController.GetRobotLevel(robotName); }
  bool IsRobotLevelMaxed(const std::string& robotName) const { return _robotsController.IsMaxedLevel(robotName); }
  bool IsRobotLevelMaxed(int robotLevel) const { return _robotsController.IsMaxedLevel(robotLevel); }
  int GetNeededMetaToRobotLevel(int toLevel) const { return _robotsController.GetNeededMeta(toLevel); }
  int GetNeededMetaToRobotLevel(int curLevel, int toLevel) const {
    return _robotsController.GetNeededMeta(curLevel, toLevel);
  }
  float GetNextRobotIncomeMult(const std::string& robotType) const;  // -1 for a robot that can't get better
  float GetPrevRobotIncomeMult(const std::string& robotType) const {
    return _robotsController.GetBonusIncomeMultiplierByLevel(GetRobotLevel(robotType) - 1);
  }
  SoftCurrency GetNextRobotLevelSoftPrice(const std::string& robotType) const;
  float GetFieldRobotIncomeMultAtLevel(const std::string& robotName, int level) const {
    return RobotInfoProvider.GetRobotIncomeMultAtLevel(robotName, level);
  }
  bool CanSelectRobot(const std::string& robotName, const std::vector<std::string>& alreadyPlacedRobots) const;
  bool IsRobotUnavailable(const std::string& robotName) const {
    return GetRobotLevel(robotName) == 0 && !IsDefaultRobot(robotName);
  }
  RobotsController::RobotStates GetAvailableToSelectRobots() const;  // those that work nowhere
  RobotsController::RobotStates GetUnavailableToSelectRobots() const;
  RobotsController::RobotStates GetRobotsForPaddock() const;  // the best one first

  // Upgrades. The first four serve all machines alike.

  int GetUpgradeLevel(const Machine& machine, bool withBonus) const;
  int GetMaxUpgradeLevel(const Machine& machine) const;  // how many levels there are; the last one is one less
  UpgradePriceInfo GetUpgradePrice(const Machine& machine, UpgradeSwitchState state) const;
  std::vector<BaseBoostInfo> GetTiers(const Machine& machine) const;  // ascending

  int GetCurFieldUpgradeLevel(int fieldIndex, bool withBonus) const;
  int GetCurTruckUpgradeLevel(bool withBonus) const;
  int GetCurConveyorsUpgradeLevel(bool withBonus) const;
  int GetFieldFakeUpgradeLevel(int fieldIndex) const;  // the bonus alone
  int GetTruckFakeUpgradeLevel() const;
  int GetConveyorsFakeUpgradeLevel() const;
  int GetMaxFieldUpgradeLevel(int fieldIndex) const;
  int GetMaxTruckUpgradeLevel() const { return GetTruckInfo().MaxUpgradeLevel; }
  int GetMaxConveyorUpgradeLevel() const { return GetConveyorsInfo().MaxUpgradeLevel; }
  bool IsFieldMaxLevel(int fieldIndex) const {
    return IsCurFieldMaxLevelOrAbove(fieldIndex, GetCurFieldUpgradeLevel(fieldIndex, false));
  }
  bool IsCurFieldMaxLevelOrAbove(int fieldIndex, int fieldLevel) const {
    return fieldLevel + 1 >= GetMaxFieldUpgradeLevel(fieldIndex);
  }

  // Tiers: what a machine is worth at a level, and the next step up

  const FieldBoostInfo* GetFieldBoostInfoAtLevel(int fieldIndex, int upgradeLevel) const;
  const TruckBoostInfo* GetTruckBoostInfoAtLevel(int upgradeLevel) const;
  const ConveyorsBoostInfo* GetConveyorsBoostInfoAtLevel(int upgradeLevel) const;
  int GetCurTruckStage() const;
  // Those above one level and up to another.
  std::vector<FieldBoostInfo> GetFieldsBoostInfos(int fieldIndex, int fromLevel, int toLevel) const;
  std::vector<TruckBoostInfo> GetTruckBoostInfos(int fromLevel, int toLevel) const;
  std::vector<ConveyorsBoostInfo> GetConveyorBoostInfos(int fromLevel, int toLevel) const;
  const FieldBoostInfo* GetNextFieldBoostInfo(int fieldIndex) const;
  const TruckBoostInfo* GetNextTruckBoostInfo() const;
  const ConveyorsBoostInfo* GetNextConveyorBoostInfo() const;

  // Prices. The price booster doesn't lower those of fields.

  UpgradePriceInfo GetFieldUpgradePrice(int fieldIndex, UpgradeSwitchState state) const;
  UpgradePriceInfo GetTruckUpgradePrice(UpgradeSwitchState state) const {
    return GetTruckUpgradePrice(state, CurSoft());
  }
  UpgradePriceInfo GetTruckUpgradePrice(UpgradeSwitchState state, const SoftCurrency& curSoft) const;
  UpgradePriceInfo GetConveyorsUpgradePrice(UpgradeSwitchState state) const {
    return GetConveyorsUpgradePrice(state, CurSoft());
  }
  UpgradePriceInfo GetConveyorsUpgradePrice(UpgradeSwitchState state, const SoftCurrency& availableSoft) const;
  SoftCurrency GetFieldUpgradePrice(int fieldIndex, int desiredLevel) const {
    return GetFieldUpgradePrice(fieldIndex, desiredLevel - 1, desiredLevel);
  }
  SoftCurrency GetFieldUpgradePrice(int fieldIndex, int currentLevel, int nextLevel) const {
    return GetFieldUpgradePriceInternal(fieldIndex, currentLevel, nextLevel, false).Price;
  }
  SoftCurrency GetMinFieldUpgradePrice() const;             // of the open fields; -1 without any
  SoftCurrency GetAutomatePriceSoft(int fieldIndex) const;  // zero, and an error in the log, until it has been set
  const SoftCurrency& GetTruckManagerPriceSoft() const { return GetTruckInfo().ManagerPrice; }
  const SoftCurrency& GetConveyorsManagerPriceSoft() const { return GetConveyorsInfo().ManagerPrice; }

  // Fields: the yield of a cycle, and how long it takes. "Base" is without level, boosters and robots; `useAutomate`
  // gives fields nothing where no robot works.

  SoftCurrency GetFieldBaseProductivityAtLevel(int fieldIndex, int upgradeLevel, bool useAutomate) const;
  SoftCurrency GetFieldProductivityAtLevel(int fieldIndex, int upgradeLevel, bool useAutomate) const;
  SoftCurrency GetCurFieldProductivityAtLevel(int fieldIndex, bool useAutomate) const;
  VQ::TimeDelta GetFieldTime(int fieldIndex, int upgradeLevel) const;
  VQ::TimeDelta GetCurFieldTime(int fieldIndex) const;
  float GetRobotIncomeMult(const std::string& robotName) const;  // 1 for nobody
  float GetRobotSpeedMult(const std::string& robotName) const;
  float GetRobotSpeedMult(const std::string& robotName, int level) const {
    return RobotInfoProvider.GetRobotSpeedMultiplier(robotName, level);
  }
  float GetCurFieldRobotIncomeMult(int fieldIndex) const;
  float GetCurFieldRobotSpeedMult(int fieldIndex) const;
  float GetCurFieldTotalSpeedMult(int fieldIndex) const;  // with the delivery booster
  float GetGlobalRobotsIncomeMultiplier() const { return RobotInfoProvider.GetGlobalRobotsIncomeAddon(); }
  SoftCurrency GetFieldIncome(VQ::TimeDelta time, int fieldIndex, int fieldLevel, bool useAutomate) const;
  SoftCurrency GetBaseFieldIncome(VQ::TimeDelta time, int fieldIndex, int fieldLevel) const;
  SoftCurrency GetTotalFieldProductivity(VQ::TimeDelta time) const;
  SoftCurrency GetFieldsBaseTotalTransportation(bool useAutomate) const;

  // The truck: its load, and its times in seconds

  SoftCurrency GetTruckBaseStorageSizeAtLevel(int truckUpgradeLevel) const;
  SoftCurrency GetTruckStorageSizeAtLevel(int truckUpgradeLevel, bool ignoreBooster) const;
  SoftCurrency GetCurTruckStorageSize(bool ignoreBooster) const;
  float GetTruckMovingTime(int upgradeLevel) const;  // from one stop to the next
  VQ::TimeDelta GetBaseTruckMovingTime(int upgradeLevel) const;
  float GetTruckLoadingTime(int upgradeLevel) const;  // of a whole load
  float GetCurTruckLoadingTime() const;
  VQ::TimeDelta GetBaseCurTruckLoadingTime() const;
  float GetTruckSpeedMultiplierFromRobot() const;

  // The conveyors. Their storage is what all of them carry at once.

  VQ::TimeDelta ConveyorsMovingTime() const;  // without the robot that works there
  float GetConveyorsMovingTime() const;       // in seconds
  VQ::TimeDelta GetConveyorsLoadingTime(int upgradeLevel) const;
  VQ::TimeDelta GetCurConveyorsLoadingTime() const;
  VQ::TimeDelta GetBaseCurConveyorsLoadingTime() const;
  int GetConveyorsNum(int upgradeLevel) const;
  int GetCurConveyorsNum() const;
  SoftCurrency GetConveyorsBaseStorageSizeAtLevel(int upgradeLevel) const;
  SoftCurrency GetBaseConveyorsStorageSizeAtLevel(int upgradeLevel) const;  // with the level's factor
  SoftCurrency GetConveyorsStorageSizeAtLevel(int upgradeLevel, bool ignoreBooster) const;

  // What is earned in a span of time: the least of what fields, truck and conveyors can do. With `fieldsHandicap` a
  // farm without open fields counts as if it had its first one.

  SoftCurrency GetTimeWarpMoney(VQ::TimeDelta span, bool useAutomate, bool fieldsHandicap) const;
  SoftCurrency GetTimeWarpMoney(VQ::TimeDelta span, int fieldIndex, int upgradeLevel, bool useAutomate) const;
  SoftCurrency GetTruckTimeWarpMoney(VQ::TimeDelta time, int boosterMult, bool fieldHandicap) const;
  SoftCurrency GetConveyorsTimeWarpMoney(VQ::TimeDelta time, int boosterMult) const;
  // No more than whole loads of the limit.
  TimeWarpInfo GetConveyorsTimeWarpMoney(VQ::TimeDelta time, int boosterMult, const SoftCurrency& upperLimit) const;
  SoftCurrency GetBaseTruckTimeWarpMoney(VQ::TimeDelta time, bool fieldHandicap) const;  // without robots and boosters
  SoftCurrency GetBaseConveyorsTimeWarpMoney(VQ::TimeDelta time) const;
  SoftCurrency GetMinProductivity(VQ::TimeDelta time) const;

 private:
  void OnCurLevelChanged(const Events::CurLevelChanged& event) { SetCurLevelId(event.LevelId); }
  UpgradePriceInfo GetFieldUpgradePriceInternal(int fieldIndex, int currentLevel, int nextLevel,
                                                bool useCurrencyLimit) const;
  float GetPriceBoosterCoeff() const;
  int GetBarnMultiplier() const;
  float GetConveyorsCycle() const;  // there and back, in seconds

  GameplayController& _gameplayController;
  const FarmController& _farmController;
  const DefsController& _defsController;
  const BoostersController& _boostersController;
  BalanceController& _balanceController;
  const RobotsController& _robotsController;
  Verdalis::LevelId _levelId;
};

}  // namespace Verdalis
