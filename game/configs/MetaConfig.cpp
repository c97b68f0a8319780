/*
 * Ties the document's names to the settings of the world map, numbers what is identified by its
 * position, and checks the buildings and the free chest. MetaConfig::Describe is the root from
 * which the nested Describe methods are reached. The two OnAfterParsing methods derive building
 * levels and quest indexes from document order, so inserting an entry shifts those after it.
 * Validate returns the first fault as text, or an empty string.
 */
#include "game/configs/MetaConfig.h"

#include "engine/base/Lists.h"
#include "game/records/RewardInfo.h"

namespace Verdalis {

void CommonMetaInfo::Describe(engine::Fields& f) { f("start_open_places", StartOpenedPlacesCount); }

void ZoneInfo::Describe(engine::Fields& f) {
  f("x", X);
  f("y", Y);
  f("open_price", OpenPrice);
  f("layer", Layer);
  f("reward", OpenRewardInfo);
}

void MergeRewardInfos::Describe(engine::Fields& f) {
  f("type", Type);
  f("reward", Rewards);
}

void ObjectLevelInfo::Describe(engine::Fields& f) {
  f("max_currency", MaxCurrency);
  f("min_currency", MinCurrency);
  f("productivity", Productivity);
  f("production_period", ProductionPeriod, {.Format = "cmplx"});
  f("merge_price", MergePrice);
  f("ad_discount", AdDiscount);
  f("sound_id", SoundId);
}

// An index outside the list is logged together with the building's type and still returned as
// null, so callers have to test the result before they use it.
const ObjectLevelInfo* MetaObjectInfo::GetLevelInfo(int levelIndex) const {
  const ObjectLevelInfo* level = engine::ItemAt(LevelInfos, levelIndex);
  if (!level)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't get meta field info for field {0} level {1}", Type,
                              levelIndex);
  return level;
}
void MetaObjectInfo::Describe(engine::Fields& f) {
  f("type", Type);
  f("price", Price);
  f("size", Size);
  f("level", LevelInfos, {.In = "levels"});
}
void MetaObjectInfo::OnAfterParsing() {
  int index = 0;
  // Levels count from 0, so the third one listed for a building gets 2.
  for (ObjectLevelInfo& level : LevelInfos) level.Level = index++;
}

void BoosterLocksInfo::Describe(engine::Fields& f) {
  f("income_level", IncomeBoosterLevelLock);
  f("delivery_level", DeliveryBoosterLevelLock);
  f("price_level", PriceBoosterLevelLock);
  f("level_skip_level", LevelSkipBoosterLevelLock);
  f("quest_skip_level", QuestSkipBoosterLevelLock);
  f("time_skip_level", TimeSkipBoosterLevelLock);
  f("instant_conveyor_level", InstantConveyorBoosterLevelLock);
  f("instant_truck_level", InstantTruckBoosterLevelLock);
  f("full_auto_level", FullAutoBoosterLevelLock);
}

void MetaQuestInfo::Describe(engine::Fields& f) {
  // Brings in the entries shared by quests, which this type's own Describe would otherwise hide.
  BaseQuestInfo::Describe(f);
  f("k", K);
  f("building_type", BuildingType);
  f("building_level", BuildingLevel);
  f("building_count", BuildingCount);
}
void MetaGroupInfo::Describe(engine::Fields& f) { f("quest", Quests); }
void MetaQuestControllerInfo::Describe(engine::Fields& f) {
  f("max_simul_quests", MaxSimulQuests);
  f("min_level", MinLevel);
  f("group", QuestGroups);
  f("reward", Rewards, {.In = "rewards"});
}
// Gives each quest its group's position and its own position within that group. The inner count
// restarts, so the first quest of the second group gets {1, 0}.
void MetaQuestControllerInfo::OnAfterParsing() {
  int groupIndex = 0;
  for (MetaGroupInfo& group : QuestGroups) {
    group.GroupIndex = groupIndex++;
    int questIndex = 0;
    for (MetaQuestInfo& quest : group.Quests) quest.MetaQuestIndex = {group.GroupIndex, questIndex++};
  }
}

void MetaFreeChestResultInfo::Describe(engine::Fields& f) {
  WeightedObject::Describe(f);
  f("reward", Reward);
}
void MetaFreeChestInfo::Describe(engine::Fields& f) {
  f("duration", Duration, {.Format = "cmplx"});
  f("result", Results);
}

void MetaConfig::Describe(engine::Fields& f) {
  f("common_info", CommonMetaInfo);
  f("zone", ZoneInfos, {.In = "zones"});
  // The document calls these entries "field", while the member is named after the merge rewards;
  // the "merge_rewards" list tells them apart from other entries.
  f("field", MergeRewardInfos, {.In = "merge_rewards"});
  f("object", ObjectInfos, {.In = "objects"});
  f("boosters_locks", BoosterLocks);
  f("quests", QuestControllerInfo);
  f("free_chest", MetaFreeChestInfo);
}

std::string MetaConfig::Validate() const {
  for (const MetaObjectInfo& object : ObjectInfos) {
    if (object.LevelInfos.empty()) return "the building " + object.Type + " has no level";
    // A building has to cover at least one cell in both directions, so 1 by 1 is the smallest size
    // that passes.
    if (object.Size.X < 1 || object.Size.Y < 1) return "the building " + object.Type + " needs no room";
    for (const ObjectLevelInfo& level : object.LevelInfos)
      if (level.ProductionPeriod <= VQ::TimeDelta::Zero) return "the building " + object.Type + " produces in no time";
  }
  // The pause matters only if a chest can give something: without results, a duration of zero is
  // accepted.
  if (!MetaFreeChestInfo.Results.empty() && MetaFreeChestInfo.Duration <= VQ::TimeDelta::Zero)
    return "there is no time between free chests";
  return {};
}

}  // namespace Verdalis
