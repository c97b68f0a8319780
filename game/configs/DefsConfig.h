// The rules of the game that are not tied to a farm level.
#pragma once

#include "game/configs/BaseConfig.h"

namespace Verdalis {

struct RewardInfo;

// "MaxLevelWithoutX" opens X on the level numbers above it.
struct CommonDefsInfo {
  static constexpr int CheckpointPeriod = 5;  // levels from one checkpoint to the next

  VQ::TimeDelta MinOfflineTime;  // income of a shorter absence is paid without a window
  VQ::TimeDelta MaxOfflineTime;  // a longer absence earns no more
  VQ::TimeDelta SavePeriod = VQ::TimeDelta::FromMsLong(30'000);
  float FieldStorageMaxCoef = 1;
  float OfflineIncomeAdCoef = 0;
  VQ::TimeDelta OfflineIncomeButtonDelay;
  VQ::TimeDelta TruckMovingTime;  // of former times: the truck's boosts have their own
  VQ::TimeDelta ConveyorsMovingTime = VQ::TimeDelta::FromMsLong(1000);
  int MaxLevelWithoutMeta = 0;
  int MaxOldAutomationGameplayLevel = 0;
  int MaxQuestRestrictedGameplayLevel = 0;
  int MaxRobotBonusDisabledGameplayLevel = 0;
  int MaxLevelWithoutRobotUpgrade = 0;
  int MaxLevelWithoutNoviceBundles = 0;
  int SurveyLevel = 0;
  int MaxLevelWithoutFair = 0;
  void Describe(engine::Fields& f);
};

// The hours of the day at which a notification may come, both included.
struct NotificationInfo {
  int MinNotificationHour = 0;
  int MaxNotificationHour = 0;
  void Describe(engine::Fields& f);
};

struct BarnBoosterInfo {
  int BoosterMult = 1;
  void Describe(engine::Fields& f);
};
template <BoosterType Kind>
struct BaseBoosterInfo {
  BoosterType Type = Kind;  // as the document calls it; the game goes by the element
  void Describe(engine::Fields& f) { f("type", Type); }
};
struct BoosterInfo : BaseBoosterInfo<BoosterType::Income> {
  int Multiplier = 1;
  void Describe(engine::Fields& f);
};
struct PriceBoosterInfo : BaseBoosterInfo<BoosterType::Price> {
  int SalePercent = 0;
  void Describe(engine::Fields& f);
};
struct TimeSkipBoosterInfo : BaseBoosterInfo<BoosterType::TimeSkip> {
  VQ::TimeDelta SkipTime;
  void Describe(engine::Fields& f);
};
using LevelSkipBoosterInfo = BaseBoosterInfo<BoosterType::LevelSkip>;
using QuestSkipBoosterInfo = BaseBoosterInfo<BoosterType::QuestSkip>;
using InstantConveyorBoosterInfo = BaseBoosterInfo<BoosterType::InstantConveyor>;
using InstantTruckBoosterInfo = BaseBoosterInfo<BoosterType::InstantTruck>;

struct WeighedAmount : WeightedObject {
  int Amount = 0;
  void Describe(engine::Fields& f);
};
struct BalloonBoosterInfo : WeighedAmount {
  BoosterType Type = BoosterType::Income;
  void Describe(engine::Fields& f);
};
struct BalloonInstantPackInfo : WeighedAmount {
  std::string PackName;
  void Describe(engine::Fields& f);
};
struct BalloonBoostersSlotItem : WeightedObject {
  std::vector<BalloonBoosterInfo> Packs;
  void Describe(engine::Fields& f);
};
struct BalloonRobotCardsSlotItem : WeightedObject {
  std::vector<BalloonInstantPackInfo> Cards;
  void Describe(engine::Fields& f);
};
struct BalloonHardPackSlotItem : WeightedObject {
  std::vector<WeighedAmount> HardPacks;
  void Describe(engine::Fields& f);
};
// One reward of the balloon: first a section is drawn, then what is in it.
struct BalloonRewardSlotInfo {
  BalloonBoostersSlotItem BoostersSlotItem;
  BalloonRobotCardsSlotItem RobotCardsSlotItem;
  BalloonHardPackSlotItem HardPackSlotItem;
  void Describe(engine::Fields& f);
};

// When the player is asked for a rating. Levels are global indexes.
struct RateFreqInfo {
  int StartLevel = 5;
  int LevelStep = 10;
  VQ::TimeDelta TimeStep = VQ::TimeDelta::FromMsLong(24 * 3'600'000);
  void Describe(engine::Fields& f);
};

// How farm quests without written targets are made.
struct FarmDefsQuestGeneratorInfo {
  int NotRepeatLength = 0;  // so many recent kinds are avoided
  float N = 0;              // the storage quest's ratio of what truck and conveyors earn
  float M = 0;              // how much of the income an upgrade may cost
  int MinFieldLevelForCollectQuest = 0;
  VQ::TimeDelta ManagerTimeDefault;
  float R = 0;  // the generator asks for this one and the next no more
  float QuestWeight = 0;
  void Describe(engine::Fields& f);
};

struct LevelProgressDependentReward {
  std::shared_ptr<const RewardInfo> Reward;
  int LevelToAchieve = 0;  // a global index
  void Describe(engine::Fields& f);
};
// What players get who come from an older save.
struct MigrationInfo {
  std::shared_ptr<const RewardInfo> Reward;
  int IapMultiplier = 0;
  int DelayedRewardLevel = 0;
  std::vector<LevelProgressDependentReward> DelayedRewards;
  void Describe(engine::Fields& f);
};

struct DefsConfig : BaseConfig<DefsConfig> {
  engine::OrderedMap<std::string, bool> FeatureFlags;
  CommonDefsInfo CommonInfo;
  Verdalis::NotificationInfo NotificationInfo;
  BarnBoosterInfo SuperBarnBoosterInfo;
  BoosterInfo IncomeBooster;
  BoosterInfo DeliveryBooster;
  PriceBoosterInfo PriceBooster;
  LevelSkipBoosterInfo LevelSkipBooster;
  QuestSkipBoosterInfo QuestSkipBooster;
  TimeSkipBoosterInfo TimeSkipBooster;
  InstantConveyorBoosterInfo InstantConveyorBooster;
  InstantTruckBoosterInfo InstantTruckBooster;
  std::vector<BalloonRewardSlotInfo> BalloonSlotInfos;
  Verdalis::RateFreqInfo RateFreqInfo;
  FarmDefsQuestGeneratorInfo FarmQuestGeneratorInfo;
  std::vector<std::string> Tutorials;  // those that are switched on
  Verdalis::MigrationInfo MigrationInfo;
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
