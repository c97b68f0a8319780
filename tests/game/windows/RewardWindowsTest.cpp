#include "game/events/RobotEvents.h"
#include "game/farm/BoostersManager.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/CollectManager.h"
#include "game/ui/kit/FarmQuestIconBlock.h"
#include "game/windows/ConfirmBoostWindow.h"
#include "game/windows/rewards/LevelCompleteWindow.h"
#include "game/windows/rewards/OfflineIncomeWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "tests/game/FullFarm.h"

namespace Verdalis {
namespace {

struct RewardWindowsTest : testing::Test {
  GameDriver play{"EntryPoint"};
  RewardWindowsTest() { play.Run(6); }
  FarmScope& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope(); }
  void OpenAndClose() {
    play.Run(2);
    play.Tap("ChestImage");
    play.Run(6);
    play.Tap("ContinueButton");
    play.Run(1);
  }
  static int Hard() { return Player<BalanceController>().HardBalanceController.Hard(); }
  static int Count(BoosterType type) { return Player<BoostersController>().GetBoosterAmount(type); }
};

TEST_F(RewardWindowsTest, ALevelEndsWithItsChestAndThenComesTheMap) {
  play.Tap("OpenFieldSoftButton");
  Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
  Farm().WindowsHelper.ConfirmBooster(BoosterType::LevelSkip, {});
  play.Run(1);
  ASSERT_TRUE(CurrentWindow<ConfirmBoostWindow>());
  play.Tap("ConfirmBoosterButton");
  play.Run(1);
  EXPECT_EQ(Count(BoosterType::LevelSkip), 0);

  ASSERT_TRUE(CurrentWindow<LevelCompleteWindow>());
  const auto reward = Farm().FarmInfoProvider.GetCurLevelCompleteReward();
  const int hard = Hard();
  play.Tap("Shining/Picture");  // the chest itself, as its button does
  OpenAndClose();
  play.Run(5);
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(0, 1));
  EXPECT_EQ(Hard(), hard + reward->Hard);
  EXPECT_EQ(engine::Scenes::Active()->Name(), "WorldMap");
}

TEST_F(RewardWindowsTest, TheChestOfTheLastLevelPromisesNoNextOne) {
  LevelId last{0, 0};
  while (!Player<FarmController>().IsLastLevel(last)) last = Player<FarmController>().GetNextLevelId(last);
  Player<GameplayController>().SetCurLevelId(last);
  play.Load("Farm_Earth");
  play.Run(3);
  Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(true);
  play.Run(1);
  EXPECT_EQ(play.Find<engine::Label>("WhatStays").Text(), Trans("Gameplay.LevelCompleteWindow.LastLevel"));
}

TEST_F(RewardWindowsTest, WhoHasSkippedALevelNeedsNoFairAfterANewStart) {
  Player<GameplayController>().SetCurLevelId({0, 3});
  play.Load("Farm_Earth");
  play.Run(3);
  Farm().FarmManager.TryOpenFieldSoft(0);
  Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
  EXPECT_TRUE(Farm().FarmManager.BoostersManager().TrySkipLevel());
  play.Step();
  play.Crash();
  play.Run(6);
  ASSERT_TRUE(CurrentWindow<LevelCompleteWindow>());
  play.Tap("TakeRewardButton");
  OpenAndClose();
  play.Run(5);
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(0, 4));
}

TEST_F(RewardWindowsTest, ALevelEndsThoughAPresentIsStillClosing) {
  play.Tap("OpenFieldSoftButton");
  Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  RewardInfo present;
  present.Hard = 5;
  Farm().WindowsHelper.TryShowRewardWindow(present, "link", {}, {}, true);
  play.Run(1);
  CurrentWindow<RewardWindow>()->Hide();
  Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(true);
  play.Run(0.1F);
  CurrentWindow<LevelCompleteWindow>()->TakeRewardButton->Click();
  play.Run(6);
  ASSERT_TRUE(CurrentWindow<RewardWindow>());
  play.Tap("ContinueButton");
  play.Run(5);
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(0, 1));
}

