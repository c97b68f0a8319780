// The balance of the farm and all its levels.
#pragma once

#include "game/configs/BaseConfig.h"
#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct RewardInfo;

struct FarmQuestInfo : BaseQuestInfo {
  bool IsStatic = false;  // its targets are those written here; otherwise they are made from the farm's state
  float QuestTime = 0;    // share of the level's time; 0 for an equal one
  std::string FieldType;
  int Target = 0;
  SoftCurrency BalanceTarget;  // of quests that count money
  std::shared_ptr<const Verdalis::RewardInfo> RewardInfo;
  void Describe(engine::Fields& f);
  void OnAfterParsing();
};

struct FarmLevelFieldInfo {
  std::string Type;
  std::string ClosedType;     // its look while it is closed
  SoftCurrency ManagerPrice;  // of its automation; 0 for what the field earns in ManagerTime
  VQ::TimeDelta ManagerTime;  // 0 for the time that all fields share
  std::vector<FarmQuestInfo> Quests;
  void Describe(engine::Fields& f);
};

struct CommonFarmLevelInfo {
  int IncomeMultiplier = 0;
  VQ::TimeDelta BaseLevelTime;  // quests last shares of it
  void Describe(engine::Fields& f);
};

struct RobotsFairFarmInfo {
  std::shared_ptr<const RewardInfo> RobotsFairReward;
  float RobotsFairDifficulty = 0;
  void Describe(engine::Fields& f);
};

struct FarmLevelInfo {
  Verdalis::LevelId LevelId;  // its place in the document
  CommonFarmLevelInfo CommonInfo;
  std::shared_ptr<const RewardInfo> CompleteReward;
  std::shared_ptr<const RewardInfo> MetaReward;  // waits on the world map
  std::vector<FarmLevelFieldInfo> Fields;
  std::vector<FarmQuestInfo> Quests;  // of the road, after all fields are open
  Verdalis::RobotsFairFarmInfo RobotsFairFarmInfo;
  void Describe(engine::Fields& f);
};

struct FarmRegionInfo {
  int RegionIndex = 0;  // its place in the document
  int RegionSpritesIndex = 0;
  std::vector<FarmLevelInfo> Levels;
  void Describe(engine::Fields& f);
};

// A machine is worth more from certain upgrade levels on.
struct BaseBoostInfo {
  int UpgradeLevel = 0;  // from which it holds, counted from 0; documents count from 1
  SoftCurrency Coef;     // factor of the productivity or storage
  VQ::TimeDelta Time;    // of a field's cycle, or of loading
  int Hard = 0;          // granted when the tier is reached
  void Describe(engine::Fields& f);
  void OnAfterParsing() { UpgradeLevel = std::max(UpgradeLevel, 0) - 1; }
};
struct FieldBoostInfo : BaseBoostInfo {};
struct TruckBoostInfo : BaseBoostInfo {
  int Stage = 0;  // its look
  VQ::TimeDelta MoveTime = VQ::TimeDelta::FromMsLong(1000);
  void Describe(engine::Fields& f);
};
struct ConveyorsBoostInfo : BaseBoostInfo {
  int ConveyorsNum = 0;
  void Describe(engine::Fields& f);
};

// What a machine's upgrade levels cost.
struct UpgradeCosts {
  SoftCurrency InitUpgradePrice;
  float UpgradePriceCoef = 0;  // of the price, from one level to the next
  void Describe(engine::Fields& f);
};

template <class Boost>
struct BaseFarmMachineInfo : UpgradeCosts {
  int MaxUpgradeLevel = 0;        // how many levels there are
  SoftCurrency InitProductivity;  // of a field's cycle; the storage of truck and conveyors
  std::vector<Boost> Boosts;      // ascending
  void Describe(engine::Fields& f);
};
struct FarmFieldInfo : BaseFarmMachineInfo<FieldBoostInfo> {};
struct TruckInfo : BaseFarmMachineInfo<TruckBoostInfo> {
  SoftCurrency ManagerPrice;
  void Describe(engine::Fields& f);
};
struct ConveyorsInfo : BaseFarmMachineInfo<ConveyorsBoostInfo> {
  SoftCurrency ManagerPrice;
  void Describe(engine::Fields& f);
};

struct FarmCommonInfo {
  float FarmersSpeed = 1;
  int MaxSimulQuests = 0;
  int OfflineIncomeStartLevel = 1;  // first level number whose offline income has a window
  void Describe(engine::Fields& f);
};

struct FarmInfo {
  FarmCommonInfo CommonInfo;
  Verdalis::TruckInfo TruckInfo;
  Verdalis::ConveyorsInfo ConveyorsInfo;
  std::vector<FarmFieldInfo> Fields;  // by field index, the same on every level
  std::vector<FarmRegionInfo> Regions;
  void Describe(engine::Fields& f);
  void OnAfterParsing();
};

struct FarmConfig : BaseConfig<FarmConfig> {
  ConfigVersionInfo VersionInfo;
  Verdalis::FarmInfo FarmInfo;
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
