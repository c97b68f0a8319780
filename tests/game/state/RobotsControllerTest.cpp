#include "game/events/RobotEvents.h"
#include "game/records/RewardInfo.h"
#include "game/state/RobotsController.h"
#include "tests/game/state/StateTest.h"
#include "tests/game/state/TestRobots.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Levels 2 to 5 cost 10, 20, 30 and 40.
struct RobotsTest : StateTest {
  RobotsConfig& Config = Configs.Edit<RobotsConfig>();
  TestGenerator* Generator = nullptr;
  RobotsController Robots{*this, *this, [this](const RobotsController&) {
                            auto generator = std::make_unique<TestGenerator>();
                            Generator = generator.get();
                            return generator;
                          }};

  RobotsTest() {
    for (int step = 1; step <= 4; ++step)
      Config.Levels.push_back({10 * step, 1 + 0.1F * static_cast<float>(step), 1 + 0.2F * static_cast<float>(step)});
    Config.AbilityLevels = {1, 3, 3, 5};
    Config.RobotsFairInfo.MaxRobotWins = 3;
    Config.DecompileRobotInfo = {0.5F, 7};
    for (std::string_view name : {"speed_boost", "income_boost", "truck_speed_boost"}) {
      AbilityRangesInfo& ability = Config.AbilitiesContainer.Abilities.emplace_back();
      ability.Name = name;
      ability.FloatParams["n"].Levels = {2};
    }
    Robots.Init();
  }

  std::shared_ptr<RobotState> Add(std::string name, int level) {
    auto robot = std::make_shared<RobotState>(std::move(name));
    robot->Level = level;
    Robots.TryAddRobotState(robot);
    return robot;
  }
  std::shared_ptr<BaseAbilityState> Ability(size_t index, int tier) const {
    return AbilityStateFactory::CreateState(AbilityInfo(Robots.RobotAbilitiesList()[index], 0, tier));
  }
};

TEST_F(RobotsTest, LevelsHaveTheirPriceAndBonus) {
  EXPECT_EQ(Robots.GetRobotMaxLevel(), 5);
  EXPECT_EQ(Robots.GetNeededMeta(1, 4), 60);
  EXPECT_EQ(Robots.GetNeededMeta(4, 99), 40);
  EXPECT_EQ(Robots.GetNeededMeta(4, 4), 0);
  EXPECT_EQ(Robots.GetNeededMeta(2), 10);
  struct {
    int Level;
    float Speed, Income;
  } const cases[] = {{-1, 1, 1},      {0, 1, 1},       {1, 1.1F, 1},   {2, 1.2F, 1.2F},
                     {4, 1.4F, 1.6F}, {5, 1.4F, 1.8F}, {9, 1.4F, 1.8F}};
  for (const auto& each : cases) {
    EXPECT_EQ(Robots.GetBonusSpeedMultiplierByLevel(each.Level), each.Speed) << each.Level;
    EXPECT_EQ(Robots.GetBonusIncomeMultiplierByLevel(each.Level), each.Income) << each.Level;
  }
  EXPECT_THAT(TakeErrors(), ElementsAre("Invalid robot level -1", "Invalid robot level -1"));
}

TEST_F(RobotsTest, AskingForAnUnknownRobotMakesNone) {
  EXPECT_EQ(Robots.GetRobotLevel("Nobody"), 1);
  EXPECT_EQ(Robots.GetRobotBaseSpeed("Nobody"), 1);
  EXPECT_EQ(Robots.GetRobotWinPoints("Nobody"), 0);
  EXPECT_FALSE(Robots.IsMaxedLevel("Nobody"));
  EXPECT_FALSE(Robots.IsRobotChampion("Nobody"));
  EXPECT_TRUE(Robots.CanUpgradeRobot("Nobody"));
  EXPECT_THAT(Robots.GetRobotAbilities("Nobody"), IsEmpty());
  EXPECT_FALSE(Robots.TryUpgradeRobot("Nobody"));
  EXPECT_FALSE(Robots.TryUpgradeRobot("Nobody", 1000));
  EXPECT_FALSE(Robots.TryToRemoveRobot("Nobody"));
  EXPECT_THAT(Robots.AllStates(), IsEmpty());
  EXPECT_THAT(Happened, IsEmpty());

  EXPECT_TRUE(Robots.IsMaxedLevel("farmer"));
  EXPECT_TRUE(Robots.IsRobotChampion(""));
  EXPECT_THAT(TakeErrors(),
              ElementsAre("A robot named Nobody was not found", "IsMaxedRobotLevel. There's no robot with name farmer",
                          "IsMaxedRobotWins. There's no robot with name "));
}

