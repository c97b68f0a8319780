// Robots: their levels, names and abilities, and the fair at which they compete.
#pragma once

#include "framework/xml/XmlNode.h"
#include "game/configs/BaseConfig.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct RewardInfo;

ENUM(RobotRarity, Unknown = -1, Common, Uncommon, Rare, Epic)
ENUM(LevelObjectToUpgrade, None, Truck, Conveyor, CurrentField, AllObjects)

// Free upgrades of the farm.
struct LevelUpgradeInfo {
  LevelObjectToUpgrade ObjectToUpgrade = LevelObjectToUpgrade::None;
  int LevelsCount = 0;
  void Describe(engine::Fields& f);
};

struct DecompileRobotInfo {
  float PercentMetaFromRobot = 0;  // share of what its levels cost
  int MinimalMetaFromRobot = 0;
  void Describe(engine::Fields& f);
};

struct RobotPropertiesInfo {
  FloatRange RobotSpeedPropertyInfo{1, 1};  // income is productivity by speed
  FloatRange RobotProductivityPropertyInfo{1, 1};
  void Describe(engine::Fields& f);
};

struct AbilityChanceParametersInfo {
  float LengthCoefficient = 0;
  float FormulaPower = 0;
  int MaxAbilityWasTakenCounter = 0;
  void Describe(engine::Fields& f);
};
struct BonusChanceParametersInfo {
  float LengthCoefficient = 0;
  void Describe(engine::Fields& f);
};

struct RobotLevelInfo {
  SoftCurrency Price;
  float SpeedMult = 1;
  float BaseIncomeMult = 1;
  float TypeIncomeMult = 1;
  void Describe(engine::Fields& f);
};
// A kind of robot.
struct RobotInfo {
  std::string Name;
  RobotRarity Rarity = RobotRarity::Unknown;
  bool CanBeSelected = true;
  std::vector<RobotLevelInfo> Levels;  // the first one is free and not in the document
  void Describe(engine::Fields& f);
  void OnAfterParsing();
};

struct LevelInfo {
  int Meta = 0;  // price in meta currency
  float BonusSpeedMultiplier = 1;
  float BonusIncomeMultiplier = 1;
  void Describe(engine::Fields& f);
};

struct RobotNameInfo {
  std::vector<std::string> Prefixes;
  std::vector<std::string> Bodies;
  std::vector<std::string> BannedNames;
  std::vector<std::string> Suffixes = {};  // names have none any more
  void Describe(engine::Fields& f);
};

// Where an ability works. Saved with the robot, in a form of its own.
struct AbilityType {
  RobotInstalledPlaceType Type = RobotInstalledPlaceType::Unknown;
  float Multiplier = 0;  // its weight in the productivity that quests reckon with
  void Describe(engine::Fields& f);
  void Load(VQ::XmlNode node);
  void Save(VQ::XmlElement element) const;
};

// An ability and its parameters, each with a value per ability level.
struct AbilityRangesInfo {
  std::string Name;
  engine::OrderedMap<std::string, IntLevelList> IntParams;
  engine::OrderedMap<std::string, FloatLevelList> FloatParams;
  engine::OrderedMap<std::string, TimeDeltaLevelList> TimeDeltaParams;
  std::vector<AbilityType> AbilityTypes;
  void Describe(engine::Fields& f);
};
struct AbilitiesContainer {
  std::vector<AbilityRangesInfo> Abilities;
  void Describe(engine::Fields& f);
};

struct RobotsFairWeightsInfo {
  int Level = 0;
  float Value = 0;
  void Describe(engine::Fields& f);
};
struct RobotsFairBasePointsInfo {
  int Value = 0;  // the level that earns the points, from 1
  int Point = 0;
  void Describe(engine::Fields& f);
};
struct RobotsFairIncomesInfo {
  SoftCurrency Value;  // from which the step holds
  SoftCurrency MaxValue;
  int Point = 0;
  void Describe(engine::Fields& f);
};
struct RobotsFairIncomeInfo {
  SoftCurrency MinEnemyRobotIncome;
  SoftCurrency MaxEnemyRobotIncome;
  std::vector<RobotsFairIncomesInfo> Incomes;  // ascending
  void Describe(engine::Fields& f);
};
struct RobotsFairPointsInfo {
  std::vector<RobotsFairBasePointsInfo> Levels;
  std::vector<RobotsFairBasePointsInfo> Abilities;
  RobotsFairIncomeInfo Income;
  void Describe(engine::Fields& f);
};
struct ConsolationRewardFairInfo {
  std::shared_ptr<const RewardInfo> Reward;
  void Describe(engine::Fields& f);
};
struct RobotsFairInfo {
  VQ::TimeDelta TimeBeforeBotUpgrade;
  int MinDiffPoints = 0;
  int MaxDiffPoints = 0;
  int MaxRobotWins = 1;  // that make a champion
  std::vector<RobotsFairWeightsInfo> WeightsInfo;
  Verdalis::RobotsFairPointsInfo RobotsFairPointsInfo;
  ConsolationRewardFairInfo ConsolationReward;
  void Describe(engine::Fields& f);
};

struct ChampionBarRewardInfo {
  std::shared_ptr<const RewardInfo> FirstReward;
  std::shared_ptr<const RewardInfo> CompleteBarReward;
  void Describe(engine::Fields& f);
};

struct RobotsConfig : BaseConfig<RobotsConfig> {
  int MaxAutoUpgradeGameplayLevel = -1;
  int MaxAbilityStarLevel = 0;
  Verdalis::DecompileRobotInfo DecompileRobotInfo;
  Verdalis::RobotPropertiesInfo RobotPropertiesInfo;
  std::vector<int> AbilityLevels;  // a robot has an ability for each entry that its level has reached
  AbilityChanceParametersInfo AbilityChanceParameters;
  BonusChanceParametersInfo BonusChanceParameters;
  engine::OrderedMap<std::string, RobotInfo> Robots;
  std::vector<LevelInfo> Levels{{.Meta = 1}};  // the first one is neutral and not in the document
  RobotNameInfo RobotNames;
  Verdalis::AbilitiesContainer AbilitiesContainer;
  Verdalis::RobotsFairInfo RobotsFairInfo;
  ChampionBarRewardInfo RobotChampionRewards;
  void Describe(engine::Fields& f);
  void OnAfterParsing();
  std::string Validate() const;
};

}  // namespace Verdalis