// He taps the way to the map while the last chest closes.
TEST_F(RewardWindowsTest, ALevelThatEndsOnTheWayToTheMapLeadsThereOnce) {
  Player<GameplayController>().SetCurLevelId({0, 4});
  play.Load("Farm_Earth");
  play.Run(3);
  GrowFarm(play);
  Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  RewardInfo last;
  last.Hard = 5;
  const auto end = [this](const RewardInfo& taken) { Farm().FarmManager.TryEndLevel(&taken); };
  Farm().WindowsHelper.TryShowRewardWindow(last, "test", {}, {}, true, end);
  play.Run(1);
  Farm().FarmManager.GoToMap();
  play.Step(10);  // what grows on the farm has no level any more
  play.Run(5);
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(1, 0));
  EXPECT_EQ(engine::Scenes::Active()->Name(), "WorldMap");
}

TEST_F(RewardWindowsTest, WhatWasEarnedInTwoAbsencesIsCountedWhenItIsCollected) {
  Player<GameplayController>().SetCurLevelId({0, 1});
  play.Load("Farm_Earth");
  play.Run(3);
  Farm().FarmManager.TryOpenFieldSoft(0);
  const auto robot = Player<RobotsController>().GenerateRobotState(1);
  Player<RobotsController>().TryAddRobotState(robot);
  Farm().FarmManager.RobotsManager().TryAutomateField(robot->Name, 0);
  const auto shown = [this] { return std::stoi(play.Find<engine::Label>("Top/Soft/Text").Text()); };
  for (int absence = 0; absence < 2; ++absence) {
    play.BeAway(1000);
    play.Run(1);
  }
  ASSERT_TRUE(CurrentWindow<OfflineIncomeWindow>());
  const SoftCurrency earned = Farm().FarmManager.UncollectedIncome().Money;
  EXPECT_EQ(play.Find<engine::Label>("MoneyEarnedText").Text(), earned.ToString());
  EXPECT_LT(shown(), earned / 2);
  play.PressBack();  // which would lose the offer of a film
  play.Run(1);
  ASSERT_TRUE(CurrentWindow<OfflineIncomeWindow>());
  play.Tap(*CurrentWindow<OfflineIncomeWindow>()->Controller().HideButton);
  play.Run(4);
  EXPECT_FALSE(CurrentWindow<OfflineIncomeWindow>());
  EXPECT_GE(shown(), earned);
}

TEST_F(RewardWindowsTest, WhatFliesToACounterLeavesItsNumberInSight) {
  for (const char* scene : {"Farm_Earth", "WorldMap"}) {
    play.Load(scene);
    play.Run(3);
    auto& flights = *engine::Scenes::Find<CollectManager>();
    flights.SpawnHard(1, nullptr);
    play.Step();
    ASSERT_EQ(flights.Owner().Children().size(), 1U);
    const auto& gem = *flights.GetBelow<engine::Image>();
    const auto& number = play.Find<engine::Label>("Top/Hard/Text");
    EXPECT_EQ(gem.Key(), number.Key());
    EXPECT_LT(gem.Owner().Order(), number.Owner().Order()) << scene;
  }
}

TEST_F(RewardWindowsTest, ARewardIsPaidOnceWhenItsWindowOpensAndCountedWhenItHasGone) {
  RewardInfo reward;
  reward.Hard = 7;
  reward.Boosters.push_back({BoosterType::Income, 2});
  reward.SuperBarn = true;
  const int hard = Hard();
  int told = 0;
  const auto shown = [this] { return play.Find<engine::Label>("Top/Hard/Text").Text(); };
  ASSERT_TRUE(Farm().WindowsHelper.TryShowRewardWindow(reward, "test", [&](const RewardInfo&) { ++told; }));
  EXPECT_EQ(Hard(), hard + 7);
  play.Run(1);
  EXPECT_EQ(shown(), engine::Print(hard));
  OpenAndClose();
  EXPECT_FALSE(CurrentWindow<RewardWindow>());
  EXPECT_EQ(Hard(), hard + 7);
  EXPECT_TRUE(play.RunUntil([&] { return shown() == engine::Print(hard + 7); }));
  EXPECT_EQ(Count(BoosterType::Income), 2);
  EXPECT_TRUE(Player<BoostersController>().IsBarnBoosterActive());
  EXPECT_EQ(told, 1);

  ASSERT_TRUE(Farm().WindowsHelper.TryShowRewardWindowViewOnly(reward));
  OpenAndClose();
  EXPECT_EQ(Hard(), hard + 7);
}

