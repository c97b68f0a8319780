#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "framework/deep_links/DeepLinkProvider.h"
#include "framework/xml/EncodingUtils.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/MetaController.h"
#include "game/state/RateAppController.h"
#include "game/windows/InformationWindows.h"
#include "game/windows/ItemInfoWindow.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/rewards/MetaRewardWindow.h"
#include "game/world_map/MapScope.h"
#include "tests/game/GameDriver.h"

using testing::ElementsAre;

namespace Verdalis {
namespace {

struct InformationWindowsTest : testing::Test {
  GameDriver play{"EntryPoint"};
  std::vector<std::string> Opened;  // pages outside the game

  InformationWindowsTest() {
    engine::Device::Current().Open = [this](const std::string& address) {
      Opened.push_back(address);
      return true;
    };
    for (const char* each : {"store_address", "survey_address", "sibling_game_address"}) Set(each, {});
    play.Run(6);
  }
  static void Set(std::string_view setting, std::string_view address) {
    VQ::ProjectContextResolver::DeviceStorage()->SetString(setting, address);
  }
  void Visit(std::string_view scene) {
    VerdalisContext::Instance().LoadingService.LoadScene(std::string(scene));
    play.Run(5);
  }
  void VisitMapAtLevel(int index) {
    auto& gameplay = Player<GameplayController>();
    LevelId level{0, 0};
    for (; level.GlobalIndex() < index; level = Player<FarmController>().GetNextLevelId(level))
      gameplay.SetCollectedMetaReward(level);
    gameplay.SetCurLevelId(level);
    Visit("WorldMap");
  }
  MapScope& Map() { return MetaStarter::Of(play.Find("Valley")).Scope(); }
};

TEST_F(InformationWindowsTest, StarsAreAskedForWhereThereIsAStoreAndNeverAgainWhenThePlayerSaysSo) {
  VisitMapAtLevel(5);
  EXPECT_FALSE(CurrentWindow<RateMeWindow>()) << "stars without a store";

  Set("store_address", "https://store.example/verdalis");
  Visit("WorldMap");
  ASSERT_TRUE(CurrentWindow<RateMeWindow>());
  play.Tap("SkipButton");
  play.Run(1);
  Visit("WorldMap");
  EXPECT_FALSE(CurrentWindow<RateMeWindow>()) << "too soon";

  engine::Clock::Advance(2 * 86400);
  VisitMapAtLevel(5 + Player<RateAppController>().RateInfo().LevelStep);
  EXPECT_TRUE(CurrentWindow<RateMeWindow>());
  play.Tap("DontDisturb");
  play.Tap("RateButton");
  play.Run(1);
  EXPECT_THAT(Opened, ElementsAre("https://store.example/verdalis"));
  EXPECT_FALSE(Player<RateAppController>().CanShowRateMeWindow({3, 0}));
}

TEST_F(InformationWindowsTest, QuestionsAreAskedOnceAndThankedFor) {
  Set("survey_address", "https://questions.example");
  VisitMapAtLevel(10);
  ASSERT_TRUE(CurrentWindow<SurveyWindow>());
  play.Tap("OpenSurveyButton");
  play.Run(1);
  EXPECT_THAT(Opened, ElementsAre("https://questions.example"));
  ASSERT_TRUE(CurrentWindow<MessageWindow>());
  Visit("WorldMap");
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows());
}

TEST_F(InformationWindowsTest, WhoHadAnOlderGameIsCompensatedOnce) {
  auto& gameplay = Player<GameplayController>();
  gameplay.SetMigrationRewardCollected(false);
  Visit("Farm_Earth");
  play.Run(3);
  auto* window = CurrentWindow<MigrationInformationWindow>();
  ASSERT_TRUE(window);
  EXPECT_TRUE(window->CloseButton->IsInteractable());  // after its three seconds
  play.Tap("CloseButton");
  play.Run(1);
  EXPECT_TRUE(gameplay.MigrationRewardCollected());
  Visit("Farm_Earth");
  EXPECT_FALSE(CurrentWindow<MigrationInformationWindow>());
}

TEST_F(InformationWindowsTest, ALinkedQuestEndsWithTheWayToTheOtherGame) {
  Set("sibling_game_address", "https://store.example/sibling");
  Player<GameplayController>().SetDeeplinkQuestRequiredLevelProgress(4);
  VisitMapAtLevel(3);
  EXPECT_FALSE(CurrentWindow<DeeplinkQuestCompleteWindow>()) << "level 4 is still to be played";
  VisitMapAtLevel(4);
  ASSERT_TRUE(CurrentWindow<DeeplinkQuestCompleteWindow>());
  play.PressBack();
  play.Run(1);
  EXPECT_THAT(Opened, ElementsAre("https://store.example/sibling"));
  EXPECT_FALSE(Player<GameplayController>().HasActiveDeeplinkQuest());

  VQ::DeepLinkSupport::DeepLinkAppsFlyerRuntimeProvider::LinkReceived().Fire(
      VQ::EncodingUtils::StringToBase64(R"({"Type":"StartDeeplinkQuest","Id":"late","QuestLevelTarget":2})"));
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<DeeplinkQuestCompleteWindow>()) << "reached long ago, and the map is open";
}

