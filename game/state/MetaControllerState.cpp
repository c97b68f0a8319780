#include "game/state/MetaControllerState.h"

namespace Verdalis {

void MetaPlacedObjectState::Describe(engine::Fields& f) {
  f("id", Id);
  f("type", Type);
  f("flip", IsFlipped);
  f("level", Level);
  f("storage", Storage);
  f("passed_period_time", PassedPeriodTime);
  f("coords", Coords, {.Hosted = true});
}

void MetaStoredObjectState::Describe(engine::Fields& f) {
  f("type", Type);
  f("amount", Amount);
  f("level", Level);
}

void MetaDiscountState::Describe(engine::Fields& f) {
  f("field_type", FieldType);
  f("field_level", FieldLevel);
}

void ZoneState::Describe(engine::Fields& f) {
  f("coords", ZoneCoords);
  int status = static_cast<int>(f.Reading() ? ZoneStatus::Unknown : CurStatus);
  f("status", status);
  CurStatus = static_cast<ZoneStatus>(status);
}

void MetaQuestControllerState::Describe(engine::Fields& f) {
  f("state", QuestStates, {.In = "states"});
  f("reward_index", RewardIndex);
}

void MetaFreeChestTimerState::Describe(engine::Fields& f) {
  f("started", TimeStarted);
  f("duration", Duration);
  f("complete", Complete);
}

void MetaControllerState::Describe(engine::Fields& f) {
  f("object", PlacedObjectStates, {.In = "placed_objects"});
  f("object", StoredObjectStates, {.In = "stored_objects"});
  f("state", DiscountStates, {.In = "discount_states"});
  f("state", MergeStates, {.In = "merge_states"});
  f("state", ZoneStates, {.In = "zone_states"});
  f("quest_states", QuestControllerState);
  f("chest_timer_state", FreeChestTimerState);
  f("complete_game_shown", IsCompleteGameMessageShown);
  f("start_anim_shown", IsStartAnimationShown);
  f("cur_max_layer", CurMaxLayer);
  f("completed_quests", CompletedQuestsCount);
  f("survey_showed", SurveyWindowShowed);
}

}  // namespace Verdalis
