#include "game/farm/BestRobot.h"

#include "game/farm/FarmInfoProvider.h"
#include "game/state/GameState.h"

namespace Verdalis {
namespace {

float WorthOfAbilities(const RobotState& robot, const Machine& place, const RobotInfoProvider& robots) {
  float worth = 1;
  for (const auto& ability : robot.AbilityStates) {
    const auto type = std::ranges::find(ability->AbilityTypes, place.PlaceType, &AbilityType::Type);
    if (type != ability->AbilityTypes.end() && robots.Works(*ability, robot.Name, place))
      worth *= 1 + (type->Multiplier - 1) * static_cast<float>(ability->Level + 1);  // more with each star
  }
  return worth;
}

// How many in the paddock wait for a field: each open one has a robot, and those that open next have the ones that
// quests will want there. For a field that is further off a robot would stand about for half a level.
int CountWaitingForFields(const FarmInfoProvider& info) {
  constexpr int FieldsAhead = 4;
  const int open = info.GetOpenFieldsNum();
  int waiting = std::clamp(info.GetRobotsNumForQuests(), open, open + FieldsAhead);
  for (int field = 0; field < open; ++field) waiting -= info.IsFieldAutomated(field);
  return waiting;
}

}  // namespace

std::string FindBestRobotFor(const Machine& place, const FarmInfoProvider& info) {
  const auto& rules = Player<RobotsController>();
  const bool isField = place.PlaceType == RobotInstalledPlaceType::Field;
  using Robot = std::shared_ptr<RobotState>;
  const auto speed = [&](const Robot& robot, const Machine& at) {
    return robot->Speed * rules.GetBonusSpeedMultiplierByLevel(robot->Level) *
           WorthOfAbilities(*robot, at, info.RobotInfoProvider);
  };
  const auto onField = [&](const Robot& robot) {
    return robot->Income * rules.GetBonusIncomeMultiplierByLevel(robot->Level) *
           speed(robot, isField ? place : Machine{AreaType::Field, -1});
  };
  auto robots = info.GetRobotsForPaddock();
  if (robots.empty() || info.BoostersInfoProvider.HasLightning(place.PlaceType)) return {};
  if (isField) return (*std::ranges::max_element(robots, {}, onField))->Name;

  std::ranges::stable_sort(robots, {}, [&](const Robot& robot) {
    return std::pair(-WorthOfAbilities(*robot, place, info.RobotInfoProvider), onField(robot));
  });
  const int waiting = CountWaitingForFields(info);
  if (std::ssize(robots) <= waiting) return {};
  robots.resize(robots.size() - static_cast<size_t>(waiting));
  return (*std::ranges::max_element(robots, {}, [&](const Robot& robot) { return speed(robot, place); }))->Name;
}

}  // namespace Verdalis
