#include "game/farm/FarmManager.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/Field.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialHands.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/fair/FairResultWindows.h"
#include "game/windows/fair/PlayerRobotsWindow.h"
#include "game/windows/fair/RobotFairWindow.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

// The program as the player starts it, once the mayor has brought him to the farm.
struct ShippedTutorialsTest : testing::Test {
  ShippedTutorialsTest() {
    RegisterGame();
    VerdalisContext::Instance().TryCreateGame();
    Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::MetaIntroTutorial));
    play.Load("EntryPoint");
    EXPECT_TRUE(play.RunUntil([] { return engine::Scenes::Active()->Name() == "Farm_Earth"; }));
  }
  ~ShippedTutorialsTest() override {
    engine::Scenes::DestroyAll();
    EndGame();
  }

  // Taps wherever the finger on the screen does, and knows nothing else. The key for going back leads him nowhere.
  bool FollowTheFinger(float atMostSeconds) {
    for (float seconds = 0; seconds < atMostSeconds; seconds += 0.5F) {
      play.PressBack();
      const auto* finger = play.Find("Tutorials/StepView/Hands/Tap").Get<Pointer>();
      if (finger->IsActiveAndEnabled()) {
        EXPECT_FALSE(
            engine::Layout::Of(&play.Find("Tutorials/StepView/Bubble/Place/Text"))->Contains(Spot(*finger).World))
            << "The bubble hides what " << TutorialManager::CurTutorialName() << " points at";
        play.Tap(*finger);
      }
      play.Run(0.5F);
      if (!TutorialManager::IsTutorialActive()) return true;
    }
    return false;
  }

  // To the second level. The robot's tutorial waits for tokens.
  std::shared_ptr<RobotState> ComeWithARobotWithoutTokens() {
    auto& tutorials = Player<TutorialController>();
    for (const std::string& each : Player<DefsController>().Tutorials())
      if (each != TutorialManager::ShopUnlockingTutorial && !tutorials.IsTutorialStateFinished(each))
        tutorials.SetTutorialCompleted(each);
    auto& loading = VerdalisContext::Instance().LoadingService;
    play.RunUntil([&] { return !loading.IsActive(); });
    auto robot = Player<RobotsController>().GenerateRobotState(1);
    Player<RobotsController>().TryAddRobotState(robot);
    Player<GameplayController>().SetCurLevelId({0, 1});
    loading.LoadScene("Farm_Earth");
    play.Run(8);
    EXPECT_FALSE(TutorialManager::IsTutorialActive());
    return robot;
  }

  // Until the first robot is to be carried to its field.
  void MeetTheFirstRobot() {
    Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::FarmBasicTutorial));
    play.Run(3);
    play.Tap("OpenFieldSoftButton");
    Player<RobotsController>().TryAddRobotState(Player<RobotsController>().GenerateRobotState(1));
    play.Run(1);
    play.Tap("TryStartButton");
    ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }, 20));
    GoToThePaddock();
  }
  void GoToThePaddock() {
    play.Run(0.5F);
    play.Tap(*play.Find("Tutorials/StepView/Hands/Tap").Get<Pointer>());
    play.Run(1);
    ASSERT_EQ(TutorialManager::CurrentStep(), 1);
  }

  void CarryRobotTo(const char* place, float held = 0.3F) {
    play.Press("Content/Robot 0/Touch");
    play.Run(held);
    play.Move({-750, 0});
    play.Run(0.6F);
    play.Move(place);
    play.Run(0.1F);
    play.Release();
  }
  void CarryRobotToFirstField() { CarryRobotTo("Field 0/Field/OpenRoot/Touch"); }

  Driver play{{}, {432, 960}};  // a tall phone
};

TEST_F(ShippedTutorialsTest, WhoFollowsTheFingerHasAFarmThatEarnsAndAFirstReward) {
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::FarmBasicTutorial);
  play.PressBack();
  play.Run(1);
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasAnyActiveWindows());
  EXPECT_TRUE(FollowTheFinger(60));

  const FarmInfoProvider& info = FarmStarter::Of(play.Find("Farm")).Scope().FarmInfoProvider;
  EXPECT_TRUE(info.IsFieldOpen(0));
  EXPECT_GT(info.GetCurFieldUpgradeLevel(0, false), 0);
  EXPECT_EQ(info.GetEndedQuestsNum(), 1);
}

