#include "engine/base/Lists.h"
#include "game/state/BoostersController.h"
#include "game/state/RobotsController.h"
#include "tests/game/farm/PlayedLevel.h"

namespace Verdalis {
namespace {

// Machines keep what they have computed from levels, robots and boosters. Whatever happens on the farm, they have to be
// as if they had been made just now.
struct MachineNumbersTest : PlayedLevel {
  std::string Numbers() const {
    std::string all;
    for (int index = 0; index < Info->GetOpenFieldsNum(); ++index) {
      const Field& field = *Scene->GetField(index);
      all += engine::Format("field {0}: {1} in {2} s by {3}; ", index, field.Productivity(), field.MoneySpawnTime(),
                            field.ActiveWorkerName());
    }
    const Truck& truck = Scene->Truck();
    const Conveyors& conveyors = Scene->Conveyors();
    return all + engine::Format("truck: {0}, {1} a second, {2} s; {3} lines: {4}, {5} a second, {6} s",
                                truck.StorageSize(), truck.LoadingPerSecond(), truck.MovingTime(),
                                conveyors.ConveyorLines().size(), conveyors.BoxSize(),
                                conveyors.BoxLoadingRate().PerSecond, conveyors.MovingTime());
  }

  // Says what it was.
  std::string DoSomething() {
    const LevelId level = Info->LevelId();
    const int field = engine::Random::Int(0, Info->GetOpenFieldsNum()), levels = engine::Random::Int(1, 6);
    const auto free = Info->GetAvailableToSelectRobots();
    const std::string robot = free.empty() ? "" : free.front()->Name;
    RobotsManager& workers = Scene->RobotsManager();
    const auto improve = [](const std::string& name) {
      auto& robots = Player<RobotsController>();
      if (!name.empty()) robots.TryUpgradeRobot(name, robots.GetUpgradeMetaPrice(name, 1));
      return "a better robot";
    };
    switch (engine::Random::Int(0, 14)) {
      case 0:
        Progress().TryUpgradeFieldToLevel(level, field, Info->GetCurFieldUpgradeLevel(field, false) + levels);
        return "a field's level";
      case 1:
        Progress().TryUpgradeTruckToLevel(level, Info->GetCurTruckUpgradeLevel(false) + levels);
        return "the truck's level";
      case 2:
        Progress().TryUpgradeConveyorsToLevel(level, Info->GetCurConveyorsUpgradeLevel(false) + levels);
        return "the conveyors' level";
      case 3: workers.TryAutomateField(robot, field); return "a robot comes to a field";
      case 4: workers.TryAutomateTruck(robot); return "a robot comes to the truck";
      case 5: workers.TryAutomateConveyor(robot); return "a robot comes to the conveyors";
      case 6: workers.TryRemoveRobotFromField(field); return "a robot leaves a field";
      case 7: workers.TryRemoveRobotFromTruck(); return "a robot leaves the truck";
      case 8: workers.TryRemoveRobotFromConveyor(); return "a robot leaves the conveyors";
      case 9: return improve(Info->GetCurFieldRobotName(field, false));
      case 10: return improve(Info->GetTruckRobotName());
      case 11: return improve(Info->GetConveyorRobotName());
      case 12: {
        using enum BoosterType;
        const BoosterType type = std::array{Income, Delivery, Price, InstantConveyor,
                                            InstantTruck}[static_cast<size_t>(engine::Random::Int(0, 5))];
        auto& boosters = Player<BoostersController>();
        if (!boosters.IsBoosterActive(type) && boosters.TryAddBooster(type, 1)) boosters.TryActivateBooster(type);
        return "booster " + engine::Print(type);
      }
      default:
        Scene->FarmQuestsManager().CompleteAllActiveQuests();
        Scene->FarmQuestsManager().EndAllCompletedQuests();
        return "the next field";
    }
  }
};

TEST_F(MachineNumbersTest, AreThoseOfMachinesThatAreMadeNow) {
  for (int level = 0; level < 3; ++level) {
    Play(static_cast<size_t>(level) + 1, 100'000);
    Scene->TryOpenFieldSoft(0);
    auto& robots = Player<RobotsController>();
    for (int count = 0; count < 8; ++count)
      robots.TryAddRobotState(robots.GenerateRobotState(engine::Random::Int(3, 10)));
    const auto driver = robots.GenerateRobotState(1);
    driver->AddAbilityState(AbilityStateFactory::CreateState(AbilityInfo(
        *engine::FindItem(robots.RobotAbilitiesList(), "truck_speed_boost", &AbilityRangesInfo::Name), 4, 0)));
    robots.TryAddRobotState(driver);
    Scene->RobotsManager().TryAutomateTruck(driver->Name);
    for (int step = 0; step < 100; ++step) {
      const std::string done = DoSomething(), kept = Numbers();
      Enter();
      EXPECT_EQ(kept, Numbers()) << "after: " << done;
    }
  }
  TakeErrors();
}

}  // namespace
}  // namespace Verdalis
