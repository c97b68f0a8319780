#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/windows/fair/FairResultWindows.h"
#include "game/windows/fair/PlayerRobotsWindow.h"
#include "game/windows/fair/RobotFairWindow.h"
#include "game/windows/rewards/LevelCompleteWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

// The third level, whose quests are done. The player has a strong robot, a weak one and a champion.
struct RobotFairTest : testing::Test {
  GameDriver play{"EntryPoint"};
  std::shared_ptr<RobotState> Strong = AddRobot(10), Weak = AddRobot(1), Champion = AddRobot(5);

  RobotFairTest() {
    play.Run(6);
    Champion->FairWins = Player<RobotsController>().MaxRobotWins();
    EndQuestsOf({0, 2});
  }

  void EndQuestsOf(LevelId level) {
    Player<GameplayController>().SetCurLevelId(level);
    VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
    play.Run(6);
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
    Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
    play.Run(1);
  }

  static std::shared_ptr<RobotState> AddRobot(int level) {
    const auto robot = Player<RobotsController>().GenerateRobotState(level);
    Player<RobotsController>().TryAddRobotState(robot);
    return robot;
  }
  FarmScope& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope(); }
  static int Hard() { return Player<BalanceController>().HardBalanceController.Hard(); }
  static SoftCurrency Tokens() { return Player<BalanceController>().MetaBalanceController.MetaSoft(); }
  static LevelId Level() { return Player<GameplayController>().CurLevelId(); }

  void TakeReward() {
    play.Run(6);
    play.Tap("ContinueButton");
    play.Run(1);
  }
  void GoToFair() {
    if (CurrentWindow<LevelCompleteWindow>()) {
      play.Tap("TakeRewardButton");
      play.Run(2);
      play.Tap("ChestImage");
      TakeReward();
    }
    play.Find<engine::ScrollArea>("Farm/Main").SetVerticalPosition(0);
    play.Tap("NextLevelButton");
    play.Run(1);
    ASSERT_TRUE(CurrentWindow<RobotFairWindow>());
  }
  void Choose(const std::shared_ptr<RobotState>& robot) {
    play.Tap("Show/Choose");
    play.Run(1);
    auto* window = CurrentWindow<PlayerRobotsWindow>();
    ASSERT_TRUE(window);
    for (const auto& card : window->PlayerRobotsList)
      if (card->CardRobotState == robot) play.Tap(*card);
    play.Tap("SelectAndCloseWindow");
    play.Run(1);
  }
  RobotFairWindow& Fair() { return play.Find<RobotFairWindow>("RobotFairWindow"); }
};

TEST_F(RobotFairTest, AWinnerOpensAGiftAndGoesOn) {
  ASSERT_TRUE(CurrentWindow<LevelCompleteWindow>());
  GoToFair();
  EXPECT_TRUE(Player<GameplayController>().IsCurLevelRewardTaken());
  EXPECT_FALSE(Fair().BattleButton->IsInteractable());
  Choose(Champion);  // only looks on
  EXPECT_FALSE(Fair().BattleButton->IsInteractable());
  Choose(Strong);
  const auto prize = Farm().FarmInfoProvider.GetCurFairWinReward();
  const int hard = Hard();
  play.Tap("BattleButton");
  EXPECT_TRUE(play.RunUntil([] { return CurrentWindow<RobotFairWinWindow>(); }));
  EXPECT_EQ(Strong->FairWins, 1);
  play.Run(1.5F);
  play.Tap("OpenRewardButton");
  play.Tap("OpenRewardButton");
  TakeReward();
  play.Run(5);
  EXPECT_EQ(Hard(), hard + prize->Hard);
  EXPECT_EQ(Level(), LevelId(0, 3));
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasAnyActiveWindows() && CurrentWindow<RobotFairWindow>());
}

TEST_F(RobotFairTest, WhoIsTornAwayFromThePrizeHasItOnceAndGoesOn) {
  GoToFair();
  Choose(Strong);
  const int after = Hard() + Farm().FarmInfoProvider.GetCurFairWinReward()->Hard;
  play.Tap("BattleButton");
  ASSERT_TRUE(play.RunUntil([] { return CurrentWindow<RobotFairWinWindow>(); }));
  play.Run(1.5F);
  play.Tap("OpenRewardButton");
  ASSERT_TRUE(play.RunUntil([] { return CurrentWindow<RewardWindow>(); }));
  play.Step();
  play.Crash();
  play.Run(6);
  EXPECT_EQ(Hard(), after);
  play.Find<engine::ScrollArea>("Farm/Main").SetVerticalPosition(0);
  play.Tap("NextLevelButton");
  play.Run(7);
  EXPECT_EQ(Level(), LevelId(0, 3));
  EXPECT_EQ(Hard(), after);
}

TEST_F(RobotFairTest, WhoHasOnlyChampionsIsToldWhyNobodyCompetes) {
  for (const bool areAllChampions : {false, true}) {
    if (areAllChampions)
      for (const auto& robot : Player<RobotsController>().AllStates()) robot->FairWins = Champion->FairWins;
    GoToFair();
    play.Tap("Show/Choose");
    play.Run(1);
    EXPECT_EQ(play.Find("Nobody").IsActive(), areAllChampions);
    play.PressBack();
    play.Run(1);
    play.Tap("ReturnToFarmButton");
    play.Run(1);
  }
}

