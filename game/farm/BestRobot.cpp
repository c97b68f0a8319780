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
  using Robot = std::shared_ptr<RobotState>;
  const auto speed = [&](const Robot& robot, const Machine& at) {
    return robot->Speed * rules.GetBonusSpeedMultiplierByLevel(robot->Level) * WorthOfAbilities(*robot, at, lastField);
  };
  const auto onField = [&](const Robot& robot) {
    return robot->Income * rules.GetBonusIncomeMultiplierByLevel(robot->Level) *
           speed(robot, isField ? place : Machine{AreaType::Field, -1});
  };
  auto robots = info.GetRobotsForPaddock();
  if (robots.empty()) return {};
  if (isField) return (*std::ranges::max_element(robots, {}, onField))->Name;

  std::ranges::stable_sort(robots, {}, [&](const Robot& robot) {
    return std::pair(-WorthOfAbilities(*robot, place, lastField), onField(robot));
  });
  int wanted = 0;
  for (int field = 0; field < info.GetOpenFieldsNum(); ++field) wanted += !info.IsFieldAutomated(field);
  if (std::ssize(robots) <= wanted) return {};
  robots.resize(robots.size() - static_cast<size_t>(wanted));
  return (*std::ranges::max_element(robots, {}, [&](const Robot& robot) { return speed(robot, place); }))->Name;
}

}  // namespace Verdalis
