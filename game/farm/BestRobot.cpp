#include "game/farm/BestRobot.h"

#include "game/farm/FarmInfoProvider.h"
#include "game/state/GameState.h"

namespace Verdalis {
namespace {

float WorthOfAbilities(const RobotState& robot, const Machine& place, int lastField) {
  float worth = 1;
  for (const auto& ability : robot.AbilityStates) {
    const auto type = std::ranges::find(ability->AbilityTypes, place.PlaceType, &AbilityType::Type);
    const bool isForAnotherField =
        (ability->Name == AbilityNames::IncomeBoostOnFirstOpenedField && place.FieldIndex != 0) ||
        (ability->Name == AbilityNames::IncomeBoostOnLastOpenedField && place.FieldIndex != lastField);
    if (type != ability->AbilityTypes.end() && !isForAnotherField)
      worth *= 1 + (type->Multiplier - 1) * static_cast<float>(ability->Level + 1);  // more with each star
  }
  return worth;
}

}  // namespace

std::string FindBestRobotFor(const Machine& place, const FarmInfoProvider& info) {
  const auto& rules = Player<RobotsController>();
  const bool isField = place.PlaceType == RobotInstalledPlaceType::Field;
  const int lastField = info.GetOpenFieldsNum() - 1;
  const auto worth = [&](const std::shared_ptr<RobotState>& robot) {
    const float onField = robot->Income * rules.GetBonusIncomeMultiplierByLevel(robot->Level) * robot->Speed *
                          rules.GetBonusSpeedMultiplierByLevel(robot->Level) *
                          WorthOfAbilities(*robot, isField ? place : Machine{AreaType::Field, -1}, lastField);
    return isField ? std::pair(onField, 0.0F) : std::pair(WorthOfAbilities(*robot, place, lastField), -onField);
  };
  const auto robots = info.GetRobotsForPaddock();
  const auto best = std::ranges::max_element(robots, {}, worth);
  return best == robots.end() ? std::string() : (*best)->Name;
}

}  // namespace Verdalis
