#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using namespace AbilityNames;
using testing::ElementsAre;

using Place = RobotInstalledPlaceType;

struct RobotInfoProviderTest : FarmTest {
  const RobotInfoProvider& Robots = Info->RobotInfoProvider;

  RobotInfoProviderTest() {
    RobotRules.Levels.resize(5, {.Meta = 10});
    RobotRules.RobotsFairInfo.MaxRobotWins = 3;
  }
};

TEST_F(RobotInfoProviderTest, WorkersAreFoundWhereTheyWork) {
  for (const char* name : {"Rox", "Boy", "Tik", "Idle"}) AddRobot(name);
  Open({"Rox", "farmer", ""});
  Progress().TrySetRobotOnTruck(Level, "Boy");
  Progress().TrySetRobotOnConveyor(Level, "Tik");

  struct {
    const char* Name;
    Place ExpectedPlace;
    int Field;
  } const cases[] = {{"Rox", Place::Field, 0},     {"farmer", Place::Field, 1},  {"Boy", Place::Truck, -1},
                     {"Tik", Place::Conveyor, -1}, {"Idle", Place::Unknown, -1}, {"", Place::Unknown, -1}};
  for (const auto& each : cases) {
    EXPECT_EQ(Robots.GetRobotPlace(each.Name), each.ExpectedPlace) << each.Name;
    EXPECT_EQ(Robots.GetRobotCurFieldIndex(each.Name), each.Field) << each.Name;
  }
  EXPECT_THAT(Robots.GetPlacedWorkerNames(), ElementsAre("Rox", "Tik", "Boy"));
  EXPECT_EQ(Robots.GetCurFieldRobotName(1, true), "farmer");
  EXPECT_EQ(Robots.GetCurFieldRobotName(1, false), "");
  EXPECT_EQ(Robots.GetRobotOnPreviousField("farmer")->RobotName, "Rox");
  EXPECT_EQ(Robots.GetRobotOnNextField("Rox"), nullptr);
}

TEST_F(RobotInfoProviderTest, NeighboursBoostTheFieldBetweenThem) {
  AddRobot("Left", 1,
           {{IncomeBoostOnNeighboursFields, 1.2F},
            {SpeedBoostOnNeighboursFields, 1.5F},
            {NeighboursFieldsUpgradeWhileWorkingOnPlace, 2}});
  AddRobot("Middle", 1, {{"field_upgrade_while_working_on_field", 4}, {"all_upgrade_while_working", 7}});
  AddRobot("Right", 1, {{IncomeBoostOnNeighboursFields, 1.5F}, {NeighboursFieldsUpgradeWhileWorkingOnPlace, 3}});
  Open({"Left", "Middle", "Right"});

  EXPECT_EQ(Robots.GetRobotIncomeMult("Middle"), 1.2F * 1.5F);
  EXPECT_EQ(Robots.GetRobotIncomeMult("Left"), 1);
  EXPECT_EQ(Robots.GetRobotSpeedMultiplier("Middle"), 1.5F);
  EXPECT_EQ(Robots.GetFieldUpgradeBonusFromRobot("Middle"), 2 + 3 + 4);
  EXPECT_EQ(Robots.GetFieldUpgradeBonusFromRobot("Left"), 0);

  Progress().TrySetRobot(Level, 1, "farmer");
  EXPECT_EQ(Robots.GetRobotIncomeMult("farmer"), 1.2F * 1.5F);
  EXPECT_EQ(Robots.GetFieldUpgradeBonusFromRobot("farmer"), 0);
  EXPECT_EQ(Robots.GetRobotIncomeMult(""), 1);
}

TEST_F(RobotInfoProviderTest, ARobotsOwnFactorsCountWhereverItWorks) {
  RobotRules.Levels[2] = {.Meta = 10, .BonusSpeedMultiplier = 4, .BonusIncomeMultiplier = 2};
  auto robot = AddRobot("Rox", 1,
                        {{IncomeBoostOnFirstOpenedField, 1.25F},
                         {IncomeBoostOnLastOpenedField, 1.5F},
                         {"income_and_speed_boost", 2, {}},
                         {"income_boost", 1.25F},
                         {"truck_speed_boost", 50}});
  robot->Income = 0.5F;
  robot->Speed = 3;
  EXPECT_EQ(Robots.GetRobotIncomeMultAtLevel("Rox", 3), 0.5F * 2 * 2 * 1.25F);
  EXPECT_EQ(Robots.GetRobotSpeedMultiplier("Rox", 2), 3 * 4 * 2);
  Open({"Rox"});
  EXPECT_EQ(Robots.GetRobotIncomeMultAtLevel("Rox", 3), 0.5F * 2 * 2 * 1.25F * 1.25F * 1.5F);
  Open({"Rox", ""});
  EXPECT_EQ(Robots.GetRobotIncomeMultAtLevel("Rox", 3), 0.5F * 2 * 2 * 1.25F * 1.25F);
}