TEST_F(RewardWindowsTest, WhoIsTornAwayFromALevelsChestHasItsRewardOnceAndGoesOn) {
  play.Tap("OpenFieldSoftButton");
  Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  const int after = Hard() + Farm().FarmInfoProvider.GetCurLevelCompleteReward()->Hard;
  const auto goOn = [this] {
    play.Run(2);
    play.Find<engine::ScrollArea>("Farm/Main").SetVerticalPosition(0);
    play.Tap("NextLevelButton");
    play.Run(3);
  };
  goOn();
  play.Tap("TakeRewardButton");
  ASSERT_TRUE(CurrentWindow<RewardWindow>());
  play.Crash();
  play.Run(6);
  EXPECT_EQ(Hard(), after);
  goOn();
  play.Run(5);
  EXPECT_EQ(Hard(), after);
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(0, 1));
}

TEST_F(RewardWindowsTest, AGameCanBeLoadedWhileAWindowIsOpen) {
  RewardInfo reward;
  reward.RobotStates.push_back(Player<RobotsController>().GenerateRobotState(1));
  ASSERT_TRUE(Farm().WindowsHelper.TryShowRewardWindow(reward, "test"));
  const engine::Handle<RobotsController> before = &Player<RobotsController>();
  ASSERT_TRUE(GameState::Instance().ReplaceSave(GameStateSerializer::ReadSave()));
  play.Load("EntryPoint");
  EXPECT_TRUE(before || !CurrentWindow<RewardWindow>()) << "the window's managers refer to it";
  VQ::EventManager::Fire(Events::RobotAdded{});  // which they hear
  play.Run(6);
  EXPECT_FALSE(CurrentWindow<RewardWindow>());
  EXPECT_FALSE(before);
}

TEST_F(RewardWindowsTest, WhoTapsFastSeesTheLastCardsWhole) {
  RewardInfo reward;
  for (int i = 0; i < 13; ++i) reward.MetaBuildings.push_back({i < 7 ? "mill" : "bakery", i % 7 % 5, i + 1});
  Farm().WindowsHelper.TryShowRewardWindow(reward, "test", {}, "bronze", true);
  RewardWindow& window = play.Find<RewardWindow>("RewardWindow");
  play.Run(0.3F);
  for (size_t i = 0; i < reward.MetaBuildings.size(); ++i) play.Tap("SkipButton");
  play.Run(2);
  EXPECT_EQ(window.MoreCardButtonText->Text(), "+6");
  window.MoreCardButton->Click();
  play.Run(0.2F);
  window.MoreCardButton->Click();
  play.Run(3);
  EXPECT_FALSE(window.MoreCardButton->Owner().IsActive());
  EXPECT_EQ(window.RewardCards[0]->RewardAmountText->Text(), "x13");
  EXPECT_FLOAT_EQ(window.RewardCards[0]->Owner().LocalScale().X, 1);
  EXPECT_FALSE(window.RewardCards[1]->Owner().IsActive());
}