TEST_F(ShippedTutorialsTest, ASlowComputerShowsEachStepOnce) {
  struct Steps : engine::Living {
    std::vector<int> Shown;
    Steps() { VQ::Hear<Events::Tutorials::TutorialChangedStep>(this, &Steps::Note); }
    void Note(const Events::Tutorials::TutorialChangedStep& event) { Shown.push_back(event.StepNum); }
  } steps;
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  for (int taps = 0; taps < 40 && TutorialManager::IsTutorialActive(); ++taps) {
    const auto* finger = play.Find("Tutorials/StepView/Hands/Tap").Get<Pointer>();
    if (finger->IsActiveAndEnabled()) play.Tap(*finger);
    for (int frame = 0; frame < 15; ++frame) play.Step(0.1F);
  }
  EXPECT_THAT(steps.Shown, testing::ElementsAre(0, 1, 2, 3, 4));
}

TEST_F(ShippedTutorialsTest, ItBeginsWhenNoWindowIsInTheWay) {
  auto& windows = VerdalisContext::Instance().WindowManager;
  windows.EnqueueWindow<QuitWindow>();  // while the farm is still coming nearer
  play.Run(4);
  ASSERT_TRUE(windows.HasWindows());
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  play.PressBack();
  play.Run(1);
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::FarmBasicTutorial);
}

// Until then the finger doesn't find the paddock, in which nobody is.
TEST_F(ShippedTutorialsTest, TheFirstRobotIsCarriedToTheFirstField) {
  const auto& pages = play.Find<ScrollRectController>("Farm/Main");
  const auto swipe = [&] {
    play.Drag({300, -600}, {-300, -600});
    play.Run(1);
    return pages.Page();
  };
  Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::FarmBasicTutorial));
  play.Run(3);
  play.Tap("OpenFieldSoftButton");
  const auto robot = Player<RobotsController>().GenerateRobotState(1);
  Player<RobotsController>().TryAddRobotState(robot);
  play.Run(1);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  EXPECT_EQ(swipe(), 0);
  EXPECT_FALSE(play.Find("Field 0/Field/OpenRoot/Hud/RobotSign/Button").IsActive());  // nor calls him with a tap
  play.Tap("TryStartButton");
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }, 20));

  GoToThePaddock();
  CarryRobotToFirstField();
  EXPECT_TRUE(Player<GameplayController>().IsFieldAutomated({0, 0}, 0));
  for (int reading = 0; reading < 2; ++reading) {
    EXPECT_EQ(TutorialManager::CurrentStep(), 2 + reading);
    play.Run(0.5F);
    play.Tap({0, 0});
  }
  play.Run(1);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  EXPECT_TRUE(pages.IsActive());
  EXPECT_EQ(swipe(), 1);
  play.PressBack();
  play.Run(1);
  EXPECT_EQ(pages.Page(), 0);
}

TEST_F(ShippedTutorialsTest, AFirstRobotThatIsLetGoAnywhereElseIsLookedForInThePaddock) {
  MeetTheFirstRobot();
  for (const char* place : {"Switcher", "MachinePlaces/Market", "MachinePlaces/Barn"}) {
    CarryRobotTo(place);
    play.Run(1.2F);
    EXPECT_EQ(TutorialManager::CurrentStep(), 0) << place;
    GoToThePaddock();
  }
  CarryRobotToFirstField();
  EXPECT_EQ(TutorialManager::CurrentStep(), 2);
}

TEST_F(ShippedTutorialsTest, TheFirstRobotHasToBeHeldAsAllOthersLater) {
  MeetTheFirstRobot();
  CarryRobotTo("Field 0/Field/OpenRoot/Touch", 0);
  play.Run(1);
  EXPECT_EQ(TutorialManager::CurrentStep(), 1);
  EXPECT_TRUE(play.Find("Content/Robot 0/Touch").IsActive());
  CarryRobotToFirstField();
  EXPECT_EQ(TutorialManager::CurrentStep(), 2);
}

