#include "game/events/RobotEvents.h"
#include "game/farm/RobotPlacers.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using Place = RobotInstalledPlaceType;

struct RobotsManagerTest : FarmTest {
  RobotsManagerTest() {
    Enter();
    for (const char* name : {"A", "B", "C"}) AddRobot(name, 1);
    Scene->TryOpenFieldSoft(0);
    Scene->TryOpenFieldSoft(1);
    VQ::EventManager::Subscribe<Events::RobotDropped>(this, {this, &RobotsManagerTest::OnDropped});
  }
  RobotsManager& Robots() { return Scene->RobotsManager(); }
  static std::string WorkerOf(int field) { return Progress().GetFieldRobotName(Level, field); }
  // Of the fields, the truck and the conveyors.
  static std::vector<std::string> Workers() {
    std::vector<std::string> workers;
    for (int field = 0; field < 3; ++field) workers.push_back(WorkerOf(field));
    workers.push_back(Progress().GetTruckRobotName(Level));
    workers.push_back(Progress().GetConveyorRobotName(Level));
    return workers;
  }
  void OnDropped(const Events::RobotDropped& event) { Asked.push_back(engine::Print(event.AreaType)); }
};

TEST_F(RobotsManagerTest, TheFarmerWorksOnTheFirstFieldWithoutRobot) {
  EXPECT_THAT(Workers(), ElementsAre("farmer", "", "", "", ""));
  Robots().TryAutomateField("A", 0);
  EXPECT_THAT(Workers(), ElementsAre("A", "farmer", "", "", ""));
  Robots().TryAutomateField("B", 1);
  EXPECT_THAT(Workers(), ElementsAre("A", "B", "", "", ""));
  Scene->TryOpenFieldSoft(2);
  EXPECT_THAT(Workers(), ElementsAre("A", "B", "farmer", "", ""));
  Robots().TryRemoveFromOldPlace("A");
  EXPECT_THAT(Workers(), ElementsAre("farmer", "B", "", "", ""));
}

TEST_F(RobotsManagerTest, ARobotLeavesItsOldPlaceAndTheOneThatWasThere) {
  Robots().TryAutomateTruck("A");
  Robots().TryAutomateConveyor("B");
  EXPECT_THAT(Workers(), ElementsAre("farmer", "", "", "A", "B"));
  Robots().TryAutomateField("A", 0);
  EXPECT_THAT(WhatWasAsked(), ElementsAre("Truck"));
  EXPECT_THAT(Workers(), ElementsAre("A", "farmer", "", "", "B"));
  Robots().TryAutomateConveyor("C");
  EXPECT_THAT(Workers(), ElementsAre("A", "farmer", "", "", "C"));
  Robots().TryAutomateField("farmer", 0);
  EXPECT_THAT(Workers(), ElementsAre("farmer", "", "", "", "C"));
  Robots().TryAutomateField("", 0);
  Robots().TryAutomateField("A", -1);
  Robots().TryAutomateTruck("");
  Robots().TryRemoveFromOldPlace("");
  EXPECT_THAT(Workers(), ElementsAre("farmer", "", "", "", "C"));
}

TEST_F(RobotsManagerTest, ADropDependsOnWhereItEnds) {
  FieldPlacer toField(Robots(), *this, *Info);
  PaddockPlacer toPaddock(Robots());
  FarmerChairPlacer toChair(Robots(), *Info);
  TruckPlacer toTruck(Robots());
  ConveyorPlacer toConveyor(Robots());

  toField.PlaceObject({"A", AreaType::Paddock}, 1);
  toField.PlaceObject({"A", AreaType::Field, 1}, 1);
  toField.PlaceObject({"B", AreaType::Paddock}, 1);  // only when the player agrees
  EXPECT_THAT(WhatWasAsked(), ElementsAre("replace 1 by B"));
  EXPECT_THAT(Workers(), ElementsAre("farmer", "A", "", "", ""));
  toTruck.PlaceObject({"B", AreaType::Paddock}, -1);
  toTruck.PlaceObject({"B", AreaType::Truck}, -1);
  toConveyor.PlaceObject({"C", AreaType::Paddock}, -1);
  toPaddock.PlaceObject({"C", AreaType::Paddock}, -1);
  EXPECT_THAT(Workers(), ElementsAre("farmer", "A", "", "B", "C"));
  toField.PlaceObject({"farmer", AreaType::Field, 0}, 1);
  toPaddock.PlaceObject({"C", AreaType::Conveyor}, -1);
  EXPECT_THAT(Workers(), ElementsAre("farmer", "", "", "B", ""));
  toChair.PlaceObject({"farmer", AreaType::Field, 0}, -1);  // there is work left
  EXPECT_THAT(Workers(), ElementsAre("farmer", "", "", "B", ""));
}