TEST_F(RewardWindowsTest, OnAWideScreenATapBesideTheCardsTakesThem) {
  engine::Screen::SetSize(720, 960);
  RewardInfo reward;
  reward.Hard = 7;
  const int hard = Hard();
  Farm().WindowsHelper.TryShowRewardWindow(reward, "test", {}, "bronze", true);
  play.Run(0.3F);
  for (int tap = 0; tap < 10; ++tap) play.Tap(engine::Vector2{720, 400});
  play.Run(1);
  ASSERT_TRUE(CurrentWindow<RewardWindow>()) << "he has only skipped the first card";
  EXPECT_FALSE(play.Find<RewardWindow>("RewardWindow").ContinueButton->Owner().IsActive());
  play.Tap("BackgroundButton/Hint");
  play.Run(1);
  EXPECT_EQ(Hard(), hard + 7);
}

TEST_F(RewardWindowsTest, WhatIsEarnedIsNeverForgotten) {
  RewardInfo gems;
  gems.Hard = 5;
  Farm().WindowsHelper.ShowQuitWindow();
  for (const char* source : {"link", "gift"})
    EXPECT_TRUE(Farm().WindowsHelper.TryShowEnqueueRewardWindow(gems, source));
  EXPECT_FALSE(Farm().WindowsHelper.TryShowEnqueueRewardWindow(gems, "link")) << "it waits already";
  EXPECT_TRUE(Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(true));
  const int before = Player<BalanceController>().HardBalanceController.Hard();
  play.PressBack();
  for (int i = 0; i < 2; ++i) {
    play.Run(1);
    ASSERT_TRUE(CurrentWindow<RewardWindow>()) << i;
    CurrentWindow<RewardWindow>()->Controller().Kill();
  }
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<LevelCompleteWindow>());
  EXPECT_EQ(Player<BalanceController>().HardBalanceController.Hard(), before + 10);
}

TEST_F(RewardWindowsTest, AQuestToSkipIsMarkedAsOnItsCard) {
  play.Tap("OpenFieldSoftButton");
  Farm().FarmManager.FarmQuestsManager().EndAllActiveQuests();  // the next one is about a field
  Farm().WindowsHelper.ConfirmBooster(BoosterType::QuestSkip, {});
  play.Run(1);
  const auto markOn = [](const engine::Object& icon) { return icon.Get<FarmQuestIconBlock>()->SupportMark->Sprite; };
  const auto mark = markOn(*CurrentWindow<ConfirmBoostWindow>()->QuestToggles[0]->Owner().Find("Icon"));
  EXPECT_TRUE(mark);
  EXPECT_EQ(mark, markOn(play.Find("Quest/Card/IconBlock")));
}

TEST_F(RewardWindowsTest, AQuestThatCompletesItselfNeedsNoSkip) {
  play.Tap("OpenFieldSoftButton");
  Player<BoostersController>().TryAddBooster(BoosterType::QuestSkip, 1);
  Farm().WindowsHelper.ConfirmBooster(BoosterType::QuestSkip, {});
  play.Run(1);
  const auto quest = Farm().FarmManager.FarmQuestsManager().GetActiveQuestsIndexes().front();
  Farm().FarmManager.FarmQuestsManager().CompleteAllActiveQuests();
  EXPECT_FALSE(Farm().FarmManager.BoostersManager().TrySkipQuest(quest));
  play.Run(1);
  EXPECT_FALSE(CurrentWindow<ConfirmBoostWindow>());
  EXPECT_EQ(Count(BoosterType::QuestSkip), 1);
}

TEST_F(RewardWindowsTest, ABoosterThatThePlayerLacksChangesNothing) {
  play.Tap("OpenFieldSoftButton");
  for (BoosterType type : {BoosterType::TimeSkip, BoosterType::LevelSkip}) {
    Farm().WindowsHelper.ConfirmBooster(type, {});
    play.Run(1);
    ASSERT_TRUE(CurrentWindow<ConfirmBoostWindow>());
    const SoftCurrency coins = Farm().FarmInfoProvider.CurSoft();
    play.Tap("ConfirmBoosterButton");
    EXPECT_EQ(Farm().FarmInfoProvider.CurSoft(), coins);
    play.Run(1);
    EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows());
  }
  TakeErrors();
}

}  // namespace
}  // namespace Verdalis
