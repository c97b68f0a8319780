#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using namespace AbilityNames;
using testing::ElementsAre;
using testing::IsEmpty;

struct AbilitiesTest : FarmTest, IFreeUpgrades {
  std::vector<std::string> Upgrades;
  void UpgradeForFree(RobotInstalledPlaceType machine, int levels) override {
    Upgrades.push_back(engine::Format("{0} {1}", machine, levels));
  }
  std::vector<std::string> TakeUpgrades() { return std::exchange(Upgrades, {}); }

  static std::shared_ptr<TimedUpgradeState> Timed(std::string_view name = "timed_upgrade_truck_ability") {
    return std::dynamic_pointer_cast<TimedUpgradeState>(MakeAbility({name, 2}));
  }
  std::shared_ptr<Robot> RobotWith(std::shared_ptr<BaseAbilityState> state) {
    RobotState robot("Rox");
    robot.AddAbilityState(std::move(state));
    return RobotFactory(this).CreateRobot(robot);
  }
};

TEST_F(AbilitiesTest, EachAbilityOfTheGameWorks) {
  // What an ability does, in the words of its capabilities.
  std::map<std::string_view, std::string> expected = {{"speed_boost", "speed:Field"},
                                                      {"income_boost", "income"},
                                                      {"truck_storage_boost", "storage:Truck"},
                                                      {"conveyor_storage_boost", "storage:Conveyor"},
                                                      {"truck_and_conveyor_storage_boost", "storage:TruckConveyor"},
                                                      {"truck_speed_boost", "speed:Truck"},
                                                      {"conveyor_speed_boost", "speed:Conveyor"},
                                                      {"income_and_speed_boost", "speed:Fieldincome"},
                                                      {"truck_and_conveyor_speed_boost", "speed:TruckConveyor"},
                                                      {"timed_upgrade_conveyor_ability", "timed"},
                                                      {NeighboursFieldsUpgradeWhileWorkingOnPlace, "levels:"},
                                                      {"truck_upgrade_while_working_on_truck", "levels:Truck"},
                                                      {"field_upgrade_while_working_on_field", "levels:"},
                                                      {"all_upgrade_while_working", "levels:TruckConveyorField"},
                                                      {FieldPriceDownAbility, ""}};
  for (const auto& [name, capabilities] : expected) {
    std::shared_ptr<Robot> robot = RobotWith(MakeAbility({name, 3}));
    std::string text;
    auto addMachines = [&](auto has) {
      for (const auto& member : engine::EnumOf<RobotInstalledPlaceType>().Members)
        if (has(static_cast<RobotInstalledPlaceType>(member.Value))) text += member.Name;
    };
    if (auto* speed = robot->FindAbility<ISpeedModifier>()) {
      text += "speed:";
      addMachines([&](auto machine) { return speed->CanBeAppliedForPlace(machine); });
      EXPECT_EQ(speed->SpeedMultiplier(), 3);
    }
    if (auto* storage = robot->FindAbility<IStorageModifier>()) {
      text += "storage:";
      addMachines([&](auto machine) { return storage->CanBeAppliedForPlace(machine); });
      EXPECT_EQ(storage->StorageMultiplier(), 3);
    }
    if (auto* income = robot->FindAbility<IFieldIncomeModifier>())
      text += income->IncomeMultiplier() == 3 ? "income" : "?";
    if (robot->FindAbility<ITimedAbility>()) text += "timed";
    if (auto* levels = robot->FindAbility<ObjectUpgradeWhileWorkingOnPlace>()) {
      text += "levels:";
      addMachines([&](auto machine) { return levels->Raises(machine); });
      EXPECT_EQ(levels->LevelBonus(), 3);
    }
    EXPECT_EQ(text, capabilities) << name;
  }
}

TEST_F(AbilitiesTest, AnUnknownAbilityIsLeftOut) {
  RobotState robot("Rox");
  robot.AddAbilityState(MakeAbility({"speed_boost", 2}));
  auto unknown = std::make_shared<FloatOneParameterState>();
  unknown->Name = "singing";
  robot.AddAbilityState(unknown);
  EXPECT_EQ(RobotFactory().CreateRobot(robot)->AbilitiesContainer.size(), 1U);
  EXPECT_THAT(TakeErrors(), ElementsAre("Can't create ability singing - creator not found"));
}

