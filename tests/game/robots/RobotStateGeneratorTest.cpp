#include "game/robots/RobotStateGenerator.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A script of chance that ends in the middle.
void Draw(std::vector<double> numbers) {
  engine::Random::Script([numbers = std::move(numbers), next = size_t{0}]() mutable {
    return next < numbers.size() ? numbers[next++] : 0.5;
  });
}

struct RobotStateGeneratorTest : FarmTest, IRobotParts {
  bool ArePartsLoaded = true;
  RobotsController& Robots = Player<RobotsController>();
  RobotStateGenerator Generator{Robots, *this};

  RobotStateGeneratorTest() {
    RobotRules.RobotNames = {.Prefixes = {"Ro", "Bo"}, .Bodies = {"x", "y"}, .BannedNames = {"Boy"}};
    RobotRules.RobotPropertiesInfo = {.RobotSpeedPropertyInfo = {1, 2}, .RobotProductivityPropertyInfo = {3, 6}};
    RobotRules.MaxAbilityStarLevel = 5;
    RobotRules.AbilityLevels = {1, 3, 3, 9};
    RobotRules.AbilityChanceParameters = {.LengthCoefficient = 2, .FormulaPower = 2, .MaxAbilityWasTakenCounter = 0};
    RobotRules.BonusChanceParameters.LengthCoefficient = 0.1F;
    for (std::string_view name : {"speed_boost", "income_boost", "truck_speed_boost"}) {
      AbilityRangesInfo& ability = RobotRules.AbilitiesContainer.Abilities.emplace_back();
      ability.Name = name;
      ability.FloatParams["n"].Levels = {1, 2, 3, 4, 5};
    }
  }
  bool IsLoaded() const override { return ArePartsLoaded; }
  std::string GetRobotViewPartByType(RobotPartType type) const override {
    return type == RobotPartType::Back ? "" : engine::Format("{0}_{1}", type, engine::Random::Int(0, 10));
  }

  std::string DrawName() {
    Draw({0});
    return Generator.GenerateRobotState(0)->Name;
  }
  // Of the first ability of a new robot.
  int LevelOf(double chance, std::optional<float> bonusChance = {}) {
    Generator.ReturnNameToNameList("Box");
    Draw({/* name */ 0, /* look */ 0, 0, 0, 0, /* values */ 0, 0, /* ability */ 0, chance});
    auto robot =
        bonusChance ? Generator.GenerateRobotStateWithBonusChance(1, *bonusChance) : Generator.GenerateRobotState(1);
    return robot->AbilityStates.at(0)->Level;
  }
};

TEST_F(RobotStateGeneratorTest, ChanceIsDrawnInItsOrder) {
  Generator.GenerateNamesList();
  Draw({0.9, 0.1, 0.2, 0.3, 0.4, 0, 1, /* abilities */ 0.9, 0, 0, /* their levels */ 0, 0.5, 1});
  std::shared_ptr<RobotState> robot = Generator.GenerateRobotState(4);
  EXPECT_EQ(robot->Name, "Box");
  EXPECT_EQ(robot->Level, 4);
  EXPECT_EQ(robot->GetRobotPartId(RobotPartType::Head), "Head_1");
  EXPECT_EQ(robot->GetRobotPartId(RobotPartType::Decor), "Decor_3");
  EXPECT_EQ(robot->GetRobotPartId(RobotPartType::Back), "");
  EXPECT_EQ(robot->GetRobotPartId(RobotPartType::Front), "Front_4");
  EXPECT_EQ(robot->Productivity, 3);
  EXPECT_EQ(robot->Speed, 2);
  EXPECT_EQ(robot->Income, 1.5F);
  std::vector<std::string> abilities;
  for (const auto& each : robot->AbilityStates)
    abilities.push_back(engine::Format("{0} {1} {2}", each->Name, each->Tier, each->Level));
  EXPECT_THAT(abilities, ElementsAre("truck_speed_boost 0 0", "speed_boost 1 1", "income_boost 2 3"));
}

TEST_F(RobotStateGeneratorTest, ANameIsGivenToOneRobot) {
  AddRobot("Rox");
  Generator.GenerateNamesList();
  EXPECT_EQ(DrawName(), "Roy");
  EXPECT_EQ(DrawName(), "Box");
  EXPECT_EQ(DrawName().size(), 36U);
  Generator.ReturnNameToNameList("Box");
  Generator.ReturnNameToNameList("Box");
  Generator.ReturnNameToNameList("Roy");
  Generator.TakeName("Roy");
  Generator.ReturnNameToNameList("Boy");  // of a robot from before it was banned
  EXPECT_EQ(DrawName(), "Box");
  EXPECT_EQ(DrawName().size(), 36U);
}

TEST_F(RobotStateGeneratorTest, TakenAbilitiesRaiseTheNextOnes) {
  // 0.96, 0.84, 0.64, 0.36, 0: no ability has all stars at first
  EXPECT_EQ(LevelOf(0.96 / 2.8 - 0.01), 0);
  EXPECT_EQ(LevelOf(0.96 / 2.8 + 0.01), 1);
  EXPECT_EQ(LevelOf(1), 3);
  auto robot = AddRobot("Rox");
  for (const char* name : {"speed_boost", "income_boost", "truck_speed_boost", "conveyor_speed_boost",
                           "truck_storage_boost", "conveyor_storage_boost"})
    Robots.TryAddAbility(*robot, MakeAbility({name, 1}));
  // 0.84, 0.96, 1, 0.96, 0.84
  EXPECT_EQ(LevelOf(0.84 / 4.6 - 0.01), 0);
  EXPECT_EQ(LevelOf(1), 4);
}

TEST_F(RobotStateGeneratorTest, ABonusChanceLeavesTheUnlikelyLevelsOut) {
  EXPECT_EQ(LevelOf(1, 0), 3);
  EXPECT_EQ(LevelOf(1, 2), 2);  // 0.36 of 2.8 is below 0.2
  EXPECT_EQ(LevelOf(1, 3.2F), 0);
  EXPECT_EQ(LevelOf(1, 10), 0);
}

TEST_F(RobotStateGeneratorTest, ARobotHasNoMoreAbilitiesThanThereAre) {
  EXPECT_EQ(Generator.GenerateRobotState(9)->AbilityStates.size(), 3U);
  EXPECT_THAT(Generator.GenerateRobotState(0)->AbilityStates, IsEmpty());
  RobotRules.MaxAbilityStarLevel = 0;
  EXPECT_EQ(Generator.GenerateRobotState(1)->AbilityStates.at(0)->Level, 0);
}

TEST_F(RobotStateGeneratorTest, OffersAreForTheNextPlaceOfTheRobot) {
  auto robot = AddRobot("Rox", 1, {{"conveyor_speed_boost", 1}, {"truck_storage_boost", 1}});
  auto offers = Generator.GenerateAbilityStatesForSelection(2, Robots.RobotAbilitiesList(), *robot);
  ASSERT_EQ(offers.size(), 2U);
  EXPECT_NE(offers[0]->Name, offers[1]->Name);
  for (const auto& each : offers) EXPECT_EQ(each->Tier, 2);
  EXPECT_EQ(robot->AbilityStates.size(), 2U);
}

TEST_F(RobotStateGeneratorTest, WithoutPicturesThereAreNoRobots) {
  ArePartsLoaded = false;
  EXPECT_EQ(Generator.GenerateRobotState(1), nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre("Can't generate robot state - sprite setup not found"));
}

}  // namespace
}  // namespace Verdalis
