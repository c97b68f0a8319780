#include "game/records/AbilityKinds.h"

namespace Verdalis {
namespace {

using namespace AbilityNames;
using enum AbilityEffect;
using SpeedOf = SpeedModificationPlace;
using StorageOf = StorageModificationPlace;
using LevelsOf = ObjectTypeForUpgrade;

constexpr AbilityKind Kinds[] = {
    {.Name = "income_boost", .Effect = Income},
    {.Name = "speed_boost", .Effect = Speed, .Speeds = {SpeedOf::Field}},
    {.Name = "truck_speed_boost", .Effect = Speed, .Speeds = {SpeedOf::Truck}},
    {.Name = "conveyor_speed_boost", .Effect = Speed, .Speeds = {SpeedOf::Conveyor}},
    {.Name = "truck_and_conveyor_speed_boost", .Effect = Speed, .Speeds = {SpeedOf::Truck, SpeedOf::Conveyor}},
    {.Name = "income_and_speed_boost", .Effect = SpeedAndIncome, .Speeds = {SpeedOf::Field}},
    {.Name = "truck_storage_boost", .Effect = Storage, .Storages = {StorageOf::Truck}},
    {.Name = "conveyor_storage_boost", .Effect = Storage, .Storages = {StorageOf::Conveyor}},
    {.Name = "truck_and_conveyor_storage_boost",
     .Effect = Storage,
     .Storages = {StorageOf::Truck, StorageOf::Conveyor}},
    {.Name = FieldPriceDownAbility},
    {.Name = TruckPriceDownAbility},
    {.Name = ConveyorPriceDownAbility},
    {.Name = AllUpgradesPriceDown},
    {.Name = IncreaseMetaOnRobotDestroyAbility},
    {.Name = IncomeBoostOnFirstOpenedField},
    {.Name = IncomeBoostOnLastOpenedField},
    {.Name = IncomeBoostOnNeighboursFields},
    {.Name = SpeedBoostOnNeighboursFields},
    {.Name = NeighboursFieldsUpgradeWhileWorkingOnPlace, .Effect = Levels},
    {.Name = "truck_upgrade_while_working_on_truck", .Effect = Levels, .Upgrades = {LevelsOf::Truck}},
    {.Name = "conveyor_upgrade_while_working_on_conveyor", .Effect = Levels, .Upgrades = {LevelsOf::Conveyor}},
    {.Name = "field_upgrade_while_working_on_field", .Effect = Levels, .Upgrades = {LevelsOf::CurrentField}},
    {.Name = "all_upgrade_while_working",
     .Effect = Levels,
     .Upgrades = {LevelsOf::AllField, LevelsOf::Truck, LevelsOf::Conveyor}},
    {.Name = "timed_upgrade_conveyor_ability", .Effect = TimedLevels, .Upgrades = {LevelsOf::Conveyor}},
    {.Name = "timed_upgrade_truck_ability", .Effect = TimedLevels, .Upgrades = {LevelsOf::Truck}},
    {.Name = "timed_upgrade_truck_and_conveyor_ability",
     .Effect = TimedLevels,
     .Upgrades = {LevelsOf::Truck, LevelsOf::Conveyor}},
    {.Name = "timed_upgrade_all_objects_ability",
     .Effect = TimedLevels,
     .Upgrades = {LevelsOf::AllField, LevelsOf::Truck, LevelsOf::Conveyor}},
};

}  // namespace

const AbilityKind* AbilityKind::Find(std::string_view name) {
  auto found = std::ranges::find(Kinds, name, &AbilityKind::Name);
  return found == std::end(Kinds) ? nullptr : found;
}

}  // namespace Verdalis
