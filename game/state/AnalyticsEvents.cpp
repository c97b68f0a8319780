#include "game/state/AnalyticsEvents.h"

#include "framework/analytics/AmplitudeSender.h"
#include "game/configs/FarmConfig.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/DeepLinkController.h"
#include "game/state/NotificationController.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis::Events::Analytics {
namespace {

using VQ::Json;
using VQ::Analytics::Amplitude::Exact;

const std::vector<engine::EnumInfo::Member>& AllBoosters() {
  static const auto boosters = [] {
    auto members = engine::EnumOf<BoosterType>().Members;
    std::erase_if(members, [](const auto& each) { return each.Value < 0; });
    return members;
  }();
  return boosters;
}

Json Seconds(VQ::TimeDelta time) { return Exact(time.Sec()); }
Json Amount(const SoftCurrency& amount) { return Print(amount); }
template <engine::NamedEnum E>
Json Value(E value) {
  return static_cast<int32_t>(value);
}

// "2026-12-23T12:00:00Z"
std::string Moment(engine::DateTime time) {
  std::string text = engine::Print(time);
  text[text.find(' ')] = 'T';
  return text + "Z";
}

void AddAbilities(Json& properties, const RobotState& robot) {
  for (const auto& ability : robot.AbilityStates) properties[ability->Name] = ability->Level + 1;
}

Json ValuesOf(const RobotState& robot) {
  return {{"robot_level", robot.Level}, {"robot_income", Exact(robot.Income)}, {"robot_speed", Exact(robot.Speed)}};
}

void AddReward(Json& properties, const RewardInfo& reward) {
  properties["cache"] = Amount(reward.MetaSoft);
  properties["hard"] = reward.Hard;
  for (const BoosterRewardInfo& each : reward.Boosters)
    properties[BoosterTypeGroups::GetAnalyticsBoosterName(each.Type)] = each.Amount;
}

Json Versions(std::string_view oldVersion, std::string_view newVersion) {
  return {{"previous_version", oldVersion}, {"current_version", newVersion}};
}

Json AdProperties(std::string_view placement, AdType adType, const Json* impressionData) {
  Json properties{{"ad_placement", placement}, {"ad_type", engine::Print(adType)}};
  EnrichImpressionData(properties, impressionData);
  return properties;
}

}  // namespace

// The program

AnalyticsEvent SessionStartEvent(engine::DateTime time, int sessionId) {
  return {"start_session", {{"session_time", Moment(time)}, {"session_id", sessionId}}};
}
AnalyticsEvent SessionEndEvent(engine::DateTime time, int sessionId) {
  return {"end_session", {{"session_time", Moment(time)}, {"session_id", sessionId}}};
}
AnalyticsEvent FirstRunEvent() { return {"first_interaction"}; }
AnalyticsEvent FirstActionEvent(VQ::TimeDelta time) { return {"first_action", {{"time", time.PrettyWithDays()}}}; }
AnalyticsEvent ReturnedD1Event() { return {"returned_on_d1"}; }
AnalyticsEvent OnAppPauseEvent() { return {"app_paused"}; }
AnalyticsEvent OnAppFocusEvent() { return {"app_focused"}; }
AnalyticsEvent LoadingStepEvent(std::string stepName) { return {std::move(stepName)}; }
AnalyticsEvent ApplicationUpdateEvent(std::string_view oldVersion, std::string_view newVersion) {
  return {"version_update", Versions(oldVersion, newVersion)};
}
AnalyticsEvent ConfigUpdateEvent(std::string_view oldVersion, std::string_view newVersion) {
  return {"config_update", Versions(oldVersion, newVersion)};
}
AnalyticsEvent PushNotificationClickEvent(NotificationType notificationType) {
  return {"push_notification_click", {{"push_type", engine::Print(notificationType)}}};
}
AnalyticsEvent RatingEvent(RatingType type) { return {"rating", {{"value", engine::Print(type)}}}; }
AnalyticsEvent SupportOpenedEvent() { return {"support_button"}; }

// Farm levels

AnalyticsEvent LevelStartEvent(const LevelId& startedLevel, bool usedExtraIncomeBooster, bool usedSaleBooster,
                               bool usedFastRobotsBooster) {
  return {"level_start",
          {{"level_number", startedLevel.GlobalIndex() + 1},
           {"fast_robots_booster_used", int{usedFastRobotsBooster}},
           {"extra_income_booster_used", int{usedExtraIncomeBooster}},
           {"cheaper_update_booster_used", int{usedSaleBooster}}}};
}

