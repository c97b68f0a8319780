#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/windows/RobotInfoWindow.h"
#include "game/windows/RobotReplaceWindow.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct PaddockTest : testing::Test {
  GameDriver play{"EntryPoint"};
  std::vector<std::string> Robots;

  PaddockTest() {
    play.Run(7);
    play.Tap("OpenFieldSoftButton");
    play.Run(1.5F);
    for (int level : {1, 1}) {
      const auto robot = Player<RobotsController>().GenerateRobotState(level);
      Player<RobotsController>().TryAddRobotState(robot);
      Robots.push_back(robot->Name);
    }
    play.Run(0.2F);
  }
  const FarmInfoProvider& Info() { return FarmStarter::Of(play.Find("Farm")).Scope().FarmInfoProvider; }
  std::string WorkerOf(int field) { return Info().GetCurFieldRobotName(field, false); }
  int Page() { return play.Find<ScrollRectController>("Farm/Main").Page(); }

  // Over the left edge of the screen to the farm.
  void CarryFirstRobotToTheField() {
    if (Page() == 0) play.Tap("ToPaddock");
    play.Run(1);
    play.Press("Paddock/Places/Robot 0/Touch");
    play.Run(0.3F);
    play.Move({-750, 0});
    play.Run(0.6F);
    EXPECT_EQ(Page(), 0);
    play.Move("Field 0/Field/OpenRoot/Touch");
    play.Run(0.1F);
    play.Release();
    play.Run(1);
  }
};

TEST_F(PaddockTest, ARobotThatIsCarriedToAFieldWorksThere) {
  CarryFirstRobotToTheField();
  EXPECT_EQ(WorkerOf(0), Robots[0]);
  EXPECT_EQ(Info().GetRobotsForPaddock().size(), 1u);

  CarryFirstRobotToTheField();  // asks before it takes the other one's place
  EXPECT_EQ(WorkerOf(0), Robots[0]);
  ASSERT_TRUE(VerdalisContext::Instance().WindowManager.Current<RobotReplaceWindow>());
  play.Tap("HireButton");
  play.Run(1);
  EXPECT_EQ(WorkerOf(0), Robots[1]);
}

TEST_F(PaddockTest, ATapShowsARobotWhichGetsBetterForTokensAndLearnsWhatIsChosen) {
  Player<GameplayController>().SetCurLevelId({0, 3});
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(6);
  auto& tokens = Player<BalanceController>().MetaBalanceController;
  tokens.AddMetaSoft(60);
  play.Tap("ToPaddock");
  play.Run(1);
  play.Tap("Paddock/Places/Robot 0/Touch");
  play.Run(1);
  ASSERT_TRUE(VerdalisContext::Instance().WindowManager.Current<RobotInfoWindow>());
  play.Tap("UpgradeButton");
  play.Run(0.2F);
  play.Tap("UpgradeButton");  // the next level costs more than is left
  const auto robot = Player<RobotsController>().GetRobotState(Robots[0]);
  EXPECT_EQ(robot->Level, 2);
  EXPECT_EQ(tokens.MetaSoft(), 10);
  const std::string offered = robot->AbilityStatesForSelection.at(1)->Name;
  play.Tap("ChoiceRoot/Choice 1");
  ASSERT_EQ(robot->AbilityStates.size(), 1u);
  EXPECT_EQ(robot->AbilityStates[0]->Name, offered);
}

TEST_F(PaddockTest, ASwipeOverAWorkerMovesTheFarm) {
  play.Drag({300, -100}, {-500, -100});
  play.Run(1);
  EXPECT_EQ(Page(), 1);
  EXPECT_EQ(WorkerOf(0), "");
  EXPECT_TRUE(Info().IsFarmerOnField(0));
}

}  // namespace
}  // namespace Verdalis