TEST_F(AbilitiesTest, TimedUpgradesComeWhileTheRobotWorks) {
  auto state = Timed("timed_upgrade_all_objects_ability");
  state->NormalizedProgress = 0.5F;
  std::shared_ptr<Robot> robot = RobotWith(state);
  auto* ability = robot->FindAbility<ITimedAbility>();
  ability->Tick(1000);
  EXPECT_EQ(state->NormalizedProgress, 0.5F);

  ability->SetRobotInstalledPlace({RobotInstalledPlaceType::Field, 2});
  ability->Tick(30);  // a full minute, and no more
  EXPECT_THAT(TakeUpgrades(), IsEmpty());
  ability->Tick(15);
  EXPECT_THAT(TakeUpgrades(), ElementsAre("Field 2", "Truck 2", "Conveyor 2"));
  EXPECT_EQ(state->NormalizedProgress, 0.25F);
  EXPECT_EQ(state->Place.FieldIndex, 2);
}

TEST_F(AbilitiesTest, AbsenceIsRoundedToWholePeriods) {
  auto state = Timed();
  std::shared_ptr<Robot> robot = RobotWith(state);
  struct {
    float Seconds;
    std::vector<std::string> Expected;
  } const cases[] = {{29, {}}, {89, {"Truck 2"}}, {90, {"Truck 4"}}, {150, {"Truck 4"}}, {1e30F, {"Truck 1000000000"}}};
  for (const auto& each : cases) {
    robot->FindAbility<ITimedAbility>()->Warp(each.Seconds);
    EXPECT_EQ(TakeUpgrades(), each.Expected) << each.Seconds;
  }
  EXPECT_EQ(state->NormalizedProgress, 0);
}

TEST_F(AbilitiesTest, WithoutAPeriodNothingIsUpgraded) {
  auto state = Timed();
  state->Period = {};
  state->Place = {RobotInstalledPlaceType::Truck, -1};
  std::shared_ptr<Robot> robot = RobotWith(state);
  robot->FindAbility<ITimedAbility>()->Tick(1);
  robot->FindAbility<ITimedAbility>()->Warp(3600);
  EXPECT_THAT(Upgrades, IsEmpty());
  EXPECT_EQ(state->NormalizedProgress, 0);

  state = Timed();
  state->Place = {RobotInstalledPlaceType::Truck, -1};
  state->NormalizedProgress = std::nanf("");  // from a save of such a robot
  robot = RobotWith(state);
  robot->FindAbility<ITimedAbility>()->Tick(61);
  EXPECT_THAT(Upgrades, ElementsAre("Truck 2"));
}

TEST_F(AbilitiesTest, TheCacheFollowsItsOwner) {
  AddRobot("Rox", 1, {{"speed_boost", 2}, {"truck_speed_boost", 3}});
  AddRobot("Boy", 1, {{"income_boost", 2}});
  int updates = 0;
  struct Watcher : engine::Living {
    int& Updates;
    explicit Watcher(int& updates) : Updates(updates) {}
    void OnUpdated() { ++Updates; }
  } watcher(updates);
  RobotsCache cache(Player<RobotsController>(), RobotFactory());
  cache.OnCacheUpdated.Subscribe(&watcher, {&watcher, &Watcher::OnUpdated});

  for (const char* name : {"Rox", "Rox", "Nobody", ""}) cache.TryAddRobot(name);
  EXPECT_EQ(updates, 1);
  EXPECT_FALSE(cache.HasRobot("Boy"));
  cache.InitWithAllRobots();
  EXPECT_EQ(cache.Robots().size(), 2U);
  EXPECT_EQ(cache.GetAbilitiesFromAllRobots<ISpeedModifier>().size(), 2U);
  EXPECT_EQ(cache.GetAbilitiesFromRobot<ISpeedModifier>("Rox")[1]->SpeedMultiplier(), 3);
  EXPECT_THAT(cache.GetAbilitiesFromRobot<ISpeedModifier>("Nobody"), IsEmpty());
  cache.RemoveRobot("Rox");
  cache.RemoveRobot("Rox");
  cache.Clear();
  EXPECT_EQ(updates, 5);
  EXPECT_THAT(cache.Robots(), IsEmpty());
}

}  // namespace
}  // namespace Verdalis