AnalyticsEvent LevelEndEvent(const LevelEnd& level) {
  int instantBoosts = 0, permanentBoosts = 0;
  for (const auto& [type, count] : level.UsedInstantBoosts) instantBoosts += count;
  for (const auto& [type, wasUsed] : level.UsedPermanentBoosts) permanentBoosts += wasUsed;
  Json properties{{"level_number", level.CompletedLevel.GlobalIndex() + 1},
                  {"time_spend", Seconds(level.TimeSpent)},
                  {"time_spend_in_game", Seconds(level.TimeSpentInApp)},
                  {"quest_number", level.TotalQuestsOnLevel},
                  {"time_skip_first_used", level.FirstTimeSkipQuestIndex},
                  {"on_level_boosters_used", instantBoosts},
                  {"boosters_used", instantBoosts + permanentBoosts},
                  {"meta_screen_visited", level.MetaScreenVisited},
                  {"meta_buildings_merged", level.MetaBuildingsMerged},
                  {"meta_new_fields_count", level.MetaNewFieldsCount}};
  const auto addUse = [&](BoosterType type, int count) {
    properties[BoosterTypeGroups::GetBoosterName(type) + "_used"] = count;
  };
  for (const auto& [type, wasUsed] : level.UsedPermanentBoosts) addUse(type, wasUsed);
  for (const auto& [type, count] : level.UsedInstantBoosts) addUse(type, count);
  for (const auto& [name, count] : level.AdCounts) properties[name] = count;
  return {"level_won", std::move(properties)};
}

AnalyticsEvent LevelCoinsAddedEvent(const SoftCurrency& income) {
  return {"level_coins_added", {{"coins_amount ", Amount(income)}}};
}
AnalyticsEvent FieldOpenedEvent(int fieldIndex, std::string_view fieldType) {
  return {"open_field", {{"field_index ", fieldIndex}, {"field_type ", fieldType}}};
}
AnalyticsEvent FieldUpgradedEvent(int fieldIndex, std::string_view fieldType, int previousLevel, int newLevel,
                                  const SoftCurrency& price) {
  return {"field_upgrade",
          {{"field_index ", fieldIndex},
           {"field_type ", fieldType},
           {"previous_level ", previousLevel},
           {"new_level ", newLevel},
           {"coins_cost ", Amount(price)}}};
}
AnalyticsEvent FarmerStartEvent(int fieldIndex, std::string_view fieldType) {
  return {"farmer_start", {{"field_index ", fieldIndex}, {"field_type ", fieldType}}};
}

AnalyticsEvent FarmQuestStartEvent(const GlobalQuestIndex& questIndex, const FarmQuestInfo& questInfo,
                                   const FarmQuestState& questState, int targetFieldIndex, int levelNumber,
                                   int taskCompleted, int taskLeft, std::string_view targetFieldType) {
  const QuestType type = questState.QuestType;
  const RobotInstalledPlaceType machine = FarmQuestKind::Of(type).Upgrades;
  const bool isAboutFields = machine == RobotInstalledPlaceType::Field || machine == RobotInstalledPlaceType::Unknown;
  return {"task_enabled",
          {{"level_number", levelNumber},
           {"is_static", questInfo.IsStatic},
           {"task_name", engine::Print(questInfo.QuestType)},
           {"task_type", Value(type)},
           {"task_target", QuestGroups::IsBalanceType(type) ? Amount(questState.BalanceTarget) : Json(questState.Target)},
           {"task_field_type", isAboutFields ? std::string(targetFieldType) : engine::Print(machine)},
           {"task_field_index", targetFieldIndex},
           {"task_id", questIndex.QuestIndex + 1},
           {"task_source", Value(questIndex.Group.QuestGroup)},
           {"task_source_index", questState.QuestIndex.FieldIndex()},
           {"tasks_completed", taskCompleted},
           {"tasks_left", taskLeft}}};
}

AnalyticsEvent QuestCompleteEvent(const LevelId& level, int completedTasks, int leftTasks,
                                  const GlobalQuestIndex& completedTaskId, VQ::TimeDelta totalQuestTime,
                                  VQ::TimeDelta inAppQuestTime, bool usedQuestSkipBoost) {
  return {"task_completed",
          {{"level_number", level.GlobalIndex() + 1},
           {"tasks_completed", completedTasks},
           {"tasks_left", leftTasks},
           {"task_source", engine::Print(completedTaskId.Group.QuestGroup)},
           {"task_field_index", completedTaskId.FieldIndex()},
           {"task_id", completedTaskId.QuestIndex + 1},
           {"time", Seconds(totalQuestTime)},
           {"time_in_game", Seconds(inAppQuestTime)},
           {"quest_skip_used", usedQuestSkipBoost}}};
}

