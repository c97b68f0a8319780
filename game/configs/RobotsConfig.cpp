/*
 * Ties the document's names to the settings of robots, their abilities and the fair, and makes the
 * level lists start with an entry that the document doesn't hold. RobotsConfig::Describe is the
 * root of the nested Describe methods. The OnAfterParsing methods put the extra level in front,
 * which moves the document's levels up by one index. RobotsConfig::Validate counts on that entry
 * when it looks at the number of levels, so it has to run afterwards. AbilityType stands apart, as
 * it also has a saved form with its own names.
 */
#include "game/configs/RobotsConfig.h"

#include "framework/xml/XmlElementExtensions.h"
#include "game/records/RewardInfo.h"

namespace Verdalis {

void LevelUpgradeInfo::Describe(engine::Fields& f) {
  f("object_to_upgrade", ObjectToUpgrade);
  f("levels_count", LevelsCount);
}

void DecompileRobotInfo::Describe(engine::Fields& f) {
  f("percent_of_meta_from_robot", PercentMetaFromRobot);
  f("minimal_meta_from_decompile", MinimalMetaFromRobot);
}

void RobotPropertiesInfo::Describe(engine::Fields& f) {
  f("speed", RobotSpeedPropertyInfo);
  f("productivity", RobotProductivityPropertyInfo);
}

void AbilityChanceParametersInfo::Describe(engine::Fields& f) {
  f("length_coefficient", LengthCoefficient);
  f("formula_power", FormulaPower);
  f("max_ability_was_taken_counter", MaxAbilityWasTakenCounter);
}
void BonusChanceParametersInfo::Describe(engine::Fields& f) { f("length_coefficient", LengthCoefficient); }

void RobotLevelInfo::Describe(engine::Fields& f) {
  f("soft", Price);
  f("speed_mult", SpeedMult);
  f("base_income_mult", BaseIncomeMult);
  f("type_income_mult", TypeIncomeMult);
}
void RobotInfo::Describe(engine::Fields& f) {
  f("name", Name);
  f("rarity", Rarity);
  f("can_be_selected", CanBeSelected);
  f("level", Levels, {.In = "levels"});
}
// The inserted level has the default factors of 1, so index 0 is the unimproved robot and index 1
// the first level of the document. Three listed levels make four. A second call would add another
// entry and shift the indexes again.
void RobotInfo::OnAfterParsing() { Levels.insert(Levels.begin(), RobotLevelInfo()); }

void LevelInfo::Describe(engine::Fields& f) {
  f("meta", Meta);
  f("bonus_speed_mult", BonusSpeedMultiplier);
  f("bonus_income_mult", BonusIncomeMultiplier);
}

void RobotNameInfo::Describe(engine::Fields& f) {
  // The four lists share the element name "string", so only the name given as In keeps prefixes,
  // bodies, suffixes and banned names apart.
  f("string", Prefixes, {.In = "prefix"});
  f("string", Bodies, {.In = "body"});
  f("string", Suffixes, {.In = "suffix"});
  f("string", BannedNames, {.In = "banned_names"});
}

void AbilityType::Describe(engine::Fields& f) {
  f("name", Type);
  f("quest_generator_multiplier", Multiplier);
}
// Reads the saved form, whose names "type" and "multiplier" differ from those in Describe. They
// have to match the ones in Save, or stored abilities would come back with the fallbacks: an
// unknown place and a multiplier of 0.
void AbilityType::Load(VQ::XmlNode node) {
  Type = VQ::GetAttrValue(node, "type", RobotInstalledPlaceType::Unknown);
  Multiplier = VQ::GetAttrValue(node, "multiplier", 0.0F);
}
void AbilityType::Save(VQ::XmlElement element) const {
  VQ::AddAttrValue(element, "type", Type);
  VQ::AddAttrValue(element, "multiplier", Multiplier);
}

void AbilityRangesInfo::Describe(engine::Fields& f) {
  f("name", Name);
  f("int_param", IntParams, {.In = "int_params"});
  f("float_param", FloatParams, {.In = "float_params"});
  f("timedelta_param", TimeDeltaParams, {.In = "timedelta_params"});
  f("ability_type", AbilityTypes, {.In = "ability_types"});
}
void AbilitiesContainer::Describe(engine::Fields& f) { f("ability", Abilities); }

void RobotsFairWeightsInfo::Describe(engine::Fields& f) {
  f("level", Level);
  f("value", Value);
}
void RobotsFairBasePointsInfo::Describe(engine::Fields& f) {
  f("value", Value);
  f("point", Point);
}
void RobotsFairIncomesInfo::Describe(engine::Fields& f) {
  f("value", Value);
  f("maxValue", MaxValue);
  f("point", Point);
}
void RobotsFairIncomeInfo::Describe(engine::Fields& f) {
  f("minSoft", MinEnemyRobotIncome);
  f("maxSoft", MaxEnemyRobotIncome);
  f("income", Incomes);
}
void RobotsFairPointsInfo::Describe(engine::Fields& f) {
  // Both lists hold the same kind of record: Value is a robot level in the first and an ability
  // level in the second.
  f("level", Levels, {.In = "levels"});
  f("ability", Abilities, {.In = "abilities"});
  f("incomes", Income);
}
void ConsolationRewardFairInfo::Describe(engine::Fields& f) { f("reward", Reward); }
void RobotsFairInfo::Describe(engine::Fields& f) {
  f("time_before_bot_upgrade", TimeBeforeBotUpgrade, {.Format = "cmplx"});
  f("min_diff_points", MinDiffPoints);
  f("max_diff_points", MaxDiffPoints);
  f("max_robot_wins", MaxRobotWins);
  f("weight", WeightsInfo, {.In = "weights"});
  f("points", RobotsFairPointsInfo);
  f("consolation_reward", ConsolationReward);
}

void ChampionBarRewardInfo::Describe(engine::Fields& f) {
  f("first_reward", FirstReward);
  f("complete_bar_reward", CompleteBarReward);
}

void RobotsConfig::Describe(engine::Fields& f) {
  f("max_auto_upgrade_gameplay_level", MaxAutoUpgradeGameplayLevel);
  f("max_ability_star_level", MaxAbilityStarLevel);
  f("decompile_info", DecompileRobotInfo);
  f("properties", RobotPropertiesInfo);
  // "level" is used again below for the robot levels; the two differ only in the list that In
  // names.
  f("level", AbilityLevels, {.In = "ability_levels"});
  f("tuned_ability_chance_parameters", AbilityChanceParameters);
  f("bonus_chance_parameters", BonusChanceParameters);
  f("robot", Robots, {.In = "robots"});
  f("level", Levels, {.In = "levels"});
  f("name", RobotNames);
  f("abilities", AbilitiesContainer);
  f("robots_fair", RobotsFairInfo);
  f("bar_rewards", RobotChampionRewards);
}

// Puts the neutral level at index 0. Its price is set to 1 because the default of 0 would be
// refused by Validate, which checks this entry along with the others.
void RobotsConfig::OnAfterParsing() { Levels.insert(Levels.begin(), LevelInfo{.Meta = 1}); }

std::string RobotsConfig::Validate() const {
  // One entry is the neutral level alone, so at least two are needed for a robot to have a real
  // level.
  if (Levels.size() < 2) return "robots have no level";
  for (const LevelInfo& level : Levels)
    if (level.Meta <= 0 || level.BonusSpeedMultiplier <= 0 || level.BonusIncomeMultiplier <= 0)
      return "a robot level has a price or a factor of 0";
  // Income is productivity by speed, so a lower bound of 0 would allow a robot that earns nothing.
  if (RobotPropertiesInfo.RobotSpeedPropertyInfo.MinBonus <= 0) return "robots can have no speed";
  // A prefix and a body are required, while the lists of suffixes and banned names may be empty.
  if (RobotNames.Prefixes.empty() || RobotNames.Bodies.empty()) return "robots have no names";
  if (RobotsFairInfo.MaxRobotWins <= 0) return "robots are champions without a win";
  // Both values below default to 0, which is accepted as long as no ability is defined.
  if (!AbilitiesContainer.Abilities.empty()) {
    if (MaxAbilityStarLevel <= 0) return "abilities have no level";
    if (AbilityChanceParameters.LengthCoefficient <= 0) return "the chances of abilities can't be reckoned";
  }
  return {};
}

}  // namespace Verdalis
