#pragma once

#include "game/configs/FarmConfig.h"
#include "game/state/BaseStateController.h"
#include "game/values/QuestIndexes.h"

namespace Verdalis {

// The rules of the farm and of its levels. A question about a level, field or quest that isn't there is answered with
// null, -1 or zero. References and pointers are good until the next refresh of the configurations.
class FarmController final : public BaseStateController {
 public:
  using Reward = std::shared_ptr<const RewardInfo>;

  FarmController(IGameState& owner, IGameStateContext& context) : BaseStateController(owner), _context(context) {}

  float FarmersSpeed() const { return Farm().CommonInfo.FarmersSpeed; }
  int OfflineIncomeStartLevel() const { return Farm().CommonInfo.OfflineIncomeStartLevel; }
  const std::string& GetFarmVersion() const { return _config->VersionInfo.Value; }

  // Regions and levels

  int GetRegionsNum() const { return static_cast<int>(Farm().Regions.size()); }
  bool HasRegion(int regionIndex) const { return regionIndex >= 0 && regionIndex < GetRegionsNum(); }
  int GetLevelsNum(int regionIndex) const;
  int GetTotalLevelsNum() const { return GetLevelsBefore(GetRegionsNum()); }
  int GetLevelsBefore(int regionIndex) const;  // in all regions before that one
  int GetRegionSpritesIndex(int regionIndex) const;
  int GetRegionSpritesIndex(const LevelId& levelId) const { return GetRegionSpritesIndex(levelId.RegionIndex); }

  bool CheckLevelId(const LevelId& levelId, bool silent = false) const;  // it exists
  bool HasLevel(const LevelId& levelId, bool logError = false) const { return CheckLevelId(levelId, !logError); }
  const FarmLevelInfo* TryGetFarmLevelInfo(const LevelId& levelId) const;
  LevelId GetNextLevelId(const LevelId& levelId) const;  // the last one has itself
  LevelId GetPrevLevelId(const LevelId& levelId) const;  // and so has the first
  bool IsLastLevel(const LevelId& levelId) const { return GetNextLevelId(levelId) == levelId; }

  float GetLevelTime(const LevelId& levelId) const;  // in seconds
  int GetLevelIncomeMult(const LevelId& levelId) const;
  float GetLevelDifficulty(const LevelId& levelId) const;  // of its fair; 1 for a missing level
  Reward GetLevelCompleteReward(const LevelId& levelId) const;
  Reward GetMetaRewardInfo(const LevelId& levelId) const;
  Reward GetRobotsFairWinReward(const LevelId& levelId) const;

  // The fields of a level

  const std::vector<FarmLevelFieldInfo>* GetFieldInfos(const LevelId& levelId) const;
  bool HasField(const LevelId& levelId, int fieldIndex, bool logError = false) const;
  bool HasField(const LevelId& levelId, std::string_view fieldType) const;
  int GetFieldIndex(const LevelId& levelId, std::string_view fieldType) const;
  std::string GetFieldType(const LevelId& levelId, int fieldIndex) const;
  std::string GetFieldClosedType(const LevelId& levelId, int fieldIndex) const;
  SoftCurrency GetFieldManagerPrice(const LevelId& levelId, int fieldIndex) const;
  VQ::TimeDelta GetFieldManagerTime(const LevelId& levelId, int fieldIndex) const;
  std::vector<std::string> GetFieldTypes(const LevelId& levelId) const;
  // The different ones of all regions from the first index on, and there of all levels from the second one on.
  std::vector<std::string> GetAllFieldTypes(int regionIdStart, int levelIdStart) const;

  // Fields and machines, the same on every level

  const FarmFieldInfo* GetFieldInfo(int fieldIndex) const;
  int GetMaxFieldUpgradeLevel(int fieldIndex) const;
  const TruckInfo& GetTruckInfo() const { return Farm().TruckInfo; }
  const ConveyorsInfo& GetConveyorsInfo() const { return Farm().ConveyorsInfo; }
  int GetMaxTruckUpgradeLevel() const { return GetTruckInfo().MaxUpgradeLevel; }
  int GetMaxConveyorUpgradeLevel() const { return GetConveyorsInfo().MaxUpgradeLevel; }
  const SoftCurrency& GetTruckManagerPriceSoft() const { return GetTruckInfo().ManagerPrice; }
  const SoftCurrency& GetConveyorsManagerPriceSoft() const { return GetConveyorsInfo().ManagerPrice; }

  // Quests

  int GetQuestsToComplete(const LevelId& levelId) const;  // those of the road
  int GetQuestsNum(const LevelId& levelId) const;         // of the fields and of the road
  int GetQuestsNum(const LevelId& levelId, const QuestGroupIndex& groupIndex) const;
  int GetQuestsNumOnField(const LevelId& levelId, int fieldIndex) const;
  bool HasQuest(const LevelId& levelId, const GlobalQuestIndex& questIndex) const;
  std::shared_ptr<const FarmQuestInfo> GetQuestInfo(const LevelId& levelId, const GlobalQuestIndex& questIndex) const;

  void Init() override { TryRefreshConfig(); }
  void TryRefreshConfig() override;

 private:
  const FarmInfo& Farm() const { return _config->FarmInfo; }
  const FarmLevelFieldInfo* Field(const LevelId& levelId, int fieldIndex) const;
  const std::vector<FarmQuestInfo>* Quests(const LevelId& levelId, const QuestGroupIndex& groupIndex) const;

  IGameStateContext& _context;
  std::shared_ptr<const FarmConfig> _config = std::make_shared<FarmConfig>();
};

}  // namespace Verdalis
