#include "game/events/TutorialEvents.h"
#include "game/farm/Field.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/DraggableObjectManager.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/windows/robots/RobotInfoWindow.h"
#include "game/windows/robots/RobotReplaceWindow.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

struct PaddockTest : testing::Test, engine::Living {
  FarmDriver play{"EntryPoint"};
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
  const FarmInfoProvider& Info() { return play.Scope().FarmInfoProvider; }
  std::string WorkerOf(int field) { return Info().GetCurFieldRobotName(field, false); }
  void OnSide(const Events::MainRectScrollSideEnded& event) { sides.push_back(event.Side); }
  std::vector<std::string> sides;
  int Page() { return play.Find<ScrollRectController>("Farm/Main").Page(); }

  // Over the left edge of the screen to the farm.
  void CarryFirstRobotToTheField() {
    if (Page() == 0) play.Tap("ToPaddock");
    play.Run(1);
    play.Press("Content/Robot 0/Touch");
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

// The finger rests for a moment before it moves, as many do.
TEST_F(PaddockTest, ASwipeOverAWorkerMovesTheFarm) {
  play.Press({300, -100});
  play.Run(0.2F);
  for (float x = 200; x > -500; x -= 100) play.Move({x, -100});
  play.Release();
  play.Run(1);
  EXPECT_EQ(Page(), 1);
  EXPECT_TRUE(Info().IsFarmerOnField(0));
}

TEST_F(PaddockTest, ASwipeTellsWhereItEndsAlsoWhenItWasTooShort) {
  VQ::Hear<Events::MainRectScrollSideEnded>(this, &PaddockTest::OnSide);
  for (const float way : {-60, -600, 60, 600}) {
    play.Drag({-way / 2, 0}, {way / 2, 0});
    play.Run(1);
  }
  EXPECT_THAT(sides, testing::ElementsAre("left", "right", "right", "left"));
}

TEST_F(PaddockTest, TheFarmGivesWayALittleAtItsSidesAndNotAtItsSky) {
  const auto& farm = play.Find<engine::ScrollArea>("Farm/Main");
  const float width = farm.Content->Size().X;
  play.Press({-600, 0});
  for (float x = -500; x <= 700; x += 100) play.Move({x, 0});
  play.Step();
  EXPECT_NEAR(farm.Position().X * width, -90, 0.5F);
  play.Release();
  play.Run(1);
  EXPECT_EQ(farm.Position().X, 0);
  play.Press({0, -300});
  for (float y = -200; y <= 300; y += 100) play.Move({0, -y});
  play.Step();
  EXPECT_EQ(farm.Position().Y, 1);
  play.Release();
  for (int frame = 0; frame < 30; ++frame) {
    play.Step();
    EXPECT_EQ(farm.Position().Y, 1);
  }
}

TEST_F(PaddockTest, AQuickHandNeverLeavesTheFarmBetweenTwoPages) {
  const auto place = [this] { return play.Find<engine::ScrollArea>("Farm/Main").Position().X; };
  play.Drag({300, 0}, {-300, 0});
  play.Run(0.1F);
  play.Drag({0, -300}, {0, 0});  // upwards, while the page still turns
  play.Run(1);
  EXPECT_EQ(place(), 1);
  play.Press({-300, 0});
  play.Move({0, 0});
  play.Find<ScrollRectController>("Farm/Main").SetActive(false);  // a tutorial begins
  play.Release();
  play.Run(1);
  EXPECT_EQ(place(), 1);
}

TEST_F(PaddockTest, TheWheelNeverMovesThePagesSideways) {
  auto& robots = Player<RobotsController>();
  while (robots.AllStates().size() < 40) robots.TryAddRobotState(robots.GenerateRobotState(1));
  const auto& farm = play.Find<engine::ScrollArea>("Farm/Main");
  const auto& belts = play.Find<engine::ScrollArea>("Belts/Robots");
  const auto turn = [this](float notches) {
    engine::Input::TurnWheel(notches);
    play.Run(1);
  };
  play.Drag({300, 0}, {200, 0});  // too short for the next page
  play.Run(1);
  turn(3);
  const float top = farm.Position().Y;
  turn(-1);
  EXPECT_LT(farm.Position().Y, top);
  EXPECT_EQ(farm.Position().X, 0);

  play.Drag({300, 0}, {-300, 0});
  play.Run(1);
  play.Drag({-300, 0}, {-400, 0});  // among the robots, and back to them
  play.Run(1);
  turn(-3);
  EXPECT_LT(belts.Position().Y, 1);
  EXPECT_EQ(farm.Position().X, 1);
}

TEST_F(PaddockTest, TheWheelTurnsAsSoonAsTheFarmIsSeen) {
  const auto& farm = play.Find<engine::ScrollArea>("Farm/Main");
  const auto expectTurns = [&] {
    engine::Input::TurnWheel(9);
    play.Run(1);
    const float top = farm.Position().Y;
    engine::Input::TurnWheel(-1);
    play.Run(1);
    EXPECT_LT(farm.Position().Y, top);
  };
  play.Tap("ToPaddock");
  play.Run(1);
  play.Tap("ToPaddock");
  play.Run(0.1F);
  play.Drag({-500, -300}, {-500, 0}, 5);  // on the farm, while the page still turns
  play.Run(1);
  ASSERT_EQ(Page(), 0);
  expectTurns();

  play.Tap("ToPaddock");
  play.Run(1);
  ASSERT_EQ(Page(), 1);
  engine::Screen::SetSize(1280, 800);  // a wider window has room for both pages
  play.Run(1);
  EXPECT_EQ(Page(), 0);
  expectTurns();
}

// How a hand holds a robot: after so many seconds it goes so many units aside. A farm screen is 1530 wide.
TEST_F(PaddockTest, ATapShowsARobotALongPressTakesIt) {
  Player<GameplayController>().SetCurLevelId({0, 3});
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(6);
  play.Tap("ToPaddock");
  play.Run(1);
  const engine::Vector2 robot = Spot("Content/Robot 0/Touch").World;
  auto& dragging = *play.Scope().Dragging;
  const struct {
    float Seconds, Tremble;
    bool IsTaken, IsShown;
  } hands[] = {
      {0.05F, 0, false, true},   // a quick tap
      {0.25F, 20, false, true},  // a slow one that trembles
      {0.5F, 30, true, true},    // held and put back: only looked at
      {0.1F, 90, false, false},  // a swipe that stops on the robot
  };
  for (const auto& hand : hands) {
    SCOPED_TRACE(hand.Seconds);
    play.Press(robot);
    play.Move(robot + engine::Vector2{0, hand.Tremble});
    play.Run(hand.Seconds);
    EXPECT_EQ(dragging.IsActiveDragging(), hand.IsTaken);
    play.Release();
    play.Run(1);
    EXPECT_EQ(VerdalisContext::Instance().WindowManager.Current<RobotInfoWindow>() != nullptr, hand.IsShown);
    play.PressBack();
    play.Run(1);
  }
}

TEST_F(PaddockTest, NobodyIsTakenFromBehindAWindow) {
  play.Press("Field 0/Field/OpenRoot/Touch");
  play.Scope().WindowsHelper.ShowQuitWindow();
  play.Run(0.5F);
  EXPECT_FALSE(play.Scope().Dragging->IsActiveDragging());
  play.Release();
}

TEST_F(PaddockTest, TheFarmStaysWhereAWorkerIsHeldAndMovesOnceHeIsCarriedToItsEdge) {
  DraggableObjectManager& dragging = *play.Scope().Dragging;
  const auto& farm = play.Find<engine::ScrollArea>("Farm/Main");
  const float before = farm.Position().Y;
  const engine::Vector2 low = engine::Screen::Size() * 0.1F;
  dragging.TriggerDrag({WorkerName::Farmer(), AreaType::Field, 0}, low);
  play.Run(0.5F);
  EXPECT_EQ(farm.Position().Y, before);
  dragging.SetObjectPosition(low + engine::Vector2{60, 0});
  play.Run(0.5F);
  EXPECT_LT(farm.Position().Y, before);
  dragging.SetObjectPosition(engine::Screen::Size() * 0.5F);
  dragging.DropRobot();
}

// Without a robot that waits, nothing calls for one.
TEST_F(PaddockTest, ATapOnTheSignOfAPlaceWithoutARobotSendsTheBestOneThere) {
  const char *field = "Field 0/Field/OpenRoot/Hud/RobotSign/Button", *truck = "TruckRobot/Hud/RobotSign/Button",
             *belts = "ConveyorRobot/Hud/RobotSign/Button";
  Player<RobotsController>().GetRobotState(Robots[1])->Level = 4;
  ASSERT_TRUE(Info().IsFarmerOnField(0));
  play.Tap(field);
  play.Run(0.5F);
  EXPECT_EQ(WorkerOf(0), Robots[1]);
  EXPECT_FALSE(play.Find(field).IsActive());
  play.Tap(truck);
  play.Run(0.5F);
  EXPECT_EQ(Info().GetTruckRobotName(), Robots[0]);
  EXPECT_FALSE(play.Find(belts).IsActive());
}

TEST_F(PaddockTest, TheWholeMachineTakesARobot) {
  const struct {
    const char* Where;
    RobotInstalledPlaceType Place;
  } cases[] = {{"Page/Market", RobotInstalledPlaceType::Conveyor},
               {"BarnPlace/BarnRoot", RobotInstalledPlaceType::Truck},
               {"Page/Conveyors", RobotInstalledPlaceType::Conveyor},
               {"Page/Truck", RobotInstalledPlaceType::Truck},
               {"Field 0/Field/RoadPatch", RobotInstalledPlaceType::Truck}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.Where);
    DraggableObjectManager& dragging = *play.Scope().Dragging;
    dragging.TriggerDrag({Robots[0], AreaType::Paddock, 0}, {});
    dragging.SetObjectPosition(engine::Camera::Main()->ToScreen(play.Find(each.Where).Position().Flat()));
    dragging.DropRobot();
    EXPECT_EQ(Info().GetTruckRobotName() == Robots[0], each.Place == RobotInstalledPlaceType::Truck);
    EXPECT_EQ(Info().GetConveyorRobotName() == Robots[0], each.Place == RobotInstalledPlaceType::Conveyor);
  }
}

TEST_F(PaddockTest, TheFarmerRestsOnHisChairUntilHeIsCarriedBack) {
  const auto carry = [this](Spot from, Spot to) {
    play.Press(from);
    play.Run(0.4F);
    play.Move(to);
    play.Run(0.1F);
    play.Release();
    play.Run(0.2F);
  };
  const Spot field = "Field 0/Field/OpenRoot/Touch", chair = "FarmersChair/Touch";
  ASSERT_TRUE(Info().IsFarmerOnField(0));
  carry(field, chair);
  EXPECT_FALSE(Info().HasWorkerOnField(0));
  EXPECT_TRUE(play.Find("FarmersChair/FarmerOnChairAnimationRoot").IsActive());
  carry(chair, field);
  EXPECT_TRUE(Info().IsFarmerOnField(0));

  carry(field, chair);
  EXPECT_TRUE(play.Find("Field 0/Field/OpenRoot/Hud/TryStartHint").IsActive());
  play.Tap(field);  // calls him back
  EXPECT_TRUE(Info().IsFarmerOnField(0));
  EXPECT_TRUE(play.Scope().FarmManager.GetField(0)->IsActive());
}

TEST_F(PaddockTest, OnAWideScreenNoButtonLeadsToWhatIsSeen) {
  EXPECT_TRUE(play.Find<engine::Button>("ToPaddock").IsInteractable());
  engine::Screen::SetSize(1280, 800);
  play.Load("Farm_Earth");
  play.Run(1);
  EXPECT_FALSE(play.Find<engine::Button>("ToPaddock").IsInteractable());
  EXPECT_EQ(play.Find<engine::Group>("ToPaddock").Alpha(), 0);
}

TEST_F(PaddockTest, AnyNumberOfRobotsIsWithinReach) {
  auto& robots = Player<RobotsController>();
  while (robots.AllStates().size() < 40) robots.TryAddRobotState(robots.GenerateRobotState(1));
  play.Tap("ToPaddock");
  play.Run(1);
  EXPECT_TRUE(play.Find("Belts/MoreBelow").IsActive());
  for (int swipe = 0; swipe < 6; ++swipe) {
    play.Drag({0, -700}, {0, 200});
    play.Run(1);
  }
  EXPECT_EQ(Page(), 1);
  EXPECT_FALSE(play.Find("Belts/MoreBelow").IsActive());
  play.Press("Content/Robot 39/Touch");
  play.Run(0.5F);
  EXPECT_EQ(play.Scope().Dragging->ActiveRobotName(), Info().GetRobotsForPaddock()[39]->Name);
}

}  // namespace
}  // namespace Verdalis