TEST_F(InformationWindowsTest, EachLinkBringsItsPresentAlsoWhileAnotherOneIsOpen) {
  Visit("Farm_Earth");
  auto& gems = Player<BalanceController>().HardBalanceController;
  const int before = gems.Hard();
  const auto follow = [](int hard) {
    FollowLink(VQ::EncodingUtils::StringToBase64(
        engine::Format(R"({"Type":1,"Id":"present{0}","Hard":{0},"Boosters":{})", hard) + "}"));
  };
  follow(1);
  play.Run(1);
  follow(20);
  follow(300);
  for (const int sum : {1, 21, 321}) {
    ASSERT_TRUE(CurrentWindow<RewardWindow>());
    EXPECT_EQ(gems.Hard(), before + sum);
    CurrentWindow<RewardWindow>()->Hide();
    play.Run(2);
  }
}

TEST_F(InformationWindowsTest, ThatAllLevelsAreDoneIsToldOnceItsTurnHasCome) {
  auto& gameplay = Player<GameplayController>();
  VisitMapAtLevel(Player<FarmController>().GetTotalLevelsNum() - 1);
  gameplay.GetLevelState(gameplay.CurLevelId())->IsLevelPassed = true;
  Visit("WorldMap");
  ASSERT_TRUE(CurrentWindow<MetaRewardWindow>() || CurrentWindow<RewardWindow>());
  EXPECT_FALSE(Player<MetaController>().IsCompleteMessageShown());
  Visit("WorldMap");
  EXPECT_TRUE(CurrentWindow<MessageWindow>());
  EXPECT_TRUE(Player<MetaController>().IsCompleteMessageShown());
}

TEST_F(InformationWindowsTest, BuildingsOfAFinishedLevelAreShownAndGrantedWithAllElse) {
  VisitMapAtLevel(3);
  RewardInfo reward;
  reward.MetaSoft = 25;
  for (const char* type : {"mill", "bakery"}) reward.MetaBuildings.push_back({type, 0, 2});
  const SoftCurrency tokens = Player<BalanceController>().MetaBalanceController.MetaSoft();
  int taken = 0;
  ASSERT_TRUE(
      Map().WindowsHelper.ShowOrEnqueueMetaRewardWindow(reward, "meta_quest", [&](const RewardInfo&) { ++taken; }));
  play.Run(1);
  auto* window = CurrentWindow<MetaRewardWindow>();
  ASSERT_TRUE(window);
  EXPECT_TRUE(window->MetaRewardCards[1]->Owner().IsActive());
  EXPECT_FALSE(window->MetaRewardCards[2]->Owner().IsActive());
  EXPECT_EQ(window->MetaRewardCards[0]->TitleText->Text(), "Breeze mill");
  play.Tap("CollectButton");
  play.Run(1);
  EXPECT_EQ(taken, 1);
  EXPECT_EQ(Player<MetaController>().GetStoredObjectAmount("mill", 0), 2);
  EXPECT_EQ(Player<BalanceController>().MetaBalanceController.MetaSoft(), tokens + 25);
}

TEST_F(InformationWindowsTest, ThingsAreExplained) {
  auto& windows = FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper;
  ASSERT_TRUE(windows.TryShowBoosterItemInfoWindow(BoosterType::TimeSkip));
  play.Run(1);
  auto* window = CurrentWindow<ItemInfoWindow>();
  ASSERT_TRUE(window && window->ItemIcon->Sprite);
  EXPECT_EQ(window->TitleText->Text(), "Time jump");
  play.Tap("OkButton");
  play.Run(1);
  ASSERT_TRUE(windows.TryShowPossibleRandomRobotCardItemInfoWindow(35));
  EXPECT_THAT(CurrentWindow<ItemInfoWindow>()->DescText->Text(), testing::HasSubstr("35%"));
}

}  // namespace
}  // namespace Verdalis
