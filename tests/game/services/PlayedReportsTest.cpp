#include "engine/device/Device.h"
#include "engine/frames/Frames.h"
#include "framework/scenes/EngineContext.h"
#include "game/ads/WatchAdButton.h"
#include "game/farm_views/DroneController.h"
#include "game/state/RobotsController.h"
#include "game/windows/InformationWindows.h"
#include "game/windows/fair/FairResultWindows.h"
#include "game/windows/fair/RobotFairWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "game/windows/robots/SelectAbilityWindow.h"
#include "game/windows/shop/ShopWindow.h"
#include "tests/game/services/WrittenReports.h"
#include "tools/look/Samples.h"

namespace Verdalis {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

template <class T>
T& Current() {
  T* window = VerdalisContext::Instance().WindowManager.Current<T>();
  return window ? *window : throw engine::Exception("Another window is open");
}

TEST(PlayedReports, ANewPlayersFirstStepsAreFollowed) {
  GameDriver play;
  VerdalisContext::Instance();
  WrittenReports reports;
  play.Load("EntryPoint");
  play.RunUntil([] { return !VerdalisContext::Instance().LoadingService.IsActive(); });
  play.Run(1);
  const auto take = [&] {
    std::string names;
    for (const std::string& each : reports.Take()) names += each.substr(0, each.find(' ')) + " ";
    return names;
  };
  EXPECT_EQ(take(),
            "start_session first_interaction loading_total_start_WorldMap loading_(loading_scene)_scene_start "
            "loading_(loading_scene)_scene_end loading_configs_start loading_configs_end loading_bundles_start "
            "loading_bundles_end loading_sprites_start loading_sprites_end loading_windows_start loading_windows_end "
            "loading_gameplay_scene_start loading_init_meta_start loading_init_meta_end loading_gameplay_scene_end "
            "loading_common_scene_start loading_common_scene_end loading_reset_gamestate_end "
            "loading_receiving_network_time_start loading_receiving_network_time_end loading_total_start_WorldMap ");
  for (const bool isFirstSession : {true, false}) {
    engine::Files::Remove(play.Folder() / "save.xml");
    if (!isFirstSession) GameState::Instance().SaveNow();
    engine::Frames::SetPaused(true);
    if (isFirstSession) engine::Files::Remove(play.Folder() / "save.xml");
    engine::Frames::SetPaused(false);
    engine::Frames::SetFocused(false);
    engine::Frames::SetFocused(true);
    EXPECT_EQ(take(), isFirstSession ? "app_paused app_focused " : "");
  }
}

struct Case {
  std::function<void()> Do;
  std::vector<std::string> Reported;  // how each line begins
};

void Check(const std::vector<Case>& cases, WrittenReports& reports) {
  for (size_t i = 0; i < cases.size(); ++i) {
    reports.Take();
    cases[i].Do();
    std::vector<testing::Matcher<std::string>> expected;
    for (const std::string& each : cases[i].Reported) expected.emplace_back(StartsWith(each));
    EXPECT_THAT(reports.Take(), testing::ElementsAreArray(expected)) << i;
    while (VerdalisContext::Instance().WindowManager.HasWindows())
      VerdalisContext::Instance().WindowManager.CurrentWindow()->Kill();
  }
}

TEST(PlayedReports, WhatIsTappedOnTheFarmIsReported) {
  setenv("VERDALIS_HELPSHIFT_DOMAIN_NAME", "help.example.com", 1);
  Stage play("Farm_Earth", {540, 960});
  unsetenv("VERDALIS_HELPSHIFT_DOMAIN_NAME");
  engine::Device::Current().Open = [](const std::string&) { return true; };
  WrittenReports reports;
  const auto tap = [&](const char* button, float seconds = 1) {
    play.Tap(button);
    play.Run(seconds);
  };
  play.OpenStore();
  Check(
      {
          {[&] { tap("Sale/ButtonRoot"); }, {"sale_window_click {}"}},
          {[&] {
             play.Windows().TryShowShopWindow();
             play.Run(1);
             Current<ShopWindow>().SaleBanner->Click();
             play.Run(1);
           },
           {"sale_tab_click {}"}},
          {[&] {
             play.Windows().TryShowShopWindow();
             play.Run(1);
             Current<ShopWindow>().HardCards[0]->GetBelow<engine::Button>()->Click();
             play.Run(1.5F);
           },
           {R"(hard_currency_purchase {"count":50,"price":0.99,"product_id":"gems_0"})",
            R"(inapp_purchase_received {"product_id":"gems_0","spent":0.99,"source":"shop","reason":"real_purchase"})"}},
          {[&] {
             play.Windows().ShowWindow("SettingsWindow");
             play.Run(1);
             tap("HelpshiftButton");
           },
           {"support_button {}"}},
          {[&] {
             play.Set("store_address", "https://store.example/verdalis");
             VerdalisContext::Instance().WindowManager.ShowWindow<RateMeWindow>();
             play.Run(1);
             tap("RateButton");
           },
           {R"(rating {"value":"True"})"}},
          {[&] {
             play.Windows().TryShowAbilitySelectionWindow(Player<RobotsController>().AllStates().front()->Name);
             play.Run(1);
             tap("Choices/Choice 0/Select");
           },
           {"new_talent {"}},
          {[&] {
             play.Farm().WindowsHelper.ShowBalloonRewardWindow(play.Find<DroneController>("Flyers"));
             play.Run(1);
             play.Tap(*engine::Scenes::Find<WatchAdButton>());
             play.RunUntil([&] { return play.Find("CloseAdButton").IsActive(); }, 60);
             tap("CloseAdButton");
           },
           {"ad_rewarded_video {", "tap_balloon {"}},
          {[&] {
             play.Set("sibling_game_address", "https://store.example/sibling");
             VerdalisContext::Instance().WindowManager.ShowWindow<DeeplinkQuestCompleteWindow>();
             play.Run(1);
             Current<DeeplinkQuestCompleteWindow>().HideButton->Click();
             play.Run(1);
           },
           {R"(cross_promo_window_closed {"result":"Close"})"}},
          {[&] {
             engine::Frames::SetPaused(true);
             engine::Clock::Advance(25 * 3600);
             engine::Frames::SetPaused(false);
             play.Run(1);
           },
           {"hard_currency_received {", "returned_on_d1 {}"}},
          {[&] {
             play.Farm().WindowsHelper.ShowRobotsFairWindow();
             play.Run(1);
             tap("ReturnToFarmButton");
           },
           {"robot_fair_return_to_level null"}},
          {[&] {
             play.Farm().WindowsHelper.ShowRobotsFairWindow();
             play.Run(1);
             tap("Show/Choose");
             tap("Cards/Robot 0");
             tap("SelectAndCloseWindow");
             play.Find<RobotFairWindow>("RobotFairWindow").PlayerRobot->Points = -100;
             tap("BattleButton", 12);
             play.Tap(*Current<RobotFairLoseWindow>().EndLevelButton);
             play.Run(1);
           },
           {"robot_competition_finished {", "robot_fair_left null"}},
      },
      reports);
  EXPECT_THAT(TakeErrors(), testing::Each("Can't end level"));  // the quests aren't done
}

}  // namespace
}  // namespace Verdalis
