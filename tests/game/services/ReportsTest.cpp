#include <gmock/gmock.h>

#include "framework/core/ProjectContext.h"
#include "game/ads/AdSystemInitializer.h"
#include "game/ads/AdvertisementController.h"
#include "game/configs/AbTestConfig.h"
#include "game/configs/AnalyticsConfig.h"
#include "game/configs/SalesConfig.h"
#include "game/events/FarmEvents.h"
#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/events/RobotEvents.h"
#include "game/events/ShopEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/events/WindowEvents.h"
#include "game/farm/FarmManager.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/records/AbilityStates.h"
#include "game/services/AnalyticsController.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BoostersController.h"
#include "game/state/DeepLinkController.h"
#include "game/state/ShopController.h"
#include "tests/game/ads/FakeAdSystem.h"
#include "tests/game/farm/FarmTest.h"
#include "tests/game/services/WrittenReports.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace Verdalis {
namespace {

using namespace Events::Analytics;

// Outlives the game that asks it.
struct WithAdSystem {
  std::vector<std::string> AdCalls;
  FakeAdSystem Ads{AdCalls};
};

struct ReportsTest : WithAdSystem, FarmTest, WrittenReports {
  ReportsTest() {
    engine::Clock::Stop(engine::DateTime::Of(2026, 5, 1, 12));
    VQ::ProjectContextResolver::Register([] { return VQ::ProjectContext{.Version = {0, 22, 0, 4}}; });
    RobotRules.RobotsFairInfo.MaxRobotWins = 3;
    LevelInfo().Fields[1].Quests = {Quest(QuestType::CollectSoft, 100), Quest(QuestType::UpgradeTruck, 9)};
    Controllers = {
        {"advertisement",
         [this](GameState& game) {
           return std::make_unique<AdvertisementController>(game, game.Get<DefsController>(), Ads,
                                                            CreateAdProvider(game, Ads));
         }},
        {"analytics", [this](GameState& game) { return std::make_unique<AnalyticsController>(game, Configs); }}};
    Scene.reset();
    GameState::Instance().ResetProfile();
    Start();
  }
  ~ReportsTest() override {
    Scene.reset();
    engine::Clock::Run();
  }

