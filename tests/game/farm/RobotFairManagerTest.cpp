#include "game/farm/RobotFairManager.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;

struct RobotFairManagerTest : FarmTest {
  RobotsController& Robots = Player<RobotsController>();
  RobotFairManager Fair{Progress(), Player<FarmController>(), Robots, Player<BalanceController>()};

  RobotFairManagerTest() {
    RobotRules.MaxAbilityStarLevel = 3;
    RobotRules.RobotsFairInfo.MaxRobotWins = 3;
    RobotRules.RobotsFairInfo.WeightsInfo = {{.Level = 2, .Value = 1.5F}};
    RobotRules.RobotsFairInfo.RobotsFairPointsInfo = {
        .Levels = {{1, 1}, {2, 2}, {3, 3}},
        .Abilities = {{1, 1}, {2, 3}, {3, 7}},
        .Income = {.MinEnemyRobotIncome = 1000,
                   .MaxEnemyRobotIncome = 1'000'000,
                   .Incomes = {{0, 999, 0}, {1000, 5000, 3}, {1'000'000, 1'234'567, 9}}}};
  }
  static void Draw(double number) {
    engine::Random::Script([number] { return number; });
  }
};

TEST_F(RobotFairManagerTest, PointsDecideAndChanceHelps) {
  struct {
    int Player, Enemy;
    double Chance;
    bool HasWon;
    int Points;
  } const cases[] = {{10, 8, 0.995, true, 99}, {5, 20, 0, false, 0},     {7, 7, 0.995, true, 0},
                     {7, 8, 0.945, true, 5},   {7, 8, 0.955, false, 5},  {8, 7, 0.995, true, 99},
                     {7, 21, 0.295, true, 70}, {7, 21, 0.305, false, 70}};
  for (const auto& each : cases) {
    Draw(each.Chance);
    RobotFairManager::Outcome outcome = Fair.CalcWinner(each.Player, each.Enemy);
    EXPECT_EQ(outcome.HasWon, each.HasWon) << each.Player << " against " << each.Enemy;
    EXPECT_EQ(outcome.Points, each.Points) << each.Player << " against " << each.Enemy;
  }
}

TEST_F(RobotFairManagerTest, TheOpponentIsAsGoodAsThePlayersBestRobot) {
  Draw(1);
  EXPECT_EQ(Fair.GetEnemyLevel(), 2);
  AddRobot("Rox", 9);
  EXPECT_EQ(Fair.GetEnemyLevel(), 9);
  Draw(0);
  EXPECT_EQ(Fair.GetEnemyLevel(), 8);
  Robots.GetRobotState("Rox")->FairWins = 3;
  EXPECT_EQ(Fair.GetEnemyLevel(), 2);
}

TEST_F(RobotFairManagerTest, AnOpponentsPointsAreWeightedAndRounded) {
  RobotState enemy("Enemy");
  enemy.AddAbilityState(MakeAbility({"speed_boost", 1}));
  struct {
    int Level;
    float Difficulty;
    int Income, Points;
  } const cases[] = {{2, 1, 0, 14}, {1, 1, 1000, 11}, {1, 0.5F, 0, 4}, {3, 0.25F, 0, 2}, {3, 0.05F, 0, 0}};
  for (const auto& each : cases) {
    enemy.Level = each.Level;
    LevelInfo().RobotsFairFarmInfo.RobotsFairDifficulty = each.Difficulty;
    EXPECT_EQ(Fair.GetEnemyRobotPoints(enemy, each.Income), each.Points) << each.Level << " " << each.Difficulty;
  }
}

TEST_F(RobotFairManagerTest, TheLevelKeepsItsOpponent) {
  EXPECT_EQ(Fair.TryGetEnemyFairRobot(), nullptr);
  Fair.SaveEnemyRobot(std::make_shared<RobotState>("Enemy"));
  Draw(0.5);
  EXPECT_EQ(Fair.GetRandomSoftCurrencyForEnemy(), 3000);
  EXPECT_EQ(Fair.GetEnemyFakeAbilitiesStars(2, 10), 5);  // 1 point each, then 2 and 4 for the first, 2 for the other
  Draw(0);
  EXPECT_EQ(Fair.TryGetEnemyFairRobot()->Name, "Enemy");
  EXPECT_EQ(Fair.GetRandomSoftCurrencyForEnemy(), 3000);
  EXPECT_EQ(Fair.GetEnemyFakeAbilitiesStars(2, 100), 5);
}

TEST_F(RobotFairManagerTest, AnOpponentsIncomeIsOneThatThePlayerCanRead) {
  Soft().AddSoft(Level, 1'000'000'000);
  Draw(1);
  EXPECT_EQ(Fair.GetRandomSoftCurrencyForEnemy(), 1'233'999);
}

TEST_F(RobotFairManagerTest, AStarCostsWhatItIsWorthMore) {
  EXPECT_EQ(Fair.GetLevelUpCost(2), 4);
  EXPECT_TRUE(Fair.CanBeUpgraded(4, 2));
  EXPECT_FALSE(Fair.CanBeUpgraded(3, 2));
  EXPECT_FALSE(Fair.CanBeUpgraded(100, 3));
  EXPECT_EQ(Fair.TryLevelUpAbility(7, 2), std::pair(true, 7));
  EXPECT_EQ(Fair.TryLevelUpAbility(6, 2), std::pair(false, 3));
}

TEST_F(RobotFairManagerTest, WithoutStarLevelsAnOpponentHasOneStarForEachAbility) {
  RobotRules.MaxAbilityStarLevel = 0;
  EXPECT_EQ(Fair.GetEnemyFakeAbilitiesStars(3, 1000), 3);
}

TEST_F(RobotFairManagerTest, ThePlayerSeesTheBestRobotFirstAndChampionsLast) {
  AddRobot("Champion", 3)->FairWins = 3;
  AddRobot("One", 1);
  AddRobot("Three", 3);
  AddRobot("Two", 2);
  std::vector<std::string> names;
  for (const auto& robot : Fair.GetSortedPlayerRobotsList(Robots.AllStates())) names.push_back(robot->Name);
  EXPECT_THAT(names, ElementsAre("Three", "Two", "One", "Champion"));
  EXPECT_EQ(Robots.GetRobotState("Three")->RobotPoints, 3);
}

}  // namespace
}  // namespace Verdalis
