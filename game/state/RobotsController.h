#pragma once

#include <functional>

#include "game/configs/RobotsConfig.h"
#include "game/records/RobotState.h"
#include "game/state/BaseStateController.h"
#include "game/state/IRobotStateGenerator.h"

namespace Verdalis {

struct RandomRobotInfo;
struct RewardInfo;

struct RobotsControllerState {
  engine::OrderedMap<std::string, int> AbilityCounterWithLevel;  // abilities taken, by the text of their tier
  engine::OrderedMap<std::string, std::shared_ptr<RobotState>> RobotStates;  // by name
  int ChampionProgress = 0;
  void Describe(engine::Fields& f);
};

// The player's robots, known everywhere by their names, and the rules for robots. Where a robot works is kept with the
// level. Asking about a name that no robot has changes nothing.
class RobotsController final : public BaseStateController {
 public:
  using RobotStates = std::vector<std::shared_ptr<RobotState>>;
  using MakeGenerator = std::function<std::unique_ptr<IRobotStateGenerator>(const RobotsController&)>;

  static constexpr std::string_view DefaultRobotName = "DefaultRobot";
  static constexpr std::string_view TruckRobotType = "truck";
  static constexpr std::string_view ConveyorsRobotType = "conveyors";

  RobotsController(IGameState& owner, IGameStateContext& context, const MakeGenerator& makeGenerator);

  // The rules. References are good until the next refresh of the configurations.

  int MaxAbilityStarLevel() const { return _config->MaxAbilityStarLevel; }
  int MaxRobotWins() const { return _config->RobotsFairInfo.MaxRobotWins; }  // that make a champion
  const std::vector<AbilityRangesInfo>& RobotAbilitiesList() const { return _config->AbilitiesContainer.Abilities; }
  const std::vector<int>& RobotAbilityLevels() const { return _config->AbilityLevels; }
  const RobotNameInfo& NameParts() const { return _config->RobotNames; }
  const RobotPropertiesInfo& RobotProperties() const { return _config->RobotPropertiesInfo; }
  const AbilityChanceParametersInfo& AbilityChanceParameters() const { return _config->AbilityChanceParameters; }
  const BonusChanceParametersInfo& BonusChanceParameters() const { return _config->BonusChanceParameters; }
  float PercentMetaFromRobot() const { return _config->DecompileRobotInfo.PercentMetaFromRobot; }
  int MinimalMetaFromRobot() const { return _config->DecompileRobotInfo.MinimalMetaFromRobot; }

  int GetRobotMaxLevel() const { return static_cast<int>(_config->Levels.size()); }
  int GetRobotMetaForLevel(int level) const { return GetNeededMeta(level, level + 1); }  // from it to the next one
  int GetNeededMeta(int curLevel, int toLevel) const;
  int GetNeededMeta(int toLevel) const { return GetNeededMeta(toLevel - 1, toLevel); }
  int GetPossibleRobotLevelFromAllMeta(int curLevel, const SoftCurrency& meta) const;  // so many levels more
  // The speed's entry is one higher than the income's: a robot of level 1 is faster already.
  float GetBonusSpeedMultiplierByLevel(int robotLevel) const {
    return GetLevelBonus(robotLevel, robotLevel, &LevelInfo::BonusSpeedMultiplier);
  }
  float GetBonusIncomeMultiplierByLevel(int robotLevel) const {
    return GetLevelBonus(robotLevel, robotLevel - 1, &LevelInfo::BonusIncomeMultiplier);
  }

  // Kinds of robots. Null, or -1, for a kind that is not configured; an error in the log unless `forCheck`.
  const engine::OrderedMap<std::string, RobotInfo>& GetRobotInfos() const { return _config->Robots; }
  const RobotInfo* GetRobotInfo(const std::string& robotName, bool forCheck = false) const;
  bool HasRobotInfo(const std::string& robotName) const { return GetRobotInfo(robotName, true) != nullptr; }
  int GetRobotLevelsNum(const std::string& robotType) const;
  const RobotLevelInfo* GetRobotLevelInfo(const std::string& robotType, int robotLevelIndex) const;

  // The fair and the champions
  const SoftCurrency& MinSoftForEnemyGeneration() const { return FairIncome().MinEnemyRobotIncome; }
  const SoftCurrency& MaxSoftForEnemyGeneration() const { return FairIncome().MaxEnemyRobotIncome; }
  std::shared_ptr<const RewardInfo> GetHonorableFairReward() const;
  std::shared_ptr<const RewardInfo> GetFirstChampionBarReward() const;
  std::shared_ptr<const RewardInfo> GetCompleteChampionBarReward() const;
  float GetWeightPoints(int level) const;
  int GetPointsFromRobotLevel(int robotLevel) const;
  int GetPointsFromAbilityLevel(int abilityLevel) const;
  int GetPointsFromIncome(const SoftCurrency& curIncome) const;
  std::pair<SoftCurrency, SoftCurrency> GetMinMaxValueIncome(const SoftCurrency& curIncome) const;
  int GetRobotAbilitiesPoints(const RobotState& robotState, int forceAbilityLevel = 0) const;  // when it is above 0
  int GetRobotAbilitiesStars(const RobotState& robotState) const;