AnalyticsEvent TutorialStepEvent(std::string_view tutorialId, int tutorialStep) {
  return {"tutorial_show", {{"tutorial_id ", tutorialId}, {"tutorial_step ", tutorialStep}}};
}

AnalyticsEvent BoosterUsedEvent(BoosterType boosterType) {
  Json properties = Json::object();
  for (BoosterType each : {BoosterType::TimeSkip, BoosterType::InstantConveyor, BoosterType::InstantTruck})
    properties[engine::Print(each)] = int{each == boosterType};
  return {"booster_used", std::move(properties)};
}

AnalyticsEvent TapBalloonEvent(const std::vector<RewardInfo>& possibleRewards, int selectedRewardIndex) {
  Json properties = Json::object(), type = "", count = 0;
  for (int i = 0; i < static_cast<int>(possibleRewards.size()); ++i) {
    const RewardInfo& reward = possibleRewards[static_cast<size_t>(i)];
    std::pair<std::string, int> variant{"Unknown", -1};
    if (!reward.Boosters.empty())
      variant = {"booster_" + engine::Print(reward.Boosters.front().Type), reward.Boosters.front().Amount};
    else if (reward.Hard > 0)
      variant = {"hard", reward.Hard};
    properties[engine::Format("variant_{0}_type", i + 1)] = variant.first;
    properties[engine::Format("variant_{0}_count", i + 1)] = variant.second;
    if (i == selectedRewardIndex) std::tie(type, count) = variant;
  }
  properties["selected_variant_number"] = selectedRewardIndex;
  properties["selected_variant_type"] = type;
  properties["selected_variant_count"] = count;
  return {"tap_balloon", std::move(properties)};
}

// Robots

AnalyticsEvent RobotReplacedEvent(RobotInstalledPlaceType placeType, int fieldIndex, std::string_view fieldName,
                                  const RobotState& robot) {
  Json properties = Json::object();
  if (placeType == RobotInstalledPlaceType::Field)
    properties = {{"field_number", fieldIndex + 1}, {"field_type", fieldName}};
  properties["place"] = Value(placeType);
  properties.update(ValuesOf(robot));
  AddAbilities(properties, robot);
  return {"changed_robot", std::move(properties)};
}

AnalyticsEvent RobotUpgradeEvent(const RobotState& robot) {
  Json properties = ValuesOf(robot);
  AddAbilities(properties, robot);
  return {"robot_upgrade", std::move(properties)};
}

AnalyticsEvent RobotDisassembleEvent(const RobotState& robot, int cash) {
  Json properties = ValuesOf(robot);
  properties["cash"] = cash;
  AddAbilities(properties, robot);
  return {"robot_disassemble", std::move(properties)};
}

AnalyticsEvent RobotNewTalentEvent(const BaseAbilityState& ability) {
  return {"new_talent", {{ability.Name, ability.Level + 1}}};
}

AnalyticsEvent RobotOfTheDayPurchaseEvent(const RobotState& robot, int hardCount) {
  Json properties{{"robot_level", robot.Level}, {"hard_count", hardCount}};
  properties.update(ValuesOf(robot));
  AddAbilities(properties, robot);
  return {"robot_of_the_day_purchase", std::move(properties)};
}

AnalyticsEvent RobotFairCompetitionResultEvent(bool isPlayerWin, int robotWinsCount, int playerRobotPoints,
                                               int enemyRobotPoints, const RewardInfo& consolationReward) {
  Json properties{{"result", isPlayerWin ? "Win" : "Lose"},
                  {"robot_wins_count", robotWinsCount},
                  {"player_robot_score", playerRobotPoints},
                  {"rival_robot_score", enemyRobotPoints}};
  AddReward(properties, consolationReward);
  return {"robot_competition_finished", std::move(properties)};
}

AnalyticsEvent ReturnToLevelFromRobotFairEvent() { return {"robot_fair_return_to_level", nullptr}; }
AnalyticsEvent RobotFairLeftEvent() { return {"robot_fair_left", nullptr}; }

AnalyticsEvent RobotChampionsRewardReceivedEvent(const RewardInfo& rewardInfo) {
  Json properties = Json::object();
  AddReward(properties, rewardInfo);
  return {"veteran_robots_reward_received", std::move(properties)};
}

// Money

AnalyticsEvent HardSpendEvent(int count, std::string_view reason, int quantity, BoosterType boughtBooster) {
  Json properties{{"count", count}, {"reason", reason}, {"quantity", quantity}};
  for (const auto& each : AllBoosters()) {
    const auto type = static_cast<BoosterType>(each.Value);
    properties[engine::Format("boost_{0}_added", BoosterTypeGroups::GetBoosterName(type))] =
        type == boughtBooster ? quantity : 0;
  }
  return {"spend_hard_currency", std::move(properties)};
}

