#include "game/farm/BestRobot.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

TEST_F(FarmTest, EachPlaceGetsTheRobotThatSuitsIt) {
  using Place = RobotInstalledPlaceType;
  Open(3);
  EXPECT_EQ(FindBestRobotFor({Place::Truck, -1}, *Info), "");
  const auto add = [](const char* name, std::string_view ability, Place worksAt) {
    const auto robot = AddRobot(name, 1, {{ability, 1.2F, {worksAt}}});
    robot->Income = 1.3F;
    robot->AbilityStates[0]->AbilityTypes[0].Multiplier = 1.1F;
    return robot;
  };
  add("Driver", "truck_speed_boost", Place::Truck);
  add("Farmhand", "income_boost", Place::Field);
  add("Starter", AbilityNames::IncomeBoostOnFirstOpenedField, Place::Field)->AbilityStates[0]->Level = 1;  // two stars
  add("Ender", AbilityNames::IncomeBoostOnLastOpenedField, Place::Field)->AbilityStates[0]->Level = 1;
  AddRobot("Novice");
  const struct {
    Machine Where;
    const char* Best;
  } cases[] = {{{Place::Truck, -1}, "Driver"},
               {{Place::Conveyor, -1}, "Novice"},
               {{Place::Field, 0}, "Starter"},
               {{Place::Field, 1}, "Farmhand"},
               {{Place::Field, 2}, "Ender"}};
  for (const auto& each : cases) EXPECT_EQ(FindBestRobotFor(each.Where, *Info), each.Best);
}

TEST_F(FarmTest, MachinesGetTheFastestRobotThatNoFieldWaitsFor) {
  Open({"farmer"});
  const Machine truck{RobotInstalledPlaceType::Truck};
  AddRobot("Slow");
  EXPECT_EQ(FindBestRobotFor(truck, *Info), "") << "the only one is for the field";
  AddRobot("Quick")->Speed = 1.1F;
  AddRobot("Fast")->Speed = 1.2F;
  EXPECT_EQ(FindBestRobotFor(truck, *Info), "Quick");
  Progress().TrySetRobot(Level, 0, "Slow");
  EXPECT_EQ(FindBestRobotFor(truck, *Info), "Fast");
}

}  // namespace
}  // namespace Verdalis
