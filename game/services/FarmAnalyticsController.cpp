/*
 * Turns what happens on the farm into events and user properties. A nested listener hears the
 * game's events, adds to the counts of the level and refreshes the properties, while the Send
 * methods are called from outside for the rest. The counts lie in a state that the owner lends,
 * and they gather until SendLevelEndEvent reports them; the change of level then clears them.
 * Numbers are read afresh from the info provider at each report, so a call describes the level
 * that is current at that moment.
 */
#include "game/services/FarmAnalyticsController.h"

#include "game/ads/AdvertisementController.h"
#include "game/events/FarmEvents.h"
#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/events/RobotEvents.h"
#include "game/events/ShopEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/events/WindowEvents.h"
#include "game/services/AnalyticsState.h"
#include "game/services/UserProperties.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/InAppTimeController.h"
#include "game/state/ShopController.h"

namespace Verdalis {
namespace {

using namespace Events::Analytics;
using UserProperties::Set;

// Chosen before a level, they last to its end; the other boosters are used up at once.
constexpr std::array PermanentBoosters = {BoosterType::Income, BoosterType::Price, BoosterType::Delivery};

// Some events are reported of a player's first level only.
bool IsFirstLevel(const LevelId& level) { return level.GlobalIndex() <= 0; }

}  // namespace

// The subscriptions are tied to this object's life, which is why Deinit merely destroys it. The
// Send methods do not need it and keep working afterwards.
struct FarmAnalyticsController::Listener final : engine::Living {
  FarmAnalyticsController& Farm;

  explicit Listener(FarmAnalyticsController& farm) : Farm(farm) {
    VQ::Hear<Events::CurLevelChanged>(this, &Listener::OnLevelChanged);
    VQ::Hear<Events::SaleStarted>(this, &Listener::OnSaleStarted);
    VQ::Hear<Events::RobotPlacedOnField>(this, &Listener::OnRobotPlacedOnField);
    VQ::Hear<Events::SparrowTapped>(this, &Listener::OnSparrowTapped);
    VQ::Hear<Events::BoosterActivated>(this, &Listener::OnBoosterActivated);
    VQ::Hear<Events::BoosterAdded>(this, &Listener::OnBoosterAdded);
    VQ::Hear<Events::RobotPlacedOnArea>(this, &Listener::OnRobotPlacedOnArea);
    VQ::Hear<Events::RobotDecompiled>(this, &Listener::OnRobotDecompiled);
    VQ::Hear<Events::RobotLevelUpgraded>(this, &Listener::OnRobotLevelUp);
    VQ::Hear<Events::Meta::MetaObjectPlaced>(this, &Listener::OnMetaMerge);
    VQ::Hear<Events::Meta::ZoneUnlocked>(this, &Listener::OnZoneUnlocked);
    VQ::Hear<Events::RobotPurchased>(this, &Listener::OnRobotPurchased);
    VQ::Hear<Events::DeepLinkWindowClosed>(this, &Listener::OnDeepLinkWindowClosed);
    VQ::Hear<Events::WorkerStart>(this, &Listener::OnWorkerStart);
    VQ::Hear<Events::Tutorials::TutorialChangedStep>(this, &Listener::OnTutorialStepChanged);
    VQ::Hear<Events::FieldOpened>(this, &Listener::OnFieldOpened);
    VQ::Hear<Events::QuestStarted>(this, &Listener::OnQuestStarted);
  }

  const FarmInfoProvider& Info() const { return Farm._farmInfoProvider; }

  // This clears the counts that SendLevelEndEvent reads, so a level's end has to be reported
  // before the change of level is announced.
  void OnLevelChanged() {
    Farm.UpdateUserProperties();
    Farm._state.BeginLevel();
  }

  void OnSaleStarted() {
    // With no active sale there is no price to report, but the properties are refreshed all the
    // same.
    if (const SaleInfo* sale = Farm._gameState.Get<ShopController>().GetActiveSaleInfo())
      Reports().LogEvent(SaleStartedEvent(sale->PriceUsd));
    Farm.UpdateUserProperties();
  }

  void OnSparrowTapped() {
    ++Farm._state.SparrowTapsCount;
    Farm.UpdateUserProperties();
  }

