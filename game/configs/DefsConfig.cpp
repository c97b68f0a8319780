/*
 * Maps the general rules document to its fields and refuses values the game can't run with.
 * DefsConfig::Describe is the root and names the element for each part, whose own Describe reads
 * what is inside. Validate looks at the finished object, and BaseConfig::Load calls it after
 * parsing and rejects the document if it returns a text.
 */
#include "game/configs/DefsConfig.h"

#include "game/records/RewardInfo.h"

namespace Verdalis {

// Durations here and below are read with the "cmplx" format, unlike the plain numbers; a new
// TimeDelta field needs it too.
void CommonDefsInfo::Describe(engine::Fields& f) {
  f("min_offline_time", MinOfflineTime, {.Format = "cmplx"});
  f("max_offline_time", MaxOfflineTime, {.Format = "cmplx"});
  f("save_period", SavePeriod, {.Format = "cmplx"});
  f("field_storage_max_coef", FieldStorageMaxCoef);
  f("offline_income_ad_coef", OfflineIncomeAdCoef);
  f("offline_income_button_delay", OfflineIncomeButtonDelay, {.Format = "cmplx"});
  f("truck_moving_time", TruckMovingTime, {.Format = "cmplx"});
  f("conveyors_moving_time", ConveyorsMovingTime, {.Format = "cmplx"});
  f("max_level_without_meta", MaxLevelWithoutMeta);
  f("max_old_automation_gameplay_level", MaxOldAutomationGameplayLevel);
  f("max_quest_restricted_gameplay_level", MaxQuestRestrictedGameplayLevel);
  f("max_robot_bonus_disabled_gameplay_level", MaxRobotBonusDisabledGameplayLevel);
  f("max_level_without_robot_upgrade", MaxLevelWithoutRobotUpgrade);
  f("max_level_without_novice_bundles", MaxLevelWithoutNoviceBundles);
  f("survey_level", SurveyLevel);
  f("max_level_without_fair", MaxLevelWithoutFair);
}

void NotificationInfo::Describe(engine::Fields& f) {
  f("time_min", MinNotificationHour);
  f("time_max", MaxNotificationHour);
}

void BarnBoosterInfo::Describe(engine::Fields& f) { f("mult", BoosterMult); }
// Income and delivery boosters share this type, so Type starts as Income for both when the
// document gives none.
void BoosterInfo::Describe(engine::Fields& f) {
  BaseBoosterInfo::Describe(f);
  f("mult", Multiplier);
}
void PriceBoosterInfo::Describe(engine::Fields& f) {
  BaseBoosterInfo::Describe(f);
  f("sale_percent", SalePercent);
}
void TimeSkipBoosterInfo::Describe(engine::Fields& f) {
  BaseBoosterInfo::Describe(f);
  f("skip_time", SkipTime, {.Format = "cmplx"});
}

// This Describe hides the inherited one, so the base has to be called by name. Without that call
// the chance would stay 0, whatever the document says.
void WeighedAmount::Describe(engine::Fields& f) {
  WeightedObject::Describe(f);
  f("amount", Amount);
}
void BalloonBoosterInfo::Describe(engine::Fields& f) {
  f("type", Type);
  // Reads both chance and amount, because WeighedAmount calls WeightedObject in turn.
  WeighedAmount::Describe(f);
}
void BalloonInstantPackInfo::Describe(engine::Fields& f) {
  f("name", PackName);
  WeighedAmount::Describe(f);
}
void BalloonBoostersSlotItem::Describe(engine::Fields& f) {
  WeightedObject::Describe(f);
  f("booster", Packs);
}
void BalloonRobotCardsSlotItem::Describe(engine::Fields& f) {
  WeightedObject::Describe(f);
  f("robot_card", Cards);
}
void BalloonHardPackSlotItem::Describe(engine::Fields& f) {
  WeightedObject::Describe(f);
  f("hard_pack", HardPacks);
}
// A section that the document leaves out keeps a chance of 0 and an empty list.
void BalloonRewardSlotInfo::Describe(engine::Fields& f) {
  f("boosters", BoostersSlotItem);
  f("robot_cards", RobotCardsSlotItem);
  f("hard_packs", HardPackSlotItem);
}

void RateFreqInfo::Describe(engine::Fields& f) {
  f("start_level", StartLevel);
  f("level_step", LevelStep);
  f("time_step", TimeStep, {.Format = "cmplx"});
}

void FarmDefsQuestGeneratorInfo::Describe(engine::Fields& f) {
  f("not_repeat_length", NotRepeatLength);
  f("n", N);
  f("m", M);
  f("r", R);
  f("quest_weight", QuestWeight);
  f("min_field_level_for_collect_quest", MinFieldLevelForCollectQuest);
  f("manager_time_default", ManagerTimeDefault, {.Format = "cmplx"});
}

// The reward stays null when it is absent, so check it before use. The header only declares
// RewardInfo; its full type comes from the include above.
void LevelProgressDependentReward::Describe(engine::Fields& f) {
  f("level_to_achieve", LevelToAchieve);
  f("reward", Reward);
}
void MigrationInfo::Describe(engine::Fields& f) {
  f("iap_multiplier", IapMultiplier);
  f("delayed_reward_level", DelayedRewardLevel);
  f("reward", Reward);
  f("delayed_reward", DelayedRewards, {.In = "delayed_rewards"});
}

void DefsConfig::Describe(engine::Fields& f) {
  f("feature", FeatureFlags, {.In = "features"});
  f("common", CommonInfo);
  f("notifications", NotificationInfo);
  f("barn_booster", SuperBarnBoosterInfo);
  f("income_booster", IncomeBooster);
  f("delivery_booster", DeliveryBooster);
  f("price_booster", PriceBooster);
  f("level_skip_booster", LevelSkipBooster);
  f("quest_skip_booster", QuestSkipBooster);
  f("time_skip_booster", TimeSkipBooster);
  f("instant_conveyor_booster", InstantConveyorBooster);
  f("instant_truck_booster", InstantTruckBooster);
  f("slot", BalloonSlotInfos, {.In = "balloon_reward"});
  f("rate_info", RateFreqInfo);
  f("farm_quest_generator_params", FarmQuestGeneratorInfo);
  f("tutorial", Tutorials, {.In = "tutorials"});
  f("migration", MigrationInfo);
}

// Returns the first fault found and stops there. An empty document passes: its defaults are 30
// seconds between saves, 1000 ms on a conveyor, a storage factor of 1 and multipliers of 1.
// Whoever changes a default must keep it within these checks.
std::string DefsConfig::Validate() const {
  if (CommonInfo.SavePeriod <= VQ::TimeDelta::Zero) return "the time between saves is 0";
  if (CommonInfo.ConveyorsMovingTime <= VQ::TimeDelta::Zero) return "goods take no time on a conveyor";
  // The factor is a float, so 0.5 passes; only 0 and below are refused.
  if (CommonInfo.FieldStorageMaxCoef <= 0) return "fields can't store anything";
  // The multipliers are whole numbers, so 1 is the smallest that passes, and negative ones are
  // refused with the same text. The sale percent and the skipped time are not checked; 0 is their
  // default.
  if (SuperBarnBoosterInfo.BoosterMult <= 0 || IncomeBooster.Multiplier <= 0 || DeliveryBooster.Multiplier <= 0)
    return "a booster multiplies by 0";
  return {};
}

}  // namespace Verdalis