TEST_F(RobotFairTest, ALoserMayTryAgainOrGoOnWithASmallPrize) {
  GoToFair();
  const std::string opponent = Fair().EnemyRobot->RobotState->Name;
  for (int loss = 0; loss < 2; ++loss) {
    Choose(Weak);
    Fair().PlayerRobot->Points = -100;  // it has no chance
    play.Tap("BattleButton");
    ASSERT_TRUE(play.RunUntil([] { return CurrentWindow<RobotFairLoseWindow>(); }, 15));
    play.Run(1);
    if (loss > 0) break;
    play.Tap("ReturnToFairButton");
    play.Run(1);
    EXPECT_EQ(Fair().EnemyRobot->RobotState->Name, opponent);
    EXPECT_FALSE(Fair().PlayerRobot->RobotState);
    EXPECT_FALSE(Fair().BattleButton->IsInteractable());
    EXPECT_FALSE(Farm().FarmInfoProvider.IsCurFairPassed());
  }
  const SoftCurrency tokens = Tokens();
  play.Tap(*CurrentWindow<RobotFairLoseWindow>()->EndLevelButton);
  EXPECT_EQ(Tokens(), tokens + Player<RobotsController>().GetHonorableFairReward()->MetaSoft);
  TakeReward();
  play.Run(5);
  EXPECT_EQ(Level(), LevelId(0, 3));
}

TEST_F(RobotFairTest, WhoLeavesDuringTheFightHearsOfItTheNextTime) {
  for (float seconds : {0.5F, 3.5F, 4.6F, 7.0F}) {
    GoToFair();
    Choose(Strong);
    play.Tap("BattleButton");
    play.Run(seconds);
    while (CurrentWindow<RobotFairWinWindow>()) CurrentWindow<RobotFairWinWindow>()->Controller().Kill();
    play.PressBack();
    play.Run(8);
    EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasAnyActiveWindows()) << seconds;
    EXPECT_TRUE(Farm().FarmInfoProvider.IsCurFairPassed());
    play.Tap("NextLevelButton");
    play.Run(1);
    ASSERT_TRUE(CurrentWindow<RobotFairWinWindow>());
    CurrentWindow<RobotFairWinWindow>()->Controller().Kill();
    play.PressBack();
    play.Run(1);
    Farm().FarmManager.TrySetFairCompleteState(false);
    Strong->FairWins = 0;
  }
}

TEST_F(RobotFairTest, TheWayLeadsToTheFairUntilItsEndWasSeen) {
  const auto way = [&] { return play.Find<engine::Label>("NextLevelButton/Title").Text(); };
  GoToFair();
  Choose(Strong);
  play.Tap("BattleButton");
  play.Run(1);
  play.Crash();
  play.Run(6);
  EXPECT_EQ(way(), "To the fair");
  Farm().FarmManager.TrySetFairPrizeTakenState();
  play.Run(0.1F);
  EXPECT_EQ(way(), "Next level");
}

// Its few abilities could never have so many stars.
TEST_F(RobotFairTest, AnOpponentShowsAsManyStarsAsTheyGiveItPoints) {
  EndQuestsOf({0, 3});
  Player<GameplayController>().SetRobotFairEnemyRobot(Player<RobotsController>().GenerateRobotState(2));
  Player<GameplayController>().SetRobotFairEnemyIncome(100'000);
  GoToFair();
  const RobotsFairRobot& enemy = *Fair().EnemyRobot;
  EXPECT_EQ(enemy.RobotState->AbilityStates.size(), 1);
  EXPECT_GT(enemy.RobotStarText->Text(), engine::Print(Player<RobotsController>().MaxAbilityStarLevel()));
  EXPECT_EQ("+" + enemy.RobotStarText->Text(), enemy.StarPointsText->Text());
}

TEST_F(RobotFairTest, AnOpponentHasNoMorePointsForAnythingThanInAll) {
  Player<BalanceController>().CoreSoftBalanceController.AddSoft({0, 2}, 10'000'000);
  GoToFair();
  const RobotsFairRobot& enemy = *Fair().EnemyRobot;
  int sum = 0;
  for (const auto& part : {enemy.LevelPointsText, enemy.StarPointsText, enemy.IncomePointsText}) {
    EXPECT_GE(std::stoi(part->Text()), 0);
    sum += std::stoi(part->Text());
  }
  EXPECT_EQ(sum, enemy.Points);
}

TEST_F(RobotFairTest, TheFairCanBeLeftOutAfterAQuestion) {
  GoToFair();
  play.Tap("Show/EndLevelButton");
  play.Run(1);
  play.Tap("ReturnToFairButton");
  play.Run(1);
  EXPECT_EQ(Level(), LevelId(0, 2));
  const int hard = Hard();
  play.Tap("Show/EndLevelButton");
  play.Run(1);
  play.Tap(*CurrentWindow<RobotFairExitWindow>()->EndLevelButton);
  play.Run(5);
  EXPECT_EQ(Level(), LevelId(0, 3));
  EXPECT_EQ(Hard(), hard);
}

}  // namespace
}  // namespace Verdalis