TEST_F(RobotInfoProviderTest, TheFarmHasOnlyActiveAbilities) {
  const std::vector<Ability> boosts = {{"truck_and_conveyor_speed_boost", 1.5F, {Place::Truck}},
                                       {"truck_and_conveyor_storage_boost", 1.25F, {Place::Truck}},
                                       {AllUpgradesPriceDown, 1.25F, {Place::Truck}},
                                       {TruckPriceDownAbility, 1.5F, {Place::Truck}},
                                       {FieldPriceDownAbility, 1.75F, {}},
                                       {"all_upgrade_while_working", 2, {Place::Truck, Place::Conveyor}}};
  for (const char* name : {"Truck", "Conveyor", "Field", "Idle"}) AddRobot(name, 1, boosts);
  AddRobot("Unplaced", 1, {{"all_upgrade_while_working", 100, {Place::Unknown}}});
  auto all = [&] {
    return std::vector<float>{Robots.GetTruckSpeedRobotMultiplier(),
                              Robots.GetConveyorSpeedRobotMultiplier(),
                              Robots.GetTotalTruckStorageBonusFromRobots(),
                              Robots.GetTotalConveyorStorageBonusFromRobots(),
                              Robots.GetTruckUpgradePriceMultiplier(),
                              Robots.GetConveyorUpgradePriceMultiplier(),
                              static_cast<float>(Robots.GetTotalUpgradeBonusFromRobots(Place::Field)),
                              static_cast<float>(Robots.GetTotalUpgradeBonusFromRobots(Place::Truck))};
  };
  EXPECT_THAT(all(), ElementsAre(1, 1, 1, 1, 1, 1, 0, 0));

  Open({"Field", "farmer"});
  Progress().TrySetRobotOnTruck(Level, "Truck");
  Progress().TrySetRobotOnConveyor(Level, "Conveyor");
  EXPECT_THAT(all(), ElementsAre(1.5F, 1.5F, 1.25F, 1.25F, 0.375F, 0.75F, 4, 4));
  EXPECT_EQ(Robots.GetFieldPriceMultiplierFromRobot(0), 0.75F * 0.25F);
  EXPECT_EQ(Robots.GetFieldPriceMultiplierFromRobot(1), 0.75F);
}

TEST_F(RobotInfoProviderTest, StorageBoostsAddUpAndPricesStayBetweenNothingAndFull) {
  AddRobot("Truck", 1,
           {{"truck_storage_boost", 1.25F, {Place::Truck}},
            {"truck_and_conveyor_storage_boost", 1.5F, {Place::Truck}},
            {TruckPriceDownAbility, 0.5F, {Place::Truck}}});
  AddRobot("Conveyor", 1,
           {{"conveyor_storage_boost", 0.75F, {Place::Conveyor}}, {ConveyorPriceDownAbility, 3, {Place::Conveyor}}});
  Progress().TrySetRobotOnTruck(Level, "Truck");
  EXPECT_EQ(Robots.GetTotalTruckStorageBonusFromRobots(), 1.75F);
  EXPECT_EQ(Robots.GetTruckUpgradePriceMultiplier(), 1);
  Progress().TrySetRobotOnTruck(Level, "");
  Progress().TrySetRobotOnConveyor(Level, "Conveyor");
  EXPECT_EQ(Robots.GetTotalConveyorStorageBonusFromRobots(), 1);
  EXPECT_EQ(Robots.GetConveyorUpgradePriceMultiplier(), 0);
}

TEST_F(RobotInfoProviderTest, AChampionIsWorthTwiceItsMeta) {
  RobotRules.DecompileRobotInfo.MinimalMetaFromRobot = 7;
  auto robot = AddRobot("Rox", 1, {{IncreaseMetaOnRobotDestroyAbility, 1.1F, {}}});
  EXPECT_EQ(Robots.GetRobotDecompileMeta("Rox"), 8);
  robot->FairWins = 3;
  EXPECT_EQ(Robots.GetRobotDecompileMeta("Rox"), 16);
}

TEST_F(RobotInfoProviderTest, NewAbilitiesCountAtOnce) {
  auto robot = AddRobot("Rox");
  Player<RobotsController>().TryAddAbility(*robot, MakeAbility({"income_boost", 2}));
  EXPECT_EQ(Robots.GetRobotIncomeMult("Rox"), 2);
  AddRobot("Boy", 1, {{"income_boost", 3}});
  EXPECT_EQ(Robots.GetRobotIncomeMult("Boy"), 3);
}

TEST_F(RobotInfoProviderTest, GatesCountLevelsFromOne) {
  Defs.CommonInfo.MaxLevelWithoutRobotUpgrade = 1;
  Defs.CommonInfo.MaxRobotBonusDisabledGameplayLevel = 0;
  EXPECT_FALSE(Robots.IsRobotUpgradeUnlocked());
  EXPECT_TRUE(Robots.CanUseRobotAbilities());
  Progress().SetCurLevelId(NextLevel);
  EXPECT_TRUE(Robots.IsRobotUpgradeUnlocked());
}

}  // namespace
}  // namespace Verdalis