  void Restart() {
    Scene.reset();
    Start();
  }
  void EnterLevel() {
    Scene = std::make_unique<FarmManager>(
        *Info, GameState::Instance(),
        FarmServices{*this, Player<AnalyticsController>().FarmAnalyticsController(), *this, *this});
  }
  void Pause(bool isPaused) { VQ::EngineContext::Instance().OnPause.Fire(isPaused); }
};

TEST_F(ReportsTest, SessionsAreCountedAndEndWithTheNextOne) {
  EXPECT_THAT(Take(), ElementsAre(R"(start_session {"session_time":"2026-05-01T12:00:00Z","session_id":0})"));
  engine::Clock::Advance(600);
  Pause(true);
  EXPECT_THAT(Take(), IsEmpty());
  GameState::Instance().SaveNow();
  engine::Clock::Advance(3600);
  Restart();
  EXPECT_THAT(Take(), ElementsAre(R"(end_session {"session_time":"2026-05-01T12:10:00Z","session_id":0})",
                                  R"(start_session {"session_time":"2026-05-01T13:10:00Z","session_id":1})"));
  engine::Clock::Advance(60);
  GameState::Instance().SaveNow();
  GameState::Instance().Reload();
  EXPECT_THAT(Take(), ElementsAre(R"(end_session {"session_time":"2026-05-01T13:10:00Z","session_id":1})",
                                  R"(start_session {"session_time":"2026-05-01T13:11:00Z","session_id":2})"))
      << "the moment it began is all that is known of a game that was killed";
}

TEST_F(ReportsTest, ThePlayersCountryIsGuessedOnceByHisLanguage) {
  EXPECT_EQ(Properties["country_tier"], "3");
  auto& tiers = Configs.Edit<AnalyticsConfig>().CountryTiers;
  tiers = {{1, "gb,us"}, {2, "ben,de"}};
  GameState::Instance().SaveNow();
  Restart();
  EXPECT_EQ(Properties["country_tier"], "3") << "once known it stays";
  GameState::Instance().ResetProfile();
  Restart();
  EXPECT_EQ(Properties["country_tier"], "2");
  EXPECT_FALSE(Player<AnalyticsController>().IsFirstTier());
  EXPECT_FALSE(Player<AnalyticsController>().IsUserPayer());
}

std::shared_ptr<BaseAbilityState> SomeAbility(std::string name, int level) {
  auto ability = std::make_shared<BaseAbilityState>();
  ability->Name = std::move(name);
  ability->Level = level;
  return ability;
}

TEST_F(ReportsTest, WhatHappensIsReportedAsItAlwaysWas) {
  Configs.Edit<SalesConfig>().Sales.emplace_back().PurchaseTag = "spring";
  Player<DefsController>().TryRefreshConfig();
  Take();
  const auto use = [](BoosterType type) {
    Player<BoostersController>().TryAddBooster(type, 1);
    Player<BoostersController>().TryActivateBooster(type, type != BoosterType::Income);
  };
  const auto fire = [](const auto& event) { VQ::EventManager::Fire(event); };
  struct Case {
    std::function<void()> Do;
    std::vector<std::string> Reported;
  };
  const std::vector<Case> cases = {
      {[&] { EnterLevel(); },
       {R"(level_start {"level_number":1,"fast_robots_booster_used":0,"extra_income_booster_used":0,)"
        R"("cheaper_update_booster_used":0})"}},
      {[&] { Scene->TryOpenFieldSoft(0); },
       {R"(first_action {"time":"0:00:00:00"})", R"(open_field {"field_index ":0,"field_type ":"wheat"})",
        R"(task_enabled {"level_number":1,"is_static":true,"task_name":"CollectSoft","task_type":0,)"
        R"("task_target":"100","task_field_type":"wheat","task_field_index":0,"task_id":1,"task_source":1,)"
        R"("task_source_index":1,"tasks_completed":0,"tasks_left":2})"}},
      {[&] { Scene->AddMoney(250); }, {R"(level_coins_added {"coins_amount ":"250"})"}},
      {[&] { Scene->TryUpgradeFieldSoft(0, 1, 100); },
       {R"(field_upgrade {"field_index ":0,"field_type ":"wheat","previous_level ":0,"new_level ":1,)"
        R"("coins_cost ":"100"})"}},
      {[&] {
         engine::Clock::Advance(90);
         GameState::Instance().Update();
         Scene->FarmQuestsManager().TryEndQuest({Field(1), 0}, true, nullptr);
       },
       {R"(task_enabled {"level_number":1,"is_static":true,"task_name":"UpgradeTruck","task_type":10,)"
        R"("task_target":9,"task_field_type":"Truck","task_field_index":0,"task_id":2,"task_source":1,)"
        R"("task_source_index":1,"tasks_completed":1,"tasks_left":1})",
        R"(task_completed {"level_number":1,"tasks_completed":1,"tasks_left":1,"task_source":"Field",)"
        R"("task_field_index":1,"task_id":1,"time":90,"time_in_game":90,"quest_skip_used":false})"}},
      {[&] {
         AddRobot("Timu", 2);
         Player<RobotsController>().GetRobotState("Timu")->AddAbilityState(SomeAbility("speed_boost", 2));
         Scene->RobotsManager().TryAutomateField("Timu", 0);
       },
       {R"(changed_robot {"field_number":1,"field_type":"wheat","place":3,"robot_level":2,"robot_income":1,)"
        R"("robot_speed":1,"speed_boost":3})"}},
      {[&] {
         fire(Events::RobotLevelUpgraded{"Timu", 1});
       },
       {R"(robot_upgrade {"robot_level":2,"robot_income":1,"robot_speed":1,"speed_boost":3})"}},
      {[&] {
         fire(Events::RobotDecompiled{Player<RobotsController>().GetRobotState("Timu"), 7});
       },
       {R"(robot_disassemble {"robot_level":2,"robot_income":1,"robot_speed":1,"cash":7,"speed_boost":3})"}},
      {[&] { fire(Events::WorkerStart{0}); }, {R"(farmer_start {"field_index ":0,"field_type ":"wheat"})"}},
      {[&] {
         fire(Events::Tutorials::TutorialChangedStep{"basics", 2});
       },
       {R"(tutorial_show {"tutorial_id ":"basics","tutorial_step ":2})"}},
      {[&] { use(BoosterType::TimeSkip); }, {R"(booster_used {"TimeSkip":1,"InstantConveyor":0,"InstantTruck":0})"}},
      {[&] { use(BoosterType::Income); }, {}},
      {[&] { Player<ShopController>().StartSale("spring", GameState::Instance().Now()), fire(Events::SaleStarted{}); },
       {R"(sale_enabled {"price":0})"}},
      {[&] { fire(Events::DeepLinkWindowClosed{CloseType::Download}); },
       {R"(cross_promo_window_closed {"result":"Download"})"}},
      {[&] { MetaSoft().AddMetaSoft(9), MetaSoft().TrySubMetaSoft(4, "merge"); },
       {R"(spend_cash {"cash_count":"4","reason":"merge"})"}},
      {[&] {
         fire(Events::Meta::ZoneUnlocked{{1, 1}});
       },
       {R"(add_field {"cash_price":"0"})"}},
      {[&] {
         auto reward = std::make_shared<RewardInfo>();
         reward->Hard = 5;
         reward->Boosters = {{BoosterType::Income, 3}, {BoosterType::Income, 2}};
         fire(Events::Meta::MigrationRewardCollected{reward});
       },
       {R"(updated_reward {"extra_income_booster_count":5,"cheaper_update_booster_count":0,)"
        R"("fast_robots_booster_count":0,"count":5})"}},
      {[&] {
         fire(Events::MetaQuestEnded{{1, 0}});
       },
       {R"(meta_task_completed {"task_group ":1,"task_id ":0,"task_completed ":0,"time ":90})"}},
      {[&] { Pause(true); }, {R"(hard_currency_received {"free":1})"}},
      {[&] { Pause(false), Pause(true); }, {}},
      {[&] { Player<AnalyticsController>().FarmAnalyticsController().SendLevelEndEvent(nullptr); },
       {R"(level_won {"level_number":1,"time_spend":90,"time_spend_in_game":90,"quest_number":2,)"
        R"("time_skip_first_used":1,"on_level_boosters_used":1,"boosters_used":2,"meta_screen_visited":0,)"
        R"("meta_buildings_merged":0,"meta_new_fields_count":1,"extra_income_booster_used":1,)"
        R"("cheaper_update_booster_used":0,"fast_robots_booster_used":0,"time_skip_booster_used":1,)"
        R"("ad_watched_level_complete":0,"ad_watched_meta_level_complete":0,"ad_watched_quest":0,)"
        R"("ad_watched_meta_quest":0,"ad_watched_drone":0,"ad_watched_income_for_return":0,)"
        R"("ad_watched_extra_income":0,"ad_watched_balloon":0,"ad_watched_new_robot":0,"ad_watched_merge":0,)"
        R"("ad_watched_increase_reward_card_packs":0,"ad_watched_skip_time_robot_card_pack":0,)"
        R"("ad_watched_migration":0,"ad_watched_free_chest":0,"ad_watched_balloon_reward_robot_pack":0,)"
        R"("ad_watched_fair_win":0,"ad_watched":0})",
        "attribution: level_2_complete", R"(attribution: af_level_achieved {"af_level":"2"})"}},
      // On later levels the single steps are no longer of interest.
      {[&] {
         fire(Events::FieldOpened{{0, 1}, 0});
         Player<AnalyticsController>().FarmAnalyticsController().SendSoftAddedEvent({0, 1}, 9);
       },
       {}},
  };
  for (const Case& each : cases) {
    each.Do();
    EXPECT_EQ(Take(), each.Reported);
  }
  EXPECT_EQ(Properties["gameplay_level_\u0441oins"], "150");
  EXPECT_EQ(Properties["gameplay_field_robot_01"], "Timu");
  EXPECT_EQ(Properties["gameplay_field_robot_12"], "None");
  EXPECT_EQ(Properties["robot_level_2_count"], "1");
  EXPECT_EQ(Properties["level_progress"], "2");
  EXPECT_EQ(Properties["cash"], "5");
  EXPECT_EQ(Properties["start_client_version"], "0.22.0");
}

TEST_F(ReportsTest, EventsOfWindowsHaveTheirNamesAndValues) {
  RewardInfo gems, boosters;
  gems.Hard = 3;
  boosters.Boosters = {{BoosterType::TimeSkip, 2}};
  boosters.MetaSoft = 8;
  RobotState robot("Timu");
  robot.Level = 4;
  robot.Speed = 1.1F;
  DeepLinkRewardResponse link;
  link.Id = "a";
  link.Boosters = {{BoosterType::Income, 2}};
  const VQ::Json impression{{"revenue", 0.5}};
  const std::vector<std::pair<AnalyticsEvent, std::string>> events = {
      {TapBalloonEvent({boosters, gems, {}}, 1),
       R"(tap_balloon {"variant_1_type":"booster_TimeSkip","variant_1_count":2,"variant_2_type":"hard",)"
       R"("variant_2_count":3,"variant_3_type":"Unknown","variant_3_count":-1,"selected_variant_number":1,)"
       R"("selected_variant_type":"hard","selected_variant_count":3})"},
      {RobotNewTalentEvent(*SomeAbility("speed_boost", 0)), R"(new_talent {"speed_boost":1})"},
      {RobotOfTheDayPurchaseEvent(robot, 90),
       R"(robot_of_the_day_purchase {"robot_level":4,"hard_count":90,"robot_income":0,"robot_speed":1.1})"},
      {RobotFairCompetitionResultEvent(false, 2, 30, 40, boosters),
       R"(robot_competition_finished {"result":"Lose","robot_wins_count":2,"player_robot_score":30,)"
       R"("rival_robot_score":40,"cache":"8","hard":0,"boost_time_skip":2})"},
      {ReturnToLevelFromRobotFairEvent(), "robot_fair_return_to_level null"},
      {RobotFairLeftEvent(), "robot_fair_left null"},
      {RobotChampionsRewardReceivedEvent(gems), R"(veteran_robots_reward_received {"cache":"0","hard":3})"},
      {HardSpendEvent(20, "booster_purchase", 2, BoosterType::QuestSkip),
       R"(spend_hard_currency {"count":20,"reason":"booster_purchase","quantity":2,)"
       R"("boost_extra_income_booster_added":0,"boost_fast_robots_booster_added":0,)"
       R"("boost_cheaper_update_booster_added":0,"boost_level_skip_booster_added":0,)"
       R"("boost_time_skip_booster_added":0,"boost_quest_skip_booster_added":2,)"
       R"("boost_instant_conveyor_booster_added":0,"boost_instant_truck_booster_added":0})"},
      {HardCurrencyPurchaseEvent(80, 0.99F, "gems"),
       R"(hard_currency_purchase {"count":80,"price":0.99,"product_id":"gems"})"},
      {InAppPurchaseEvent("gems", 0.99F),
       R"(inapp_purchase_received {"product_id":"gems","spent":0.99,"source":"shop","reason":"real_purchase"})"},
      {SaleIconClick(), "sale_window_click {}"},
      {SaleTabClickEvent(), "sale_tab_click {}"},
      {SupportOpenedEvent(), "support_button {}"},
      {RatingEvent(RatingType::True), R"(rating {"value":"True"})"},
      {DeepLinkRewardReceivedEvent(link), R"(cross_promo_reward_received {"id":"a","boost_extra_income":2})"},
      {AdRewardWatchedEvent("drone", AdType::RewardAd, nullptr),
       R"(ad_rewarded_video {"ad_placement":"drone","ad_type":"RewardAd"})"},
      {AdInterstitialWatchedEvent("drone", AdType::Interstitial, &impression),
       R"(ad_interstitial {"ad_placement":"drone","ad_type":"Interstitial","revenue":0.5})"},
      {AdWatchedFormatEvent(10), "ad_watched_10 {}"},
  };
  Take();
  for (const auto& [event, text] : events) {
    static_cast<IReports*>(this)->LogEvent(event);
    EXPECT_THAT(Take(), ElementsAre(text));
  }
}

}  // namespace
}  // namespace Verdalis
