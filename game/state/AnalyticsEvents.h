// Everything that the game reports to its analytics, each event with a function that makes it:
//
//   Reports().LogEvent(Events::Analytics::SaleTabClickEvent());
//
// Names and keys are those that the reports have always had, some with a blank at their end: whoever evaluates them
// relies on that. Amounts of money are sent as texts, since they may have any number of digits.
#pragma once

#include "framework/analytics/AnalyticsEvent.h"
#include "framework/core/TimeDelta.h"
#include "game/records/GameplayRecords.h"
#include "game/records/RewardInfo.h"

namespace Verdalis {

// An enum declared with its underlying type is already complete, so the functions below can take
// it by value without the header that lists its members. The full definition must name int32_t
// too, or it won't compile beside this one.
enum class DeepLinkType : int32_t;
enum class NotificationType : int32_t;
// This struct and the next two are incomplete here, which is enough for parameters taken by
// reference. Code that reads their fields needs the headers that define them.
struct DeepLinkRewardResponse;
struct DeepLinkStartQuestResponse;
struct FarmQuestInfo;

ENUM(RatingType, False, True)

namespace Events::Analytics {

using VQ::Analytics::AnalyticsEvent;
using Abilities = std::vector<std::shared_ptr<BaseAbilityState>>;

// The program
AnalyticsEvent SessionStartEvent(engine::DateTime time, int sessionId);
AnalyticsEvent SessionEndEvent(engine::DateTime time, int sessionId);
AnalyticsEvent FirstRunEvent();
AnalyticsEvent FirstActionEvent(VQ::TimeDelta time);
AnalyticsEvent ReturnedD1Event();
AnalyticsEvent OnAppPauseEvent();
AnalyticsEvent OnAppFocusEvent();
AnalyticsEvent LoadingStepEvent(std::string stepName);
// Old comes before new, here and in ConfigUpdateEvent. Both are string views, so the compiler
// takes swapped arguments without a word.
AnalyticsEvent ApplicationUpdateEvent(std::string_view oldVersion, std::string_view newVersion);
AnalyticsEvent ConfigUpdateEvent(std::string_view oldVersion, std::string_view newVersion);
AnalyticsEvent PushNotificationClickEvent(NotificationType notificationType);
AnalyticsEvent RatingEvent(RatingType type);
AnalyticsEvent SupportOpenedEvent();

// Farm levels
AnalyticsEvent LevelStartEvent(const LevelId& startedLevel, bool usedExtraIncomeBooster, bool usedSaleBooster,
                               bool usedFastRobotsBooster);
// An aggregate, so a caller may set just the fields that it has something for, and the counts,
// maps and indexes keep the values given below. CompletedLevel and the two times have no such
// value here, so set them explicitly.
struct LevelEnd {
  LevelId CompletedLevel;
  VQ::TimeDelta TimeSpent, TimeSpentInApp;
  engine::OrderedMap<std::string, int> AdCounts = {};
  // Permanent boosts carry a flag, whereas the instant ones in the next field carry a number,
  // since one of those can be used several times within a level.
  engine::OrderedMap<BoosterType, bool> UsedPermanentBoosts = {};
  engine::OrderedMap<BoosterType, int> UsedInstantBoosts = {};
  int TotalQuestsOnLevel = 0;
  // Quests may be counted from 0, so -1 keeps "none was skipped" apart from a skip at quest 0.
  int FirstTimeSkipQuestIndex = -1;
  int MetaScreenVisited = 0, MetaBuildingsMerged = 0, MetaNewFieldsCount = 0;
};
AnalyticsEvent LevelEndEvent(const LevelEnd& level);
AnalyticsEvent LevelCoinsAddedEvent(const SoftCurrency& income);
AnalyticsEvent FieldOpenedEvent(int fieldIndex, std::string_view fieldType);
// The level before the upgrade comes first, then the one after it. With fieldIndex that makes
// three ints in one call, so a mistaken order compiles and shows up nowhere but in the reports.
AnalyticsEvent FieldUpgradedEvent(int fieldIndex, std::string_view fieldType, int previousLevel, int newLevel,
                                  const SoftCurrency& price);
AnalyticsEvent FarmerStartEvent(int fieldIndex, std::string_view fieldType);
// Four ints follow each other here: field index, level number, tasks done, tasks left. Nothing but
// their order tells them apart, so check each call when the signature changes.
AnalyticsEvent FarmQuestStartEvent(const GlobalQuestIndex& questIndex, const FarmQuestInfo& questInfo,
                                   const FarmQuestState& questState, int targetFieldIndex, int levelNumber,
                                   int taskCompleted, int taskLeft, std::string_view targetFieldType);
// The total time goes before the time spent in the app, the same order as TimeSpent and
// TimeSpentInApp in LevelEnd.
AnalyticsEvent QuestCompleteEvent(const LevelId& level, int completedTasks, int leftTasks,
                                  const GlobalQuestIndex& completedTaskId, VQ::TimeDelta totalQuestTime,
                                  VQ::TimeDelta inAppQuestTime, bool usedQuestSkipBoost);
AnalyticsEvent TutorialStepEvent(std::string_view tutorialId, int tutorialStep);
AnalyticsEvent BoosterUsedEvent(BoosterType boosterType);
// The index refers to a place in the vector passed along with it, so hand over the rewards in the
// order in which they were numbered.
AnalyticsEvent TapBalloonEvent(const std::vector<RewardInfo>& possibleRewards, int selectedRewardIndex);

// Robots
AnalyticsEvent RobotReplacedEvent(RobotInstalledPlaceType placeType, int fieldIndex, std::string_view fieldName,
                                  const RobotState& robot);
AnalyticsEvent RobotUpgradeEvent(const RobotState& robot);
AnalyticsEvent RobotDisassembleEvent(const RobotState& robot, int cash);
AnalyticsEvent RobotNewTalentEvent(const BaseAbilityState& ability);
AnalyticsEvent RobotOfTheDayPurchaseEvent(const RobotState& robot, int hardCount);
// The player's points come before the enemy's, and both follow the number of wins as plain ints.
AnalyticsEvent RobotFairCompetitionResultEvent(bool isPlayerWin, int robotWinsCount, int playerRobotPoints,
                                               int enemyRobotPoints, const RewardInfo& consolationReward);
AnalyticsEvent ReturnToLevelFromRobotFairEvent();
AnalyticsEvent RobotFairLeftEvent();
AnalyticsEvent RobotChampionsRewardReceivedEvent(const RewardInfo& rewardInfo);

// Money
AnalyticsEvent HardSpendEvent(int count, std::string_view reason, int quantity,
                              BoosterType boughtBooster = BoosterType::Unknown);
// Takes the kind of map that HardCurrencyDistribution() returns, amounts by source. It is passed
// by reference and ResetDistribution() empties that same map, so make the event first and reset
// afterwards; the other way round there would be nothing left to report.
AnalyticsEvent HardCurrencyReceivedEvent(const engine::OrderedMap<std::string, int>& hardDistribution);
// The price is the second argument here but the last one in InAppPurchaseEvent. Count and price
// convert into each other, so a swap would cut the fraction off the price.
AnalyticsEvent HardCurrencyPurchaseEvent(int count, float price, std::string_view productId);
AnalyticsEvent InAppPurchaseEvent(std::string_view productId, float price);
AnalyticsEvent SaleStartedEvent(float price);
AnalyticsEvent SaleIconClick();
AnalyticsEvent SaleTabClickEvent();

// The world map
AnalyticsEvent OpenZoneEvent(const SoftCurrency& price);
// Amount and reason are the same pair that MetaSoftSpent carries after a successful
// TrySubMetaSoft.
AnalyticsEvent SpendCashEvent(const SoftCurrency& cashCount, std::string_view reason);
AnalyticsEvent MetaQuestCompletedEvent(const MetaQuestIndex& questIndex, int taskCompleted,
                                       VQ::TimeDelta timeFromLastCompletedQuest);
AnalyticsEvent MigrationRewardCollectedEvent(const RewardInfo& rewardInfo);

// Links
AnalyticsEvent DeepLinkActivatedEvent(DeepLinkType type, std::string_view id);
AnalyticsEvent DeepLinkRewardReceivedEvent(const DeepLinkRewardResponse& response);
AnalyticsEvent DeepLinkQuestStartEvent(const DeepLinkStartQuestResponse& response);
AnalyticsEvent DeepLinkWindowClosedEvent(CloseType closeType);

// Ads. Impression data is an object with what the ad's network tells of it, or null.
AnalyticsEvent AdRewardWatchedEvent(std::string_view placement, AdType adType, const VQ::Json* impressionData);
AnalyticsEvent AdInterstitialWatchedEvent(std::string_view placement, AdType adType, const VQ::Json* impressionData);
AnalyticsEvent AdWatchedFormatEvent(int adCount);
// Works in place: eventProperties is the caller's own object and is open to change, while
// impressionData is read-only and may be null, as in both events above.
void EnrichImpressionData(VQ::Json& eventProperties, const VQ::Json* impressionData);

}  // namespace Events::Analytics
}  // namespace Verdalis