  void OnBoosterActivated(const Events::BoosterActivated& event) {
    const BoosterType type = event.BoosterType;
    // Permanent boosters are left out of the count; SendLevelEndEvent asks for each of them
    // whether it is active instead.
    if (std::ranges::count(PermanentBoosters, type) == 0) ++Farm._state.UsedOnLevelBoosters[type];
    // Keeps the first use, since -1 stands for none yet. A time skip used after 3 ended quests
    // stores 3, and another after 5 leaves it at 3. BeginLevel sets it back to -1.
    const auto rememberFirst = [&](int& questIndex) {
      if (questIndex == -1) questIndex = Info().GetEndedQuestsNum();
    };
    if (type == BoosterType::TimeSkip) rememberFirst(Farm._state.FirstTimeSkipQuestIndex);
    if (type == BoosterType::QuestSkip) rememberFirst(Farm._state.FirstQuestSkipQuestIndex);
    // A quest skip is counted and remembered above but sends no event of its own here.
    if (type == BoosterType::TimeSkip || type == BoosterType::InstantConveyor || type == BoosterType::InstantTruck)
      Reports().LogEvent(BoosterUsedEvent(type));
    Farm.UpdateUserProperties();
  }
  void OnBoosterAdded() { Farm.UpdateUserProperties(); }

  void OnRobotPlacedOnField(const Events::RobotPlacedOnField& event) {
    Farm.UpdateUserProperties();
    // Placing a robot where none was replaced changes the properties but is no event.
    if (event.IsReplaced)
      ReportReplaced(Info().GetCurFieldRobotName(event.FieldIndex, true), RobotInstalledPlaceType::Field,
                     event.FieldIndex);
  }
  void OnRobotPlacedOnArea(const Events::RobotPlacedOnArea& event) {
    Farm.UpdateUserProperties();
    // An area has no field index, so -1 is passed, and ReportReplaced then sends an empty field
    // type.
    if (event.IsReplaced) ReportReplaced(Info().GetRobotNameForAreaType(event.PlaceType), event.PlaceType, -1);
  }
  // The farmer is no robot: his coming is not reported.
  void ReportReplaced(const std::string& robotName, RobotInstalledPlaceType place, int field) {
    // A name without a robot state ends the report here. The field's type is looked up just for
    // indexes from 0 up, so the -1 of an area never reaches the provider.
    if (const auto robot = Farm._gameState.Get<RobotsController>().GetRobotState(robotName))
      Reports().LogEvent(RobotReplacedEvent(place, field, field < 0 ? "" : Info().GetFieldType(field), *robot));
  }

  void OnRobotDecompiled(const Events::RobotDecompiled& event) {
    // The event may come without a robot; the counts by level are renewed either way.
    if (event.RobotState) Reports().LogEvent(RobotDisassembleEvent(*event.RobotState, event.Cash));
    Farm.UpdateUserRobots();
  }
  void OnRobotLevelUp(const Events::RobotLevelUpgraded& event) {
    if (const auto robot = Farm._gameState.Get<RobotsController>().GetRobotState(event.RobotName))
      Reports().LogEvent(RobotUpgradeEvent(*robot));
    Farm.UpdateUserRobots();
  }
  void OnRobotPurchased() { Farm.UpdateUserRobots(); }

  // Adds the amount that the event carries, so an object placed without a merge leaves the count
  // as it was.
  void OnMetaMerge(const Events::Meta::MetaObjectPlaced& event) { Farm._state.MetaMergedCount += event.Merged; }
  void OnZoneUnlocked() { ++Farm._state.MetaFieldsOpened; }

  void OnDeepLinkWindowClosed(const Events::DeepLinkWindowClosed& event) {
    Reports().LogEvent(DeepLinkWindowClosedEvent(event.ClosingType));
  }
  void OnTutorialStepChanged(const Events::Tutorials::TutorialChangedStep& event) {
    Reports().LogEvent(TutorialStepEvent(event.TutorialName, event.StepNum));
  }

