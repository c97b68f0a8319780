/*
 * Lists the fields under which the progress of quests is saved and read back. One Describe serves
 * both directions, and each derived record passes its base's fields first.
 */
#include "game/records/QuestStates.h"

#include "engine/base/Fields.h"

namespace Verdalis {

void BaseQuestState::Describe(engine::Fields& f) {
  f("progress", Progress);
  f("balance_progress", BalanceProgress);
  f("reward_collected", RewardCollected);
  f("target", Target);
  f("robot_level", RobotLevel);
  f("balance_target", BalanceTarget);
}

void FarmQuestState::Describe(engine::Fields& f) {
  BaseQuestState::Describe(f);
  // Only reading starts from an unknown group and zeros, so no index given to the constructor
  // remains; writing must keep the index.
  if (f.Reading()) QuestIndex = {{QuestGroup::Unknown, 0}, 0};
  f("group_type", QuestIndex.Group.QuestGroup);
  f("sub_group", QuestIndex.Group.SubGroupIndex);
  f("quest_index", QuestIndex.QuestIndex);
  f("quest_type", QuestType);
  f("quest_target_calculated", IsProcessed);
  f("field_index", FieldIndex);
}

void MetaQuestState::Describe(engine::Fields& f) {
  BaseQuestState::Describe(f);
  f("index", QuestIndex);
  f("parametric_building_level", ParametricBuildingLevel);
}

void FarmQuestsProcessorState::Describe(engine::Fields& f) { f("missed_time", MissedTimeSec); }

}  // namespace Verdalis