TEST_F(ShippedTutorialsTest, ARobotLearnsAsSoonAsThereAreTokensForIt) {
  const auto robot = ComeWithARobotWithoutTokens();
  auto& tokens = Player<BalanceController>().MetaBalanceController;
  tokens.AddMetaSoft(50);
  play.Step();
  ASSERT_EQ(TutorialManager::CurTutorialName(), TutorialManager::ShopUnlockingTutorial);
  EXPECT_FALSE(FollowTheFinger(8));
  EXPECT_EQ(robot->Level, 2);
  EXPECT_EQ(tokens.MetaSoft(), 0);
  EXPECT_EQ(robot->AbilityStates.size(), 1u);
  play.Tap({0, 0});
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  EXPECT_TRUE(FarmStarter::Of(play.Find("Farm")).Scope().FarmInfoProvider.IsShopUnlocked());
}

TEST_F(ShippedTutorialsTest, ARobotThatWantsATapHearsASlowFingerToo) {
  ComeWithARobotWithoutTokens();
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(50);
  play.Step();
  GoToThePaddock();
  play.Press("Content/Robot 0/Touch");
  play.Run(0.6F);
  play.Release();
  play.Run(1);
  EXPECT_EQ(TutorialManager::CurrentStep(), 2);
}

TEST_F(ShippedTutorialsTest, WhoReadsSlowlyAndTapsWhatIsSaidGoesOnLearning) {
  ComeWithARobotWithoutTokens();
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(50);
  play.Run(6);
  for (const char* spoken : {"StepView/Bubble/Place/Text", "StepView/Speaker/Place/OldManRobot"}) {
    play.Tap(spoken);
    play.Run(0.5F);
    EXPECT_TRUE(TutorialManager::IsTutorialActive()) << spoken;
  }
  play.Tap({0, 1200});  // the sky
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
}

TEST_F(ShippedTutorialsTest, WhoClosesTheGameWhileTheRobotLearnsFindsTheShopOpen) {
  ComeWithARobotWithoutTokens();
  const auto isOpen = [&] { return FarmStarter::Of(play.Find("Farm")).Scope().FarmInfoProvider.IsShopUnlocked(); };
  EXPECT_FALSE(isOpen());
  Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::ShopUnlockingTutorial));  // it began
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(5);
  EXPECT_TRUE(isOpen());
}

TEST_F(ShippedTutorialsTest, WhatWaitsOnTheFarmDoesNotBeginOnTheMap) {
  ComeWithARobotWithoutTokens();
  auto& loading = VerdalisContext::Instance().LoadingService;
  loading.LoadScene("WorldMap");
  play.Run(5);
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(50);
  play.Step();
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  loading.LoadScene("Farm_Earth");
  play.Run(8);
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::ShopUnlockingTutorial);
}

TEST_F(ShippedTutorialsTest, RobotsAreCalledToTheNextLevelsFirstField) {
  for (const std::string& each : Player<DefsController>().Tutorials())
    if (!TutorialManager::IsOneOf(TutorialManager::DropAreaTutorials, each) &&
        !Player<TutorialController>().IsTutorialStateFinished(each))
      Player<TutorialController>().SetTutorialCompleted(each);
  play.Run(3);
  Player<RobotsController>().TryAddRobotState(Player<RobotsController>().GenerateRobotState(1));
  Player<GameplayController>().SetCurLevelId({0, 1});
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(6);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  play.Tap("OpenFieldSoftButton");
  ASSERT_TRUE(TutorialManager::IsTutorialActive());
  GoToThePaddock();
  CarryRobotToFirstField();
  EXPECT_TRUE(Player<GameplayController>().IsFieldAutomated({0, 1}, 0));
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
}

