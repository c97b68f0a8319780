#include "game/state/FarmController.h"

#include "engine/base/Lists.h"
#include "framework/log/Log.h"
#include "game/state/LatestConfig.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

using engine::ItemAt;

int Count(const auto& items) { return static_cast<int>(items.size()); }

template <class T>
void Report(std::string_view text, const T& value) {
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, text, value);
}

}  // namespace

void FarmController::TryRefreshConfig() {
  _config = LatestConfig<FarmConfig>(_context.ConfigsLoader());
  std::vector<int> levelCounts;
  for (const FarmRegionInfo& region : Farm().Regions) levelCounts.push_back(Count(region.Levels));
  LevelId::SetRegions(std::move(levelCounts));
}

int FarmController::GetLevelsNum(int regionIndex) const {
  if (const FarmRegionInfo* region = ItemAt(Farm().Regions, regionIndex)) return Count(region->Levels);
  Report("Invalid region index: {0}", regionIndex);
  return -1;
}

int FarmController::GetLevelsBefore(int regionIndex) const {
  int levels = 0;
  for (const FarmRegionInfo& region : Farm().Regions)
    if (region.RegionIndex < regionIndex) levels += Count(region.Levels);
  return levels;
}

int FarmController::GetRegionSpritesIndex(int regionIndex) const {
  if (const FarmRegionInfo* region = ItemAt(Farm().Regions, regionIndex)) return region->RegionSpritesIndex;
  Report("Unknown region {0}", regionIndex);
  return 0;
}

bool FarmController::CheckLevelId(const LevelId& levelId, bool silent) const {
  const FarmRegionInfo* region = ItemAt(Farm().Regions, levelId.RegionIndex);
  if (region && ItemAt(region->Levels, levelId.LevelIndex)) return true;
  if (!silent && !region) Report("Invalid region index: {0}", levelId.RegionIndex);
  if (!silent && region) Report("Invalid level index: {0}", levelId);
  return false;
}

const FarmLevelInfo* FarmController::TryGetFarmLevelInfo(const LevelId& levelId) const {
  const FarmRegionInfo* region = ItemAt(Farm().Regions, levelId.RegionIndex);
  return region ? ItemAt(region->Levels, levelId.LevelIndex) : nullptr;
}

LevelId FarmController::GetNextLevelId(const LevelId& levelId) const {
  if (!CheckLevelId(levelId)) return LevelId::Invalid;
  if (LevelId next{levelId.RegionIndex, levelId.LevelIndex + 1}; HasLevel(next)) return next;
  const FarmRegionInfo* region = ItemAt(Farm().Regions, levelId.RegionIndex + 1);
  if (!region) return levelId;
  if (!region->Levels.empty()) return region->Levels.front().LevelId;
  Report("Region {0} has no levels", region->RegionIndex);
  return LevelId::Invalid;
}

LevelId FarmController::GetPrevLevelId(const LevelId& levelId) const {
  if (!CheckLevelId(levelId)) return LevelId::Invalid;
  if (levelId.LevelIndex > 0) return {levelId.RegionIndex, levelId.LevelIndex - 1};
  const FarmRegionInfo* region = ItemAt(Farm().Regions, levelId.RegionIndex - 1);
  if (!region) return levelId;
  if (!region->Levels.empty()) return region->Levels.back().LevelId;
  Report("Region {0} has no levels", region->RegionIndex);
  return LevelId::Invalid;
}

float FarmController::GetLevelTime(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? level->CommonInfo.BaseLevelTime.Sec() : -1;
}

int FarmController::GetLevelIncomeMult(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? level->CommonInfo.IncomeMultiplier : -1;
}

float FarmController::GetLevelDifficulty(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? level->RobotsFairFarmInfo.RobotsFairDifficulty : 1;
}

FarmController::Reward FarmController::GetLevelCompleteReward(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? level->CompleteReward : nullptr;
}

FarmController::Reward FarmController::GetMetaRewardInfo(const LevelId& levelId) const {
  if (levelId == LevelId::Invalid) VQ::Log::TraceError(VerdalisLogTag::State, "Invalid level id was given.");
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? level->MetaReward : nullptr;
}

FarmController::Reward FarmController::GetRobotsFairWinReward(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? level->RobotsFairFarmInfo.RobotsFairReward : nullptr;
}

const std::vector<FarmLevelFieldInfo>* FarmController::GetFieldInfos(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? &level->Fields : nullptr;
}

const FarmLevelFieldInfo* FarmController::Field(const LevelId& levelId, int fieldIndex) const {
  const std::vector<FarmLevelFieldInfo>* fields = GetFieldInfos(levelId);
  return fields ? ItemAt(*fields, fieldIndex) : nullptr;
}

bool FarmController::HasField(const LevelId& levelId, int fieldIndex, bool logError) const {
  if (fieldIndex < 0 && logError && HasLevel(levelId)) Report("Invalid field index: {0}", fieldIndex);
  return Field(levelId, fieldIndex) != nullptr;
}

bool FarmController::HasField(const LevelId& levelId, std::string_view fieldType) const {
  return HasLevel(levelId) && GetFieldIndex(levelId, fieldType) >= 0;
}

