// The world map: its zones, buildings, quests and free chest.
#pragma once

#include "game/configs/BaseConfig.h"
#include "game/values/Places.h"
#include "game/values/QuestIndexes.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct RewardInfo;

struct CommonMetaInfo {
  int StartOpenedPlacesCount = 4;  // the level number from which zones can be opened
  void Describe(engine::Fields& f);
};

struct ZoneInfo {
  int X = 0;
  int Y = 0;
  SoftCurrency OpenPrice;  // in meta currency
  std::shared_ptr<const RewardInfo> OpenRewardInfo;
  int Layer = 0;  // zones open layer by layer
  GridCoords ZoneCoords() const { return {X, Y}; }
  void Describe(engine::Fields& f);
};

struct MergeRewardInfos {
  std::string Type;                                        // of the buildings that are merged
  std::vector<std::shared_ptr<const RewardInfo>> Rewards;  // by their level
  void Describe(engine::Fields& f);
};

struct ObjectLevelInfo {
  int Level = 0;             // its place in the document
  SoftCurrency MaxCurrency;  // that the building can hold
  SoftCurrency MinCurrency;  // from which it can be emptied
  SoftCurrency Productivity;
  VQ::TimeDelta ProductionPeriod;
  SoftCurrency MergePrice;
  int AdDiscount = 0;  // percent of the merge price
  std::string SoundId;
  void Describe(engine::Fields& f);
};

// A kind of building.
struct MetaObjectInfo {
  std::string Type;
  SoftCurrency Price;
  GridCoords Size{1, 1};  // how many columns and rows of the grid it covers
  std::vector<ObjectLevelInfo> LevelInfos;
  const ObjectLevelInfo* GetLevelInfo(int levelIndex) const;  // null, and an error in the log, for an unknown level
  void Describe(engine::Fields& f);
  void OnAfterParsing();
};

// The level number from which each booster can be used.
struct BoosterLocksInfo {
  int IncomeBoosterLevelLock = 0;
  int DeliveryBoosterLevelLock = 0;
  int PriceBoosterLevelLock = 0;
  int LevelSkipBoosterLevelLock = 0;
  int QuestSkipBoosterLevelLock = 0;
  int TimeSkipBoosterLevelLock = 0;
  int InstantConveyorBoosterLevelLock = 0;
  int InstantTruckBoosterLevelLock = 0;
  int FullAutoBoosterLevelLock = 0;
  void Describe(engine::Fields& f);
};

struct MetaQuestInfo : BaseQuestInfo {
  Verdalis::MetaQuestIndex MetaQuestIndex;  // its place in the document
  int K = 0;                                // what each kind of quest takes it for
  std::string BuildingType;
  int BuildingLevel = 0;
  int BuildingCount = 0;
  void Describe(engine::Fields& f);
};
struct MetaGroupInfo {
  int GroupIndex = 0;  // its place in the document
  std::vector<MetaQuestInfo> Quests;
  void Describe(engine::Fields& f);
};
struct MetaQuestControllerInfo {
  int MaxSimulQuests = 3;
  int MinLevel = 0;  // the level number from which there are quests
  std::vector<MetaGroupInfo> QuestGroups;
  std::vector<std::shared_ptr<const RewardInfo>> Rewards;  // in turn, one for each completed quest
  void Describe(engine::Fields& f);
  void OnAfterParsing();
};

struct MetaFreeChestResultInfo : WeightedObject {
  std::shared_ptr<const RewardInfo> Reward;
  void Describe(engine::Fields& f);
};
struct MetaFreeChestInfo {
  VQ::TimeDelta Duration;  // from one chest to the next
  std::vector<MetaFreeChestResultInfo> Results;
  void Describe(engine::Fields& f);
};

struct MetaConfig : BaseConfig<MetaConfig> {
  Verdalis::CommonMetaInfo CommonMetaInfo;
  std::vector<ZoneInfo> ZoneInfos;
  std::vector<Verdalis::MergeRewardInfos> MergeRewardInfos;
  std::vector<MetaObjectInfo> ObjectInfos;
  BoosterLocksInfo BoosterLocks;
  MetaQuestControllerInfo QuestControllerInfo;
  Verdalis::MetaFreeChestInfo MetaFreeChestInfo;
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