TEST_F(ShippedTutorialsTest, TheFirstFairIsShownAndItsWinnerIsCongratulated) {
  for (const std::string& each : Player<DefsController>().Tutorials())
    if (!each.starts_with("Robot") && !Player<TutorialController>().IsTutorialStateFinished(each))
      Player<TutorialController>().SetTutorialCompleted(each);
  play.Run(3);
  const auto robot = Player<RobotsController>().GenerateRobotState(10);
  Player<RobotsController>().TryAddRobotState(robot);
  Player<GameplayController>().SetCurLevelId({0, 2});
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(6);
  play.Tap("OpenFieldSoftButton");
  play.Run(1);
  FarmStarter::Of(play.Find("Farm")).Scope().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  play.Run(1);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());  // first the level's reward
  play.Tap("TakeRewardButton");
  play.Run(2);
  play.Tap("ChestImage");
  play.Run(6);
  play.Tap("ContinueButton");
  play.Run(0.1F);
  FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper.TryShowShopWindow();  // he is quick
  play.Run(2);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  play.PressBack();

  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::RobotFairOpenTutorial);
  play.Run(2);
  const Spot button("NextLevelButton");
  play.Drag(button, button.World - engine::Vector2{400, 0});
  play.Run(1);
  EXPECT_EQ(play.Find<ScrollRectController>("Farm/Main").Page(), 0);
  EXPECT_TRUE(FollowTheFinger(10));
  play.Run(1);
  const auto& windows = VerdalisContext::Instance().WindowManager;
  auto* choice = windows.Current<PlayerRobotsWindow>();
  ASSERT_TRUE(choice);
  play.Tap(*choice->PlayerRobotsList[0]);
  play.Tap("SelectAndCloseWindow");
  play.Run(1);
  play.Find<RobotFairWindow>("RobotFairWindow").PlayerRobot->Points = 100;
  play.Tap("BattleButton");
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::RobotFairWinTutorial);
  for (int reading = 0; reading < 2; ++reading) {
    EXPECT_FALSE(windows.Current<RobotFairWinWindow>());
    play.Run(0.5F);
    play.Tap({0, 0});
  }
  play.Run(1);
  EXPECT_TRUE(windows.Current<RobotFairWinWindow>());
}

TEST_F(ShippedTutorialsTest, WhoQuitsOnTheRewardIsStillShownTheFirstFairAndCongratulatedThere) {
  for (const std::string& each : Player<DefsController>().Tutorials())
    if (!each.starts_with("Robot") && !Player<TutorialController>().IsTutorialStateFinished(each))
      Player<TutorialController>().SetTutorialCompleted(each);
  play.Run(3);
  const auto robot = Player<RobotsController>().GenerateRobotState(10);
  Player<RobotsController>().TryAddRobotState(robot);
  Player<GameplayController>().SetCurLevelId({0, 2});
  const auto visitFarm = [this] {
    VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
    play.Run(6);
  };
  const auto farm = [this]() -> FarmScope& { return FarmStarter::Of(play.Find("Farm")).Scope(); };
  visitFarm();
  play.Tap("OpenFieldSoftButton");
  play.Run(1);
  farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  farm().FarmManager.TrySetLevelRewardTakenState();
  visitFarm();
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::RobotFairOpenTutorial);
  EXPECT_TRUE(FollowTheFinger(10));

  farm().FarmManager.TrySetFairCompleteState(true);  // and again in the middle of the fight
  farm().FarmManager.TrySetFairWonState(true);
  visitFarm();
  play.Find<engine::ScrollArea>("Farm/Main").SetVerticalPosition(0);
  play.Tap("NextLevelButton");
  play.Run(1);
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::RobotFairWinTutorial);
  for (int reading = 0; reading < 2; ++reading) {
    EXPECT_FALSE(CurrentWindow<RobotFairWinWindow>());
    play.Run(0.5F);
    play.Tap({0, 0});
  }
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<RobotFairWinWindow>());
}

TEST_F(ShippedTutorialsTest, AFingerPointsAtARewardThatNobodyTakes) {
  Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::FarmBasicTutorial));
  play.Run(3);
  play.Tap("OpenFieldSoftButton");
  FarmStarter::Of(play.Find("Farm")).Scope().FarmManager.FarmQuestsManager().CompleteAllActiveQuests();
  const auto points = [this] { return play.Find("TutorialFieldNotification/Pointer").IsActive(); };
  play.Run(9);
  EXPECT_FALSE(points());
  play.Run(1.5F);
  EXPECT_TRUE(points());
  play.Tap("InstrumentRoot/CompleteButton");
  play.Step();
  EXPECT_FALSE(points());
}

}  // namespace
}  // namespace Verdalis