  // The player's robots

  RobotStates AllStates() const;
  RobotStates GetSelectableRobotStates() const { return AllStates(); }
  std::shared_ptr<RobotState> GetRobotState(const std::string& robotName) const;  // null when there is none
  bool HasRobot(const std::string& robotName) const { return _state.RobotStates.Has(robotName); }
  int GetRobotLevel(const std::string& robotName) const;  // 1 when there is none
  int GetRobotLevelAndCreate(const std::string& robotName);
  const std::vector<std::shared_ptr<BaseAbilityState>>& GetRobotAbilities(const std::string& robotName) const;
  int GetEstimatedAbilitiesCount(const std::string& robotName) const;  // that its level allows
  float GetRobotBaseSpeed(const std::string& robotName) const { return GetRobotBase(robotName, &RobotState::Speed); }
  float GetRobotBaseIncome(const std::string& robotName) const { return GetRobotBase(robotName, &RobotState::Income); }
  int GetRobotWinPoints(const std::string& robotName) const;
  // The farmer can't be upgraded and is asked to no fair: he counts as maxed and as champion, with an error in the log.
  bool IsMaxedLevel(const std::string& robotName) const;
  bool IsMaxedLevel(int robotLevel) const { return robotLevel >= GetRobotMaxLevel(); }
  bool CanUpgradeRobot(const std::string& robotName) const { return !IsMaxedLevel(robotName); }
  bool IsRobotChampion(const std::string& robotName) const;
  int GetMaxLevelRobotOnFarm() const;  // 0 without robots
  int GetMaxNoChampionLevelRobotOnFarm() const;
  int GetRobotDecompileMeta(const std::string& robotName) const;  // that is left of a dismantled robot
  int GetUpgradeMetaPrice(const std::string& robotName, int levelForAdding) const;
  int GetRobotLevelAndCardByMeta(const std::string& robotName, const SoftCurrency& additionalMeta) const;
  int GetTakenAbilitiesTiersAmount(int abilityTier) const;
  int GetChampionsProgress() const { return _state.ChampionProgress; }

  // Upgrades and abilities are saved with their frame, everything else with the next save. The caller takes the meta
  // currency.
  bool TryUpgradeRobot(const std::string& robotType);
  bool TryUpgradeRobot(const std::string& robotType, const SoftCurrency& additionalMeta);
  bool TryUpgradeRobotCheat(const std::string& robotName);
  bool TryAddAbility(RobotState& robotState, std::shared_ptr<BaseAbilityState> abilityState);

  bool TryAddRobotState(std::shared_ptr<RobotState> state);  // refused when the name is taken
  void TryAddRobotStates(const RobotStates& states);
  void TryAddRobots(const RandomRobotInfo& randomRobotInfo);
  bool TryToRemoveRobot(std::string robotName);
  void IncrementChampionProgress() { ++_state.ChampionProgress; }
  void ResetRobotChampionsState() { _state.ChampionProgress = 0; }

  // New robots that nobody owns yet. Null, or fewer, as long as their pictures are not loaded.
  RobotStates CreateBundleRobotsStates(const RandomRobotInfo& randomRobotInfo) const;
  std::shared_ptr<RobotState> GenerateRobotState(int level) const { return _generator->GenerateRobotState(level); }
  std::shared_ptr<RobotState> GenerateShopRobotState(int level, float bonusChance) const {
    return _generator->GenerateRobotStateWithBonusChance(level, bonusChance);
  }
  void TakeName(const std::string& name) const { _generator->TakeName(name); }  // for one that is offered
  RewardInfo CreateRandomRobots(const RewardInfo& reward) const;  // with ready robots in place of the random ones
  void ReturnNameToNameList(const std::string& name) const { _generator->ReturnNameToNameList(name); }
  // Fills the robot's abilities to choose from. An offer that is still open stays.
  void CreateAbilityStatesForSelection(int abilitiesAmount, RobotState& robotState) const;

  void Init() override { TryRefreshConfig(); }
  void Describe(engine::Fields& f) override { _state.Describe(f); }
  void PostProcess() override { _generator->GenerateNamesList(); }
  void TryRefreshConfig() override;

 private:
  const RobotsFairIncomeInfo& FairIncome() const { return _config->RobotsFairInfo.RobotsFairPointsInfo.Income; }
  const RobotsFairIncomesInfo* FairIncomeStep(const SoftCurrency& curIncome) const;
  float GetLevelBonus(int robotLevel, int entry, float LevelInfo::*bonus) const;
  float GetRobotBase(const std::string& robotName, float RobotState::*value) const;
  void ReportUpgrade(const RobotState& robot);
  bool AddRobotState(std::shared_ptr<RobotState> state);

  IGameStateContext& _context;
  std::shared_ptr<const RobotsConfig> _config = std::make_shared<RobotsConfig>();
  RobotsControllerState _state;
  std::unique_ptr<IRobotStateGenerator> _generator;
};

}  // namespace Verdalis