  void OnWorkerStart(const Events::WorkerStart& event) {
    // This event carries no level, so the current one is asked for; the two handlers below use the
    // level in their event.
    if (IsFirstLevel(Info().LevelId()))
      Reports().LogEvent(FarmerStartEvent(event.FieldIndex, Info().GetFieldType(event.FieldIndex)));
  }
  void OnFieldOpened(const Events::FieldOpened& event) {
    if (IsFirstLevel(event.Level))
      Reports().LogEvent(FieldOpenedEvent(event.FieldIndex, Info().GetFieldType(event.FieldIndex)));
  }
  void OnQuestStarted(const Events::QuestStarted& event) {
    if (!IsFirstLevel(event.LevelId)) return;
    const auto config = Info().GetQuestInfo(event.QuestIndex);
    const auto quest = Info().GetQuestState(event.QuestIndex);
    // Both are needed to describe the quest, so if either is lacking nothing is sent.
    if (!config || !quest) return;
    const int ended = Info().GetEndedQuestsNum();
    const std::string fieldType = Info().GetFieldType(quest->FieldIndex);
    // The level is sent counting from 1, so index 0 goes out as 1. With 10 quests of which 3 have
    // ended, the event carries 3 ended and 7 left.
    Reports().LogEvent(FarmQuestStartEvent(event.QuestIndex, *config, *quest, Info().GetFieldIndex(fieldType),
                                           event.LevelId.GlobalIndex() + 1, ended, Info().GetQuestsNum() - ended,
                                           fieldType));
  }
};

FarmAnalyticsController::FarmAnalyticsController(GameState& gameState, FarmAnalyticsState& state)
    : _gameState(gameState), _state(state), _farmInfoProvider(gameState) {
  // The first refresh gives the properties their values before any event comes. It is guarded, so
  // the listener is made even if it fails.
  engine::Guarded([this] { UpdateUserProperties(); });
  _listener = std::make_unique<Listener>(*this);
}

// Defined here because destroying the unique_ptr needs the full Listener type, which the header
// just declares.
FarmAnalyticsController::~FarmAnalyticsController() = default;
void FarmAnalyticsController::Deinit() { _listener.reset(); }

void FarmAnalyticsController::SendQuestAnalytics(int tasksLeft, int tasksCompleted, const GlobalQuestIndex& questIndex,
                                                 bool boosterUsed) {
  const auto& time = _gameState.Get<InAppTimeController>();
  // Both numbers come from the caller rather than the provider, and the properties are set ahead
  // of the event that carries the same two.
  Set("gameplay_tasks_left", tasksLeft);
  Set("gameplay_tasks_completed", tasksCompleted);
  Reports().LogEvent(QuestCompleteEvent(_farmInfoProvider.LevelId(), tasksCompleted, tasksLeft, questIndex,
                                        time.GetTotalTime(TimerName::LevelQuestTime),
                                        time.GetInAppTime(TimerName::LevelQuestTime), boosterUsed));
}

void FarmAnalyticsController::SendFieldUpgradeEvent(const LevelId& levelId, int fieldIndex, int previousLevel,
                                                    int newLevel, const SoftCurrency& price) {
  if (IsFirstLevel(levelId))
    Reports().LogEvent(
        FieldUpgradedEvent(fieldIndex, _farmInfoProvider.GetFieldType(fieldIndex), previousLevel, newLevel, price));
}

void FarmAnalyticsController::SendSoftAddedEvent(const LevelId& levelId, const SoftCurrency& income) {
  if (IsFirstLevel(levelId)) Reports().LogEvent(LevelCoinsAddedEvent(income));
}

// Reports the hard currency gathered since the last call, then empties the record so that no
// amount is reported twice. An empty record sends nothing, so calling it again does no harm.
void FarmAnalyticsController::SendFreeHardEvent() {
  HardSubBalanceController& hard = _gameState.Get<BalanceController>().HardBalanceController;
  if (hard.HardCurrencyDistribution().IsEmpty()) return;
  Reports().LogEvent(HardCurrencyReceivedEvent(hard.HardCurrencyDistribution()));
  hard.ResetDistribution();
}

// Call this while the finished level is still the current one: its id, quests, times,
// advertisement counts and boosters are all read here. The reward is not used.
void FarmAnalyticsController::SendLevelEndEvent(const RewardInfo*) {
  const auto& time = _gameState.Get<InAppTimeController>();
  LevelEnd level{.CompletedLevel = _farmInfoProvider.LevelId(),
                 .TimeSpent = time.GetTotalTime(TimerName::LevelTime),
                 .TimeSpentInApp = time.GetInAppTime(TimerName::LevelTime),
                 .AdCounts = _gameState.Get<AdvertisementController>().GetLevelAdWatchCounts(),
                 .UsedInstantBoosts = _state.UsedOnLevelBoosters,
                 .TotalQuestsOnLevel = _farmInfoProvider.GetQuestsNum(),
                 .FirstTimeSkipQuestIndex = _state.FirstTimeSkipQuestIndex,
                 .MetaScreenVisited = _state.MetaScreenVisited,
                 .MetaBuildingsMerged = _state.MetaMergedCount,
                 .MetaNewFieldsCount = _state.MetaFieldsOpened};
  for (BoosterType type : PermanentBoosters)
    level.UsedPermanentBoosts.Set(type, _farmInfoProvider.BoostersInfoProvider.IsBoosterActive(type));
  Reports().LogEvent(LevelEndEvent(level));
  // Sends what hard currency is still unreported, so that it is not carried over into the next
  // level.
  SendFreeHardEvent();

  // The number of the level that follows, counting from 1: finishing index 0 gives 2, which is
  // what UpdateUserProperties will set for level_progress once index 1 is current. Both
  // attribution events carry this number too, the first as level_2_complete.
  const std::string next = engine::Print(level.CompletedLevel.GlobalIndex() + 2);
  Set("level_progress", next);
  Reports().LogAttribution("level_" + next + "_complete");
  Reports().LogAttribution("af_level_achieved", {{"af_level", next}});
}

void FarmAnalyticsController::ProcessGoToMapEvent() { ++_state.MetaScreenVisited; }

void FarmAnalyticsController::SendRobotFairCompetitionResultEvent(bool isPlayerWin, int robotWinsCountExcludeThis,
                                                                  int playerRobotPoints, int enemyRobotPoints,
                                                                  const RewardInfo& consolationReward) {
  Reports().LogEvent(RobotFairCompetitionResultEvent(isPlayerWin, robotWinsCountExcludeThis, playerRobotPoints,
                                                     enemyRobotPoints, consolationReward));
  // The result may have changed how many robots have each number of wins, so those counts are
  // taken again.
  UpdateUserRobotsWins();
}

// Sends the whole set again whatever has changed, so handlers need not know which property their
// event touches. Upgrade levels count from 0 in the provider and from 1 in the reports.
void FarmAnalyticsController::UpdateUserProperties() const {
  const FarmInfoProvider& info = _farmInfoProvider;
  const int openFields = info.GetOpenFieldsNum(), endedQuests = info.GetEndedQuestsNum();
  Set(UserProperties::LevelCoins, info.CurSoft());
  Set("gameplay_truck_level", info.GetCurTruckUpgradeLevel(false) + 1);
  Set("gameplay_conveyor_level", info.GetCurConveyorsUpgradeLevel(false) + 1);
  Set("gameplay_tasks_completed", endedQuests);
  Set("gameplay_tasks_left", info.GetQuestsNum() - endedQuests);
  Set("gameplay_fields_number", openFields);
  // The last open field has the index openFields - 1; with none open the index stays at 0 instead
  // of going to -1.
  Set("gameplay_lastfield_level", info.GetCurFieldUpgradeLevel(std::max(openFields - 1, 0), false) + 1);
  Set("hard_currency", info.CurHard());
  Set("level_progress", info.LevelId().GlobalIndex() + 1);
  UpdateUserRobots();
  UpdateUserRobotsWins();
  UserProperties::SetStoredBoosters(info.BoostersInfoProvider);
  // All twelve properties are set each time, so an old name does not linger. A field that is not
  // open and one without a worker both give "None". Index 8 gives gameplay_field_robot_09 and
  // index 9 gives gameplay_field_robot_10.
  for (int field = 0; field < 12; ++field) {
    const std::string worker = field < openFields ? info.GetCurFieldRobotName(field, true) : "";
    Set(engine::Format(field < 9 ? "gameplay_field_robot_0{0}" : "gameplay_field_robot_{0}", field + 1),
        worker.empty() ? "None" : worker);
  }
  Set("tap_on_sparrow", _state.SparrowTapsCount);
}

void FarmAnalyticsController::UpdateUserRobots() const {
  const auto robots = _gameState.Get<RobotsController>().AllStates();
  // A level that no robot has is sent as 0, which replaces an earlier count. Robots outside levels
  // 1 to 10 are in none of these.
  for (int level = 1; level <= 10; ++level)
    Set(engine::Format("robot_level_{0}_count", level), std::ranges::count(robots, level, &RobotState::Level));
}

void FarmAnalyticsController::UpdateUserRobotsWins() const {
  const auto& controller = _gameState.Get<RobotsController>();
  const auto robots = controller.AllStates();
  // The highest number of wins goes under its own name. If it is 3, the properties are
  // robot_1_win_count, robot_2_win_count and, for exactly 3 wins, robot_veterans_count. Robots
  // without a win are not counted, and a highest number of 0 sets nothing.
  for (int wins = 1, most = controller.MaxRobotWins(); wins <= most; ++wins)
    Set(wins < most ? engine::Format("robot_{0}_win_count", wins) : "robot_veterans_count",
        std::ranges::count(robots, wins, &RobotState::FairWins));
}

}  // namespace Verdalis