AnalyticsEvent HardCurrencyReceivedEvent(const engine::OrderedMap<std::string, int>& hardDistribution) {
  Json properties = Json::object();
  for (const auto& [source, hard] : hardDistribution) properties[source] = hard;
  return {"hard_currency_received", std::move(properties)};
}

AnalyticsEvent HardCurrencyPurchaseEvent(int count, float price, std::string_view productId) {
  return {"hard_currency_purchase", {{"count", count}, {"price", Exact(price)}, {"product_id", productId}}};
}
AnalyticsEvent InAppPurchaseEvent(std::string_view productId, float price) {
  return {"inapp_purchase_received",
          {{"product_id", productId}, {"spent", Exact(price)}, {"source", "shop"}, {"reason", "real_purchase"}}};
}
AnalyticsEvent SaleStartedEvent(float price) { return {"sale_enabled", {{"price", Exact(price)}}}; }
AnalyticsEvent SaleIconClick() { return {"sale_window_click"}; }
AnalyticsEvent SaleTabClickEvent() { return {"sale_tab_click"}; }

// The world map

AnalyticsEvent OpenZoneEvent(const SoftCurrency& price) { return {"add_field", {{"cash_price", Amount(price)}}}; }
AnalyticsEvent SpendCashEvent(const SoftCurrency& cashCount, std::string_view reason) {
  return {"spend_cash", {{"cash_count", Amount(cashCount)}, {"reason", reason}}};
}
AnalyticsEvent MetaQuestCompletedEvent(const MetaQuestIndex& questIndex, int taskCompleted,
                                       VQ::TimeDelta timeFromLastCompletedQuest) {
  return {"meta_task_completed",
          {{"task_group ", questIndex.GroupIndex},
           {"task_id ", questIndex.QuestIndex},
           {"task_completed ", taskCompleted},
           {"time ", Seconds(timeFromLastCompletedQuest)}}};
}

AnalyticsEvent MigrationRewardCollectedEvent(const RewardInfo& rewardInfo) {
  const auto sum = [&](BoosterType type) {
    int amount = 0;
    for (const BoosterRewardInfo& each : rewardInfo.Boosters) amount += each.Type == type ? each.Amount : 0;
    return amount;
  };
  return {"updated_reward",
          {{"extra_income_booster_count", sum(BoosterType::Income)},
           {"cheaper_update_booster_count", sum(BoosterType::Price)},
           {"fast_robots_booster_count", sum(BoosterType::Delivery)},
           {"count", rewardInfo.Hard}}};
}

// Links

AnalyticsEvent DeepLinkActivatedEvent(DeepLinkType type, std::string_view id) {
  return {"deeplink_activated", {{"type", engine::Print(type)}, {"id", id}}};
}

AnalyticsEvent DeepLinkRewardReceivedEvent(const DeepLinkRewardResponse& response) {
  Json properties{{"id", response.Id}};
  if (response.Hard != 0) properties["hard"] = response.Hard;
  if (response.Boosters)
    for (const auto& [type, amount] : *response.Boosters)
      properties[BoosterTypeGroups::GetAnalyticsBoosterName(type)] = amount;
  return {"cross_promo_reward_received", std::move(properties)};
}

AnalyticsEvent DeepLinkQuestStartEvent(const DeepLinkStartQuestResponse& response) {
  return {"deeplink_quest_started", {{"id", response.Id}, {"target_level_index", response.QuestLevelTarget}}};
}
AnalyticsEvent DeepLinkWindowClosedEvent(CloseType closeType) {
  return {"cross_promo_window_closed", {{"result", engine::Print(closeType)}}};
}

// Ads

AnalyticsEvent AdRewardWatchedEvent(std::string_view placement, AdType adType, const Json* impressionData) {
  return {"ad_rewarded_video", AdProperties(placement, adType, impressionData)};
}
AnalyticsEvent AdInterstitialWatchedEvent(std::string_view placement, AdType adType, const Json* impressionData) {
  return {"ad_interstitial", AdProperties(placement, adType, impressionData)};
}
AnalyticsEvent AdWatchedFormatEvent(int adCount) { return {engine::Format("ad_watched_{0}", adCount)}; }

void EnrichImpressionData(Json& eventProperties, const Json* impressionData) {
  if (impressionData && impressionData->is_object()) eventProperties.update(*impressionData);
}

}  // namespace Verdalis::Events::Analytics
