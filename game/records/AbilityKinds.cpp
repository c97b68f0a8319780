#include "game/records/AbilityKinds.h"

namespace Verdalis {
namespace {

using namespace AbilityNames;
using enum AbilityEffect;
using enum AbilityPlace;
using enum RobotInstalledPlaceType;

constexpr AbilityKind Kinds[] = {
    {.Name = "income_boost", .Effect = Income, .Place = Any},
    {.Name = "speed_boost", .Effect = Speed, .Machines = {Field}, .Place = Any},
    {.Name = "truck_speed_boost", .Effect = Speed, .Machines = {Truck}},
    {.Name = "conveyor_speed_boost", .Effect = Speed, .Machines = {Conveyor}},
    {.Name = "truck_and_conveyor_speed_boost", .Effect = Speed, .Machines = {Truck, Conveyor}},
    {.Name = "income_and_speed_boost", .Effect = SpeedAndIncome, .Machines = {Field}, .Place = Any},
    {.Name = "truck_storage_boost", .Effect = Storage, .Machines = {Truck}},
    {.Name = "conveyor_storage_boost", .Effect = Storage, .Machines = {Conveyor}},
    {.Name = "truck_and_conveyor_storage_boost", .Effect = Storage, .Machines = {Truck, Conveyor}},
    {.Name = FieldPriceDownAbility},
    {.Name = TruckPriceDownAbility},
    {.Name = ConveyorPriceDownAbility},
    {.Name = AllUpgradesPriceDown},
    {.Name = IncreaseMetaOnRobotDestroyAbility},
    {.Name = IncomeBoostOnFirstOpenedField, .Place = FirstField},
    {.Name = IncomeBoostOnLastOpenedField, .Place = LastField},
    {.Name = IncomeBoostOnNeighboursFields, .Place = NextToWorker},
    {.Name = SpeedBoostOnNeighboursFields, .Place = NextToRobot},
    {.Name = NeighboursFieldsUpgradeWhileWorkingOnPlace, .Effect = Levels, .Place = NextToRobot},
    {.Name = "truck_upgrade_while_working_on_truck", .Effect = Levels, .Machines = {Truck}},
    {.Name = "conveyor_upgrade_while_working_on_conveyor", .Effect = Levels, .Machines = {Conveyor}},
    {.Name = FieldUpgradeWhileWorkingOnField, .Effect = Levels},
    {.Name = "all_upgrade_while_working", .Effect = Levels, .Machines = {Field, Truck, Conveyor}},
    {.Name = "timed_upgrade_conveyor_ability", .Effect = TimedLevels, .Machines = {Conveyor}},
    {.Name = "timed_upgrade_truck_ability", .Effect = TimedLevels, .Machines = {Truck}},
    {.Name = "timed_upgrade_truck_and_conveyor_ability", .Effect = TimedLevels, .Machines = {Truck, Conveyor}},
    {.Name = "timed_upgrade_all_objects_ability", .Effect = TimedLevels, .Machines = {Field, Truck, Conveyor}},
};

}  // namespace

const AbilityKind* AbilityKind::Find(std::string_view name) {
  auto found = std::ranges::find(Kinds, name, &AbilityKind::Name);
  return found == std::end(Kinds) ? nullptr : found;
}

}  // namespace Verdalis
