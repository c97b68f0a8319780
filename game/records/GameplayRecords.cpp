#include "game/records/GameplayRecords.h"

namespace Verdalis {

void WorkerState::Describe(engine::Fields& f) {
  f("state", CurState);
  f("progress", Progress);
}

void FieldState::Describe(engine::Fields& f) {
  f("storage", Storage);
  f("progress", NormalizedProgress);
  f("bonus_progress", NormalizedBonusProgress);
  f("upgrade_level", UpgradeLevel);
  f("active", IsActive);
  f("robot_name", ActiveWorkerName);
  f("worker_state", WorkerState);
}

void FieldPriceState::Describe(engine::Fields& f) {
  f("field_index", FieldIndex);
  f("automate_price", AutomatePrice);
}

void TruckState::Describe(engine::Fields& f) {
  if (f.Reading()) IsAutomated = IsActive = false;  // absent means no, although a new truck is automated
  f("storage", Storage);
  f("state", State);
  f("dest_field_index", DestFieldIndex);
  f("progress", NormalizedProgress);
  f("upgrade_level", UpgradeLevel);
  f("automated", IsAutomated);
  f("active", IsActive);
  f("robot_name", ActiveWorkerName);
}

void ConveyorState::Describe(engine::Fields& f) {
  if (f.Reading()) IsActive = false;
  f("state", State);
  f("storage", Storage);
  f("loading", Loading);
  f("progress", NormalizedProgress);
  f("active", IsActive);
}

std::shared_ptr<ConveyorState> ConveyorsState::GetOrCreateConveyorState(int index) {
  int count = static_cast<int>(ConveyorStates.size());
  if (index < 0 || index > count) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Invalid conveyor state index: {0}", index);
    return nullptr;
  }
  if (index == count) ConveyorStates.emplace_back(std::make_shared<ConveyorState>())->ConveyorIndex = index;
  return ConveyorStates[static_cast<size_t>(index)];
}

void ConveyorsState::Describe(engine::Fields& f) {
  if (f.Reading()) IsAutomated = false;
  f("storage", Storage);
  f("upgrade_level", UpgradeLevel);
  f("automated", IsAutomated);
  f("robot_name", ActiveWorkerName);
  f("conveyor", ConveyorStates);
  f("worker_state", WorkerState);
  for (int index = 0; const auto& conveyor : ConveyorStates) conveyor->ConveyorIndex = index++;
}

void RobotFairState::SetFairEnemyRobotState(std::shared_ptr<RobotState> robotState) {
  if (FairRobot->Name.empty()) FairRobot = std::move(robotState);
}

void RobotFairState::Describe(engine::Fields& f) {
  f("is_fair_completed", IsCompleted);
  f("is_player_won", IsWon);
  f("enemy_income", EnemyIncome);
  f("enemy_stars", EnemyStars);
  f("is_prize_taken", IsPrizeTaken);
  f("fair_robot", FairRobot);
}

std::shared_ptr<FarmQuestState> GameplayLevelState::GetOrCreateNextQuestState(const GlobalQuestIndex& questIndex) {
  for (const auto& state : AllQuestStates)
    if (state->QuestIndex == questIndex) return state;
  return AllQuestStates.emplace_back(std::make_shared<FarmQuestState>(questIndex));
}

void GameplayLevelState::Describe(engine::Fields& f) {
  f("shop_available", IsShopAvailable);
  f("shop_showed", IsShopShowed);
  if (!f.Reading()) f("level", LevelId);  // the name under which the level is saved decides
  f("meta_reward_collect", MetaRewardCollected);
  f("level_complete", IsLevelPassed);
  f("had_first_enter", HadFirstEnterEvent);
  f("is_level_reward_taken", IsLevelRewardTaken);
  f("quest_processor_state", QuestProcessorState);
  f("truck_state", TruckState);
  f("conveyors_state", ConveyorsState);
  f("field_state", FieldStates, {.In = "field_states"});
  f("automate_price", PriceStates, {.In = "automate_prices"});
  f("quest_state", AllQuestStates, {.In = "road_quest_states"});
  f("robot_fair_state", RobotFairState);
}

void MergeRewardState::Describe(engine::Fields& f) {
  f("field_type", FieldType);
  f("field_level", FieldLevel);
}

std::shared_ptr<GameplayLevelState> GameplayControllerState::GetOrCreateLevelState(const LevelId& levelId) {
  if (!levelId.IsValid()) {
    VQ::Log::TraceError(VerdalisLogTag::State, "LevelId is invalid");
    return nullptr;
  }
  std::shared_ptr<GameplayLevelState>& state = LevelStates[levelId.ToString()];
  if (!state) state = std::make_shared<GameplayLevelState>(levelId);
  return state;
}

void GameplayControllerState::ResetLevelState(const LevelId& levelId) {
  if (!levelId.IsValid())
    VQ::Log::TraceError(VerdalisLogTag::State, "LevelId is invalid");
  else if (std::shared_ptr<GameplayLevelState>* state = LevelStates.Find(levelId.ToString()))
    *state = std::make_shared<GameplayLevelState>(levelId);
}

void GameplayControllerState::UpdateSaveTimes(engine::DateTime now, bool isLevelInProgress) {
  if (isLevelInProgress || !CanSaveMeta) LastFarmTime = LastSaveTime;
  LastSaveTime = now;
}

void GameplayControllerState::Describe(engine::Fields& f) {
  if (f.Reading()) CurLevelId = LevelId::Invalid;
  f("deeplink_quest_level_index", DeeplinkLevelQuestTarget);
  f("need_force_end_level", NeedToForceEndLevel);
  f("cur_level_id", CurLevelId);
  f("last_save_time", LastSaveTime);
  f("last_meta_time", LastMetaTime);
  f("last_farm_time", LastFarmTime);
  if (f.Reading()) XMaxWasPressed = CurLevelId.GlobalIndex() > 1;  // who came that far knows the switch
  f("max_was_pressed", XMaxWasPressed);
  f("buys_most_levels", BuysMostLevels);
  f("migration_reward_collected", MigrationRewardCollected);
  f("migration_old_player", MigrationOldPlayer);
  f("old_level_id", LevelProgressBeforeMigration);
  f("is_first_champion_reward_taken", IsFirstChampionRewardTaken);
  f("level_state", LevelStates);
  f("merge_reward_state", MergeRewardStates);
  if (!f.Reading()) return;
  std::erase(MergeRewardStates, MergeRewardState());  // older saves have an empty one
  for (auto& [name, level] : LevelStates) level->LevelId = LevelId::FromString(name);
}

void SuspendedBoosterState::Describe(engine::Fields& f) { f("booster_type", Type); }

void FieldMergeStatistics::Describe(engine::Fields& f) {
  f("field_type", FieldType);
  f("field_level", FieldLevel);
  f("merge_count", MergeCount);
}

void BonusDecreaseInfo::Describe(engine::Fields& f) {
  f("levels_left", LevelsLeft);
  f("pack_name", PackName);
}

}  // namespace Verdalis