TEST_F(RobotsTest, MetaCurrencyBuysAsManyLevelsAsItPaysFor) {
  Add("Bolo", 1);
  EXPECT_EQ(Robots.GetPossibleRobotLevelFromAllMeta(1, 59), 2);
  EXPECT_EQ(Robots.GetPossibleRobotLevelFromAllMeta(1, SoftCurrency(1'000'000'000'000'000)), 4);
  EXPECT_EQ(Robots.GetUpgradeMetaPrice("Bolo", 3), 60);
  EXPECT_EQ(Robots.GetUpgradeMetaPrice("Bolo", 0), 0);
  EXPECT_EQ(Robots.GetRobotDecompileMeta("Bolo"), 7);

  Listen<Events::RobotLevelUpgraded, Events::RobotUpgraded>();
  EXPECT_TRUE(Robots.TryUpgradeRobot("Bolo", 60));
  EXPECT_THAT(WhatHappened(), ElementsAre("save", "RobotLevelUpgraded", "RobotUpgraded"));
  EXPECT_EQ(Robots.GetRobotLevel("Bolo"), 4);
  EXPECT_EQ(Robots.GetRobotDecompileMeta("Bolo"), 30);
  EXPECT_TRUE(Robots.TryUpgradeRobot("Bolo", 39));  // for no level at all
  EXPECT_TRUE(Robots.TryUpgradeRobot("Bolo", 40));
  EXPECT_TRUE(Robots.IsMaxedLevel("Bolo"));
  EXPECT_FALSE(Robots.TryUpgradeRobot("Bolo", 1000));
}

TEST_F(RobotsTest, AnAbilityIsTakenOnce) {
  std::shared_ptr<RobotState> robot = Add("Bolo", 3);
  Listen<Events::AbilityAddedToRobot, Events::RobotUpgraded>();
  EXPECT_TRUE(Robots.TryAddAbility(*robot, Ability(0, 0)));
  EXPECT_THAT(WhatHappened(), ElementsAre("save", "AbilityAddedToRobot", "RobotUpgraded"));
  EXPECT_FALSE(Robots.TryAddAbility(*robot, Ability(0, 0)));
  EXPECT_THAT(WhatHappened(), IsEmpty());
  EXPECT_EQ(Robots.GetTakenAbilitiesTiersAmount(0), 1);
  EXPECT_EQ(Robots.GetEstimatedAbilitiesCount("Bolo"), 3);

  Robots.CreateAbilityStatesForSelection(3, *robot);
  ASSERT_EQ(robot->AbilityStatesForSelection.size(), 2U);  // without the one that it has
  EXPECT_EQ(robot->AbilityStatesForSelection[0]->Name, "income_boost");
  Robots.CreateAbilityStatesForSelection(1, *robot);
  EXPECT_EQ(robot->AbilityStatesForSelection.size(), 2U);  // the open offer stays
  EXPECT_EQ(TakeErrors().size(), 1U);                      // when it came again
}

TEST_F(RobotsTest, NamesAreUniqueAndFreeAgainAfterwards) {
  Generator->FreeNames = {"Rox", "Boy"};
  Listen<Events::RobotAdded>();
  Robots.TryAddRobots({.Amount = 2, .Level = 2});
  EXPECT_THAT(WhatHappened(), ElementsAre("RobotAdded", "RobotAdded"));
  EXPECT_FALSE(Robots.TryAddRobotState(std::make_shared<RobotState>("Rox")));
  EXPECT_EQ(TakeErrors().size(), 1U);
  EXPECT_EQ(Robots.GetRobotLevel("Rox"), 2);
  EXPECT_EQ(Robots.GetMaxLevelRobotOnFarm(), 2);
  EXPECT_TRUE(Robots.TryToRemoveRobot(Robots.GetRobotState("Rox")->Name));
  EXPECT_FALSE(Robots.HasRobot("Rox"));
  EXPECT_THAT(Generator->FreeNames, ElementsAre("Rox"));
  EXPECT_TRUE(Robots.TryAddRobotState(std::make_shared<RobotState>("Rox")));
  EXPECT_THAT(Generator->FreeNames, testing::IsEmpty()) << "however he has come";
}

TEST_F(RobotsTest, ARewardSaysHowGoodItsRobotsAre) {
  Generator->FreeNames = {"Rox", "Boy"};
  EXPECT_EQ(Robots.CreateBundleRobotsStates({.Amount = 1, .Level = 3, .BonusChance = 5}).at(0)->Level, 3);
  EXPECT_EQ(Generator->BonusChance, 5);
}

TEST_F(RobotsTest, TheFairCountsPointsInSteps) {
  RobotsFairPointsInfo& points = Config.RobotsFairInfo.RobotsFairPointsInfo;
  points.Income.Incomes = {{100, 200, 1}, {200, 400, 2}};
  points.Abilities = {{1, 5}, {2, 8}};
  struct {
    int Income, Points, Min, Max;
  } const cases[] = {{99, 0, 0, 0}, {100, 1, 100, 200}, {200, 2, 200, 400}, {9999, 2, 200, 400}};
  for (const auto& each : cases) {
    EXPECT_EQ(Robots.GetPointsFromIncome(each.Income), each.Points) << each.Income;
    EXPECT_EQ(Robots.GetMinMaxValueIncome(each.Income), std::pair(SoftCurrency(each.Min), SoftCurrency(each.Max)));
  }
  std::shared_ptr<RobotState> robot = Add("Bolo", 1);
  robot->AddAbilities({Ability(0, 0), Ability(1, 1)});
  EXPECT_EQ(Robots.GetRobotAbilitiesPoints(*robot), 10);
  EXPECT_EQ(Robots.GetRobotAbilitiesPoints(*robot, 1), 16);
  EXPECT_EQ(Robots.GetRobotAbilitiesStars(*robot), 2);

  EXPECT_EQ(Robots.GetMaxNoChampionLevelRobotOnFarm(), 1);
  robot->FairWins = 3;
  EXPECT_TRUE(Robots.IsRobotChampion("Bolo"));
  EXPECT_EQ(Robots.GetMaxNoChampionLevelRobotOnFarm(), 0);
}

TEST_F(RobotsTest, TheCollectionIsReadBack) {
  std::shared_ptr<RobotState> robot = Add("Bolo", 3);
  Add("Arx", 1);
  Robots.TryAddAbility(*robot, Ability(0, 0));
  Robots.IncrementChampionProgress();
  std::string save = SavedBy(Robots);
  Robots.TryToRemoveRobot("Bolo");
  Robots.ResetRobotChampionsState();
  LoadInto(Robots, save);
  EXPECT_EQ(SavedBy(Robots), save);
  ASSERT_EQ(Robots.AllStates().size(), 2U);
  EXPECT_EQ(Robots.AllStates()[0]->Name, "Bolo");  // in the order in which they came
  EXPECT_EQ(Robots.GetRobotAbilities("Bolo").size(), 1U);
  EXPECT_EQ(Robots.GetTakenAbilitiesTiersAmount(0), 1);
  EXPECT_EQ(Robots.GetChampionsProgress(), 1);
}

}  // namespace
}  // namespace Verdalis
