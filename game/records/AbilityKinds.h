#pragma once

#include "game/values/Kinds.h"

namespace Verdalis {

// Some of the farm's machines. `Field` stands for all fields.
class MachineSet {
 public:
  constexpr MachineSet(std::initializer_list<RobotInstalledPlaceType> machines) {
    for (RobotInstalledPlaceType each : machines) _bits |= 1U << static_cast<unsigned>(each);
  }
  constexpr bool Has(RobotInstalledPlaceType machine) const {
    return (_bits >> static_cast<unsigned>(machine) & 1U) != 0;
  }

 private:
  unsigned _bits = 0;
};

// The abilities that the rules ask for by their names.
namespace AbilityNames {
inline constexpr std::string_view FieldPriceDownAbility = "field_price_down_ability";
inline constexpr std::string_view TruckPriceDownAbility = "truck_price_down_ability";
inline constexpr std::string_view ConveyorPriceDownAbility = "conveyor_price_down_ability";
inline constexpr std::string_view AllUpgradesPriceDown = "all_upgrades_price_down";
inline constexpr std::string_view IncreaseMetaOnRobotDestroyAbility = "increase_meta_on_robot_destroy";
inline constexpr std::string_view IncomeBoostOnFirstOpenedField = "income_boost_on_first_opened_field";
inline constexpr std::string_view IncomeBoostOnLastOpenedField = "income_boost_on_last_opened_field";
inline constexpr std::string_view IncomeBoostOnNeighboursFields = "income_boost_on_neighbours_fields";
inline constexpr std::string_view SpeedBoostOnNeighboursFields = "speed_boost_on_neighbours_fields";
inline constexpr std::string_view FieldUpgradeWhileWorkingOnField = "field_upgrade_while_working_on_field";
inline constexpr std::string_view NeighboursFieldsUpgradeWhileWorkingOnPlace =
    "neighbours_fields_upgrade_while_working_on_place";
}  // namespace AbilityNames

enum class AbilityEffect {
  Factor,  // for the rule that asks for the ability by its name
  Income,
  Speed,
  SpeedAndIncome,
  Storage,
  Levels,      // that count as long as the robot works
  TimedLevels  // that stay, given again and again
};

// Where its robot has to work for it.
enum class AbilityPlace {
  Configured,  // one of the ability's types
  Any,
  FirstField,
  LastField,  // of the open ones
  NextToWorker,
  NextToRobot
};

// What an ability does, to what, and where. All that there are stand in AbilityKinds.cpp.
struct AbilityKind {
  std::string_view Name;  // in configurations, saves and texts
  AbilityEffect Effect = AbilityEffect::Factor;
  MachineSet Machines = {};  // whose speed, storage or levels
  AbilityPlace Place = AbilityPlace::Configured;

  static const AbilityKind* Find(std::string_view name);  // null for one that the game doesn't have
};

}  // namespace Verdalis