TEST_F(RobotsManagerTest, AMachineOfAnOldGameRunsByItselfOnceThatIsPaid) {
  Farm.FarmInfo.TruckInfo.ManagerPrice = 300;
  Progress().GetTruckState(Level)->IsAutomated = false;
  Soft().AddSoft(Level, 299);
  EXPECT_FALSE(Robots().TryAutomate(AreaType::Truck));
  EXPECT_FALSE(Scene->Truck().IsAutomated());
  Soft().AddSoft(Level, 301);
  EXPECT_TRUE(Robots().TryAutomate(AreaType::Truck));
  EXPECT_TRUE(Scene->Truck().IsAutomated());
  EXPECT_FALSE(Robots().TryAutomate(AreaType::Truck));
  EXPECT_EQ(TakeErrors().size(), 1U);
  EXPECT_EQ(Money(), 300);
}

TEST_F(RobotsManagerTest, ARobotIsRaisedForTokensAndLeavesSomeWhenItGoes) {
  RobotRules.Levels = {{.Meta = 0}, {.Meta = 50}, {.Meta = 90}};
  RobotRules.DecompileRobotInfo = {1, 5};
  MetaSoft().AddMetaSoft(60);
  EXPECT_FALSE(Robots().TryRaise("A", 2));
  EXPECT_FALSE(Robots().TryRaise("Nobody", 1));
  EXPECT_EQ(MetaSoft().MetaSoft(), 60);
  EXPECT_TRUE(Robots().TryRaise("A", 1));
  EXPECT_EQ(MetaSoft().MetaSoft(), 10);
  EXPECT_FALSE(Robots().CanRaise("A", 1));

  Robots().TryAutomateField("A", 0);
  EXPECT_TRUE(Robots().TryDismantle("A"));
  EXPECT_FALSE(Robots().TryDismantle("A"));
  EXPECT_EQ(MetaSoft().MetaSoft(), 60);
  EXPECT_EQ(WorkerOf(0), "farmer");
  LevelInfo().Quests = {Quest(QuestType::AutomateAllOpenedFields, 2)};
  EXPECT_FALSE(Robots().TryDismantle("B")) << "the quest needs both that are left";
}

TEST_F(RobotsManagerTest, AfterTheLastFairNobodyIsRaised) {
  RobotRules.Levels = {{.Meta = 0}, {.Meta = 50}};
  Farm.FarmInfo.Regions[0].Levels[1].Quests = {Quest(QuestType::AutomateAllOpenedFields, 3)};
  MetaSoft().AddMetaSoft(60);
  Progress().SetCurLevelId(NextLevel);
  Enter();
  EXPECT_TRUE(Robots().CanRaise("A", 1));
  EXPECT_FALSE(Robots().TryDismantle("A"));
  Progress().GetLevelState(NextLevel)->RobotFairState.IsPrizeTaken = true;
  EXPECT_FALSE(Robots().TryRaise("A", 1));
  EXPECT_EQ(MetaSoft().MetaSoft(), 60);
  EXPECT_FALSE(Robots().TryDismantle("A")) << "the levels of an update will want him";
}

// An ability that gives the truck two levels a minute.
struct TimedAbilityTest : RobotsManagerTest {
  TimedAbilityTest() {
    Player<RobotsController>().GetRobotState("A")->AddAbilityState(
        MakeAbility({"timed_upgrade_truck_ability", 2, {Place::Truck}}));
  }
  static int Levels() { return Progress().GetTruckUpgradeLevel(Level); }
};

TEST_F(TimedAbilityTest, RunsWhereItWorksAndWhileThePlayerIsAway) {
  Robots().TryAutomateField("A", 0);
  for (int frame = 0; frame < 300; ++frame) Frame(0.3F);
  EXPECT_EQ(Levels(), 0);
  Robots().TryAutomateTruck("A");
  for (int frame = 0; frame < 300; ++frame) Frame(0.3F);
  EXPECT_EQ(Levels(), 2);
  Restart(120);
  EXPECT_EQ(Levels(), 6);
  BeAway(120);
  EXPECT_EQ(Levels(), 10) << "minimised is as good as closed";
  Robots().TryRemoveFromOldPlace("A");
  for (int frame = 0; frame < 300; ++frame) Frame(0.3F);
  EXPECT_EQ(Levels(), 10);
}

TEST_F(TimedAbilityTest, FreeLevelsFillUpToTheHighestOne) {
  Robots().TryAutomateTruck("A");
  Progress().TryUpgradeTruckToLevel(Level, 28);
  for (int minute = 0; minute < 2; ++minute) {
    BeAway(60);
    EXPECT_EQ(Levels(), 29);
  }
}

// Older saves have abilities that don't know where their robot works.
TEST_F(TimedAbilityTest, RunsAlsoWithoutASavedPlace) {
  Robots().TryAutomateTruck("A");
  std::dynamic_pointer_cast<TimedUpgradeState>(Player<RobotsController>().GetRobotState("A")->AbilityStates[0])
      ->Place = {};
  GameState::Instance().Save();
  Restart();
  for (int frame = 0; frame < 300; ++frame) Frame(0.3F);
  EXPECT_EQ(Levels(), 2);
}

}  // namespace
}  // namespace Verdalis
