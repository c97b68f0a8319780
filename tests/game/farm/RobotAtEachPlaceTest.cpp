#include "engine/base/Lists.h"
#include "game/events/RobotEvents.h"
#include "tests/game/farm/PlayedLevel.h"

namespace Verdalis {
namespace {

// Four fields, and a robot that goes from place to place.
struct RobotAtEachPlaceTest : PlayedLevel {
  static constexpr int Fields = 4;
  RobotsController& Robots = Player<RobotsController>();
  const RobotInfoProvider& Rates = Info->RobotInfoProvider;

  RobotAtEachPlaceTest() {
    Progress().SetCurLevelId({0, 4});
    Enter();
    for (int field = 0; field < Fields; ++field) Scene->TryOpenFieldSoft(field);
  }
  std::shared_ptr<RobotState> AddRobot() {
    auto robot = Robots.GenerateRobotState(1);
    Robots.TryAddRobotState(robot);
    return robot;
  }
  void Teach(RobotState& robot, const AbilityRangesInfo& ability) {
    Robots.TryAddAbility(robot, AbilityStateFactory::CreateState(AbilityInfo(ability, 4, 0)));
  }
  void Place(const std::string& robot, const Machine& place) {
    switch (place.PlaceType) {
      case AreaType::Truck: return Scene->RobotsManager().TryAutomateTruck(robot);
      case AreaType::Conveyor: return Scene->RobotsManager().TryAutomateConveyor(robot);
      default: return Scene->RobotsManager().TryAutomateField(robot, place.FieldIndex);
    }
  }
  static std::vector<Machine> Machines() {
    std::vector<Machine> machines{{AreaType::Truck, -1}, {AreaType::Conveyor, -1}};
    for (int field = 0; field < Fields; ++field) machines.push_back({AreaType::Field, field});
    return machines;
  }

  // All that an ability could change at once.
  std::string WhatTheFarmDoes(const std::string& robot) const {
    std::string all = engine::Format("dismantled: {0}; ", Rates.GetRobotDecompileMeta(robot));
    for (const Machine& each : Machines())
      all += engine::Format("level {0}, next for {1}; ", Info->GetUpgradeLevel(each, true),
                            Info->GetUpgradePrice(each, UpgradeSwitchState::X1).Price);
    for (int index = 0; index < Fields; ++index) {
      const Verdalis::Field& field = *Scene->GetField(index);
      all += engine::Format("{0} in {1} s, x {2}; ", field.Productivity(), field.MoneySpawnTime(),
                            Info->GetCurFieldTotalSpeedMult(index));
    }
    const Truck& truck = Scene->Truck();
    if (!truck.IsInstantTruckActive())
      all += engine::Format("truck: {0}, {1} a second, {2} s, x {3}; ", truck.StorageSize(), truck.LoadingPerSecond(),
                            truck.MovingTime(), Rates.GetTruckSpeedRobotMultiplier());
    const Conveyors& conveyors = Scene->Conveyors();
    if (!conveyors.IsInstantConveyorActive())
      all += engine::Format("belts: {0}, {1} a second, {2} s", conveyors.BoxSize(),
                            conveyors.BoxLoadingRate().PerSecond, conveyors.MovingTime());
    return all;
  }
  bool BringsLevels() {
    const auto levels = [this] {
      int sum = 0;
      for (const Machine& each : Machines()) sum += Info->GetUpgradeLevel(each, false);
      return sum;
    };
    const int before = levels();
    Scene->RobotsManager().TickAbilities(3600);
    return levels() > before;
  }
};

TEST_F(RobotAtEachPlaceTest, AnAbilityWorksExactlyWhereItIsSaidTo) {
  const Machine neighbour{AreaType::Field, 1};
  Place(AddRobot()->Name, neighbour);
  const auto robot = AddRobot();
  using enum BoosterType;
  for (BoosterType booster : {Unknown, Delivery, Income, Price, InstantTruck, InstantConveyor}) {
    auto& boosters = Player<BoostersController>();
    if (booster != Unknown) {
      EXPECT_TRUE(boosters.TryAddBooster(booster, 1) && boosters.TryActivateBooster(booster));
    }
    for (const Machine& place : Machines()) {
      if (place == neighbour) continue;
      Place(robot->Name, place);
      for (const AbilityRangesInfo& ability : Robots.RobotAbilitiesList()) {
        robot->AbilityStates.clear();
        VQ::EventManager::Fire(Events::RobotUpgraded{robot->Name});
        const std::string without = WhatTheFarmDoes(robot->Name);
        Teach(*robot, ability);  // at work
        const bool works = Rates.Works(*robot->AbilityStates[0], robot->Name, place);
        EXPECT_EQ(works, WhatTheFarmDoes(robot->Name) != without || BringsLevels())
            << engine::Format("{0} at {1} {2} with {3}", ability.Name, place.PlaceType, place.FieldIndex, booster);
      }
    }
  }
}

TEST_F(RobotAtEachPlaceTest, ARobotBringsThereWhatWasPromised) {
  std::vector<std::string> names;
  for (int count = 0; count < 8; ++count) {
    const auto robot = AddRobot();
    for (std::string_view name :
         {AbilityNames::IncomeBoostOnFirstOpenedField, AbilityNames::IncomeBoostOnLastOpenedField,
          AbilityNames::IncomeBoostOnNeighboursFields, AbilityNames::SpeedBoostOnNeighboursFields})
      if (engine::Random::Int(0, 2) == 0)
        Teach(*robot, *engine::FindItem(Robots.RobotAbilitiesList(), name, &AbilityRangesInfo::Name));
    names.push_back(robot->Name);
  }
  for (int step = 0; step < 200; ++step) {
    const std::string& robot = names[static_cast<size_t>(engine::Random::Int(0, 8))];
    const Machine place = Machines()[static_cast<size_t>(engine::Random::Int(0, 2 + Fields))];
    const float income = Rates.GetRobotIncomeMultAtLevel(robot, 1, place),
                speed = Rates.GetRobotSpeedMultiplier(robot, 1, place);
    Place(robot, place);
    EXPECT_EQ(Rates.GetRobotIncomeMult(robot), income);
    EXPECT_EQ(Rates.GetRobotSpeedMultiplier(robot), speed);
  }
}

TEST_F(PlayedLevel, TheRobotOfTheDayHasTwoStarsAndMore) {
  std::set<int> stars;
  const float bonus = Player<DefsController>().GetShopRobotInfo().AbilityBonusChance;
  for (int i = 0; i < 200; ++i) {
    const auto robot = Player<RobotsController>().GenerateShopRobotState(4, bonus);
    for (const auto& ability : robot->AbilityStates) stars.insert(ability->Level + 1);
  }
  EXPECT_THAT(stars, testing::ElementsAre(2, 3, 4, 5));
}

}  // namespace
}  // namespace Verdalis
