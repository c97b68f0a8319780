#include "tests/game/robots/RobotsOnFarm.h"

namespace Verdalis {
namespace {

using namespace AbilityNames;
using testing::ElementsAre;

struct RobotInfoProviderTest : RobotsOnFarm {
  RobotInfoProvider Info{Gameplay, Defs, Robots};
};

TEST_F(RobotInfoProviderTest, WorkersAreFoundWhereTheyWork) {
  for (const char* name : {"Rox", "Boy", "Tik", "Idle"}) Add(name);
  PutOnFields({"Rox", "farmer", ""});
  Gameplay.TrySetRobotOnTruck(First, "Boy");
  Gameplay.TrySetRobotOnConveyor(First, "Tik");

  struct {
    const char* Name;
    Place ExpectedPlace;
    int Field;
  } const cases[] = {{"Rox", Place::Field, 0},     {"farmer", Place::Field, 1},  {"Boy", Place::Truck, -1},
                     {"Tik", Place::Conveyor, -1}, {"Idle", Place::Unknown, -1}, {"", Place::Unknown, -1}};
  for (const auto& each : cases) {
    EXPECT_EQ(Info.GetRobotPlace(each.Name), each.ExpectedPlace) << each.Name;
    EXPECT_EQ(Info.GetRobotCurFieldIndex(each.Name), each.Field) << each.Name;
  }
  EXPECT_THAT(Info.GetPlacedWorkerNames(), ElementsAre("Rox", "Tik", "Boy"));
  EXPECT_EQ(Info.GetCurFieldRobotName(1, true), "farmer");
  EXPECT_EQ(Info.GetCurFieldRobotName(1, false), "");
  EXPECT_EQ(Info.GetRobotOnPreviousField("farmer")->RobotName, "Rox");
  EXPECT_EQ(Info.GetRobotOnNextField("Rox"), nullptr);
}

TEST_F(RobotInfoProviderTest, NeighboursBoostTheFieldBetweenThem) {
  Add("Left", {{IncomeBoostOnNeighboursFields, 1.2F},
               {SpeedBoostOnNeighboursFields, 1.5F},
               {NeighboursFieldsUpgradeWhileWorkingOnPlace, 2}});
  Add("Middle", {{"field_upgrade_while_working_on_field", 4}, {"all_upgrade_while_working", 7}});
  Add("Right", {{IncomeBoostOnNeighboursFields, 1.5F}, {NeighboursFieldsUpgradeWhileWorkingOnPlace, 3}});
  PutOnFields({"Left", "Middle", "Right"});

  EXPECT_EQ(Info.GetRobotIncomeMult("Middle"), 1.2F * 1.5F);
  EXPECT_EQ(Info.GetRobotIncomeMult("Left"), 1);
  EXPECT_EQ(Info.GetRobotSpeedMultiplier("Middle"), 1.5F);
  EXPECT_EQ(Info.GetFieldUpgradeBonusFromRobot("Middle"), 2 + 3 + 4);
  EXPECT_EQ(Info.GetFieldUpgradeBonusFromRobot("Left"), 0);

  Gameplay.TrySetRobot(First, 1, "farmer");
  EXPECT_EQ(Info.GetRobotIncomeMult("farmer"), 1.2F * 1.5F);
  EXPECT_EQ(Info.GetFieldUpgradeBonusFromRobot("farmer"), 0);
  EXPECT_EQ(Info.GetRobotIncomeMult(""), 1);
}

TEST_F(RobotInfoProviderTest, ARobotsOwnFactorsCountWhereverItWorks) {
  RobotRules.Levels[2] = {.Meta = 10, .BonusSpeedMultiplier = 4, .BonusIncomeMultiplier = 2};
  auto robot = Add("Rox", {{IncomeBoostOnFirstOpenedField, 1.25F},
                           {IncomeBoostOnLastOpenedField, 1.5F},
                           {"income_and_speed_boost", 2, {}},
                           {"income_boost", 100},  // the second of its kind
                           {"truck_speed_boost", 50}});
  robot->Income = 0.5F;
  robot->Speed = 3;
  EXPECT_EQ(Info.GetRobotIncomeMultAtLevel("Rox", 3), 0.5F * 2 * 2);
  EXPECT_EQ(Info.GetRobotSpeedMultiplier("Rox", 2), 3 * 4 * 2);
  PutOnFields({"Rox"});
  EXPECT_EQ(Info.GetRobotIncomeMultAtLevel("Rox", 3), 0.5F * 2 * 2 * 1.25F * 1.5F);
  PutOnFields({"Rox", ""});
  EXPECT_EQ(Info.GetRobotIncomeMultAtLevel("Rox", 3), 0.5F * 2 * 2 * 1.25F);
}

TEST_F(RobotInfoProviderTest, TheFarmHasOnlyActiveAbilities) {
  const std::vector<Ability> boosts = {{"truck_and_conveyor_speed_boost", 1.5F, {Place::Truck}},
                                       {"truck_and_conveyor_storage_boost", 1.25F, {Place::Truck}},
                                       {AllUpgradesPriceDown, 1.25F, {Place::Truck}},
                                       {TruckPriceDownAbility, 1.5F, {Place::Truck}},
                                       {FieldPriceDownAbility, 1.75F, {}},
                                       {"all_upgrade_while_working", 2, {Place::Truck, Place::Conveyor}}};
  for (const char* name : {"Truck", "Conveyor", "Field", "Idle"}) Add(name, boosts);
  Add("Unplaced", {{"all_upgrade_while_working", 100, {Place::Unknown}}});
  auto all = [&] {
    return std::vector<float>{Info.GetTruckSpeedRobotMultiplier(),
                              Info.GetConveyorSpeedRobotMultiplier(),
                              Info.GetTotalTruckStorageBonusFromRobots(),
                              Info.GetTotalConveyorStorageBonusFromRobots(),
                              Info.GetTruckUpgradePriceMultiplier(),
                              Info.GetConveyorUpgradePriceMultiplier(),
                              static_cast<float>(Info.GetTotalUpgradeBonusFromRobots(ObjectTypeForUpgrade::AllField)),
                              static_cast<float>(Info.GetTotalUpgradeBonusFromRobots(ObjectTypeForUpgrade::Truck))};
  };
  EXPECT_THAT(all(), ElementsAre(1, 1, 1, 1, 1, 1, 0, 0));

  PutOnFields({"Field", "farmer"});
  Gameplay.TrySetRobotOnTruck(First, "Truck");
  Gameplay.TrySetRobotOnConveyor(First, "Conveyor");
  EXPECT_THAT(all(), ElementsAre(1.5F, 1.5F, 1.25F, 1.25F, 0.375F, 0.75F, 4, 4));
  EXPECT_EQ(Info.GetFieldPriceMultiplierFromRobot(0), 0.75F * 0.25F);
  EXPECT_EQ(Info.GetFieldPriceMultiplierFromRobot(1), 0.75F);
}

TEST_F(RobotInfoProviderTest, StorageBoostsAddUpAndPricesStayBetweenNothingAndFull) {
  Add("Truck", {{"truck_storage_boost", 1.25F, {Place::Truck}},
                {"truck_and_conveyor_storage_boost", 1.5F, {Place::Truck}},
                {TruckPriceDownAbility, 0.5F, {Place::Truck}}});
  Add("Conveyor",
      {{"conveyor_storage_boost", 0.75F, {Place::Conveyor}}, {ConveyorPriceDownAbility, 3, {Place::Conveyor}}});
  Gameplay.TrySetRobotOnTruck(First, "Truck");
  EXPECT_EQ(Info.GetTotalTruckStorageBonusFromRobots(), 1.75F);
  EXPECT_EQ(Info.GetTruckUpgradePriceMultiplier(), 1);
  Gameplay.TrySetRobotOnTruck(First, "");
  Gameplay.TrySetRobotOnConveyor(First, "Conveyor");
  EXPECT_EQ(Info.GetTotalConveyorStorageBonusFromRobots(), 1);
  EXPECT_EQ(Info.GetConveyorUpgradePriceMultiplier(), 0);
}

TEST_F(RobotInfoProviderTest, AChampionIsWorthTwiceItsMeta) {
  RobotRules.DecompileRobotInfo.MinimalMetaFromRobot = 7;
  auto robot = Add("Rox", {{IncreaseMetaOnRobotDestroyAbility, 1.1F, {}}});
  EXPECT_EQ(Info.GetRobotDecompileMeta("Rox"), 8);
  robot->FairWins = 3;
  EXPECT_EQ(Info.GetRobotDecompileMeta("Rox"), 16);
}

TEST_F(RobotInfoProviderTest, NewAbilitiesCountAtOnce) {
  auto robot = Add("Rox");
  Robots.TryAddAbility(*robot, Make({"income_boost", 2}));
  EXPECT_EQ(Info.GetRobotIncomeMult("Rox"), 2);
  Add("Boy", {{"income_boost", 3}});
  EXPECT_EQ(Info.GetRobotIncomeMult("Boy"), 3);
}

TEST_F(RobotInfoProviderTest, GatesCountLevelsFromOne) {
  DefsRules.CommonInfo.MaxLevelWithoutRobotUpgrade = 1;
  DefsRules.CommonInfo.MaxRobotBonusDisabledGameplayLevel = 0;
  EXPECT_FALSE(Info.IsRobotUpgradeUnlocked());
  EXPECT_TRUE(Info.CanUseRobotAbilities());
  Gameplay.SetCurLevelId(Last);
  EXPECT_TRUE(Info.IsRobotUpgradeUnlocked());
}

}  // namespace
}  // namespace Verdalis