int FarmController::GetFieldIndex(const LevelId& levelId, std::string_view fieldType) const {
  if (!CheckLevelId(levelId)) return -1;
  const std::vector<FarmLevelFieldInfo>& fields = *GetFieldInfos(levelId);
  auto found = std::ranges::find(fields, fieldType, &FarmLevelFieldInfo::Type);
  return found == fields.end() ? -1 : static_cast<int>(found - fields.begin());
}

std::string FarmController::GetFieldType(const LevelId& levelId, int fieldIndex) const {
  const FarmLevelFieldInfo* field = Field(levelId, fieldIndex);
  return field ? field->Type : "";
}

std::string FarmController::GetFieldClosedType(const LevelId& levelId, int fieldIndex) const {
  const FarmLevelFieldInfo* field = Field(levelId, fieldIndex);
  return field ? field->ClosedType : "";
}

SoftCurrency FarmController::GetFieldManagerPrice(const LevelId& levelId, int fieldIndex) const {
  const FarmLevelFieldInfo* field = Field(levelId, fieldIndex);
  return field ? field->ManagerPrice : SoftCurrency::Zero;
}

VQ::TimeDelta FarmController::GetFieldManagerTime(const LevelId& levelId, int fieldIndex) const {
  const FarmLevelFieldInfo* field = Field(levelId, fieldIndex);
  return field ? field->ManagerTime : VQ::TimeDelta::Zero;
}

std::vector<std::string> FarmController::GetFieldTypes(const LevelId& levelId) const {
  std::vector<std::string> types;
  if (const std::vector<FarmLevelFieldInfo>* fields = GetFieldInfos(levelId))
    for (const FarmLevelFieldInfo& field : *fields) types.push_back(field.Type);
  return types;
}

std::vector<std::string> FarmController::GetAllFieldTypes(int regionIdStart, int levelIdStart) const {
  std::vector<std::string> types;
  for (const FarmRegionInfo& region : Farm().Regions)
    for (const FarmLevelInfo& level : region.Levels)
      if (level.LevelId.RegionIndex >= regionIdStart && level.LevelId.LevelIndex >= levelIdStart)
        for (const FarmLevelFieldInfo& field : level.Fields)
          if (!std::ranges::count(types, field.Type)) types.push_back(field.Type);
  return types;
}

const FarmFieldInfo* FarmController::GetFieldInfo(int fieldIndex) const {
  const FarmFieldInfo* field = ItemAt(Farm().Fields, fieldIndex);
  if (!field) Report("Invalid field index: {0}", fieldIndex);
  return field;
}

int FarmController::GetMaxFieldUpgradeLevel(int fieldIndex) const {
  const FarmFieldInfo* field = GetFieldInfo(fieldIndex);
  return field ? field->MaxUpgradeLevel : -1;
}

int FarmController::GetQuestsToComplete(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  return level ? Count(level->Quests) : -1;
}

int FarmController::GetQuestsNum(const LevelId& levelId) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  if (!level) return -1;
  int quests = Count(level->Quests);
  for (const FarmLevelFieldInfo& field : level->Fields) quests += Count(field.Quests);
  return quests;
}

int FarmController::GetQuestsNum(const LevelId& levelId, const QuestGroupIndex& groupIndex) const {
  const std::vector<FarmQuestInfo>* quests = Quests(levelId, groupIndex);
  return quests ? Count(*quests) : -1;
}

int FarmController::GetQuestsNumOnField(const LevelId& levelId, int fieldIndex) const {
  return CheckLevelId(levelId) ? GetQuestsNum(levelId, {QuestGroup::Field, fieldIndex}) : -1;
}

bool FarmController::HasQuest(const LevelId& levelId, const GlobalQuestIndex& questIndex) const {
  if (!CheckLevelId(levelId)) return false;
  return questIndex.QuestIndex >= 0 && questIndex.QuestIndex < GetQuestsNum(levelId, questIndex.Group);
}

std::shared_ptr<const FarmQuestInfo> FarmController::GetQuestInfo(const LevelId& levelId,
                                                                  const GlobalQuestIndex& questIndex) const {
  if (!HasLevel(levelId) || questIndex == GlobalQuestIndex::Invalid) return nullptr;
  const std::vector<FarmQuestInfo>* quests = Quests(levelId, questIndex.Group);
  if (!quests) {
    Report("Invalid field group quest index: {0}", questIndex.Group.SubGroupIndex);
    return nullptr;
  }
  const FarmQuestInfo* quest = ItemAt(*quests, questIndex.QuestIndex);
  if (!quest) Report("Invalid quest index: {0}", questIndex.QuestIndex);
  return quest ? std::shared_ptr<const FarmQuestInfo>(_config, quest) : nullptr;
}

const std::vector<FarmQuestInfo>* FarmController::Quests(const LevelId& levelId,
                                                         const QuestGroupIndex& groupIndex) const {
  const FarmLevelInfo* level = TryGetFarmLevelInfo(levelId);
  if (level && groupIndex.QuestGroup == QuestGroup::Road) return &level->Quests;
  const FarmLevelFieldInfo* field = Field(levelId, groupIndex.SubGroupIndex);
  return field ? &field->Quests : nullptr;
}

}  // namespace Verdalis
