/*
 * Turns saved robot records into robots with working abilities and keeps a set of them for lookup.
 * The factory finds each ability's kind by its name, and the kind's effect decides which class is
 * built around the state. The cache reads records from the controller when a robot is added and
 * fires `OnCacheUpdated` once its list is complete, so listeners see the new content.
 */
#include "game/robots/RobotsCache.h"

#include "framework/log/Log.h"
#include "game/state/RobotsController.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

// The ability is handed the same state object that the record holds. A state of another type than
// the ability expects gives null.
template <class Ability, class... Arguments>
std::unique_ptr<IAbility> Make(const std::shared_ptr<BaseAbilityState>& abilityState, const Arguments&... arguments) {
  using State = typename Ability::StateType;
  auto state = std::dynamic_pointer_cast<State>(abilityState);
  return state ? std::make_unique<Ability>(std::move(state), arguments...) : nullptr;
}

}  // namespace

// The ability must not be null. A refused one is destroyed on return, and the first of that name
// stays.
void Robot::AddAbility(std::unique_ptr<IAbility> ability) {
  if (GetAbility(ability->Name()))
    VQ::Log::TraceErrorFormat(VerdalisLogTag::RobotStateGenerator,
                              "Can't add ability {0} to robot - ability already exists", ability->Name());
  else
    AbilitiesContainer.push_back(std::move(ability));
}

const IAbility* Robot::GetAbility(std::string_view abilityName) const {
  auto found = std::ranges::find(AbilitiesContainer, abilityName, [](const auto& each) { return each->Name(); });
  return found == AbilitiesContainer.end() ? nullptr : found->get();
}

// States that yield no ability are skipped, so positions in the container may differ from those in
// the record.
std::shared_ptr<Robot> RobotFactory::CreateRobot(const RobotState& state) const {
  auto robot = std::make_shared<Robot>(state.Name);
  for (const auto& abilityState : state.AbilityStates)
    if (std::unique_ptr<IAbility> ability = CreateAbility(abilityState)) robot->AddAbility(std::move(ability));
  return robot;
}

std::unique_ptr<IAbility> RobotFactory::CreateAbility(const std::shared_ptr<BaseAbilityState>& abilityState) const {
  if (!abilityState) return nullptr;
  const AbilityKind* kind = AbilityKind::Find(abilityState->Name);
  if (!kind) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::RobotStateGenerator, "Can't create ability {0} - creator not found",
                              abilityState->Name);
    return nullptr;
  }
  // A new effect needs its own case here; without one it ends at the null below, with nothing
  // logged.
  switch (kind->Effect) {
    case AbilityEffect::Factor: return Make<FactorAbility>(abilityState);
    case AbilityEffect::Income: return Make<IncomeBonusAbility>(abilityState);
    case AbilityEffect::Speed: return Make<SpeedBonusAbility>(abilityState, kind->Machines);
    case AbilityEffect::SpeedAndIncome: return Make<SpeedAndIncomeBoostAbility>(abilityState, kind->Machines);
    case AbilityEffect::Storage: return Make<StorageBonusAbility>(abilityState, kind->Machines);
    case AbilityEffect::Levels: return Make<ObjectUpgradeWhileWorkingOnPlace>(abilityState, kind->Machines);
    case AbilityEffect::TimedLevels: return Make<TimedUpgradeAbility>(abilityState, kind->Machines, _farm);
  }
  return nullptr;
}

// Every robot is built anew. Pointers handed out earlier keep the old robots alive, but those no
// longer belong to the cache.
void RobotsCache::InitWithAllRobots() {
  _robots.clear();
  for (const auto& state : _robotsController.AllStates()) _robots.push_back(_factory.CreateRobot(*state));
  OnCacheUpdated.Fire();
}

// Abilities are built only at this moment. One added to the record later shows up after the robot
// is removed and added again, or after `InitWithAllRobots`.
void RobotsCache::TryAddRobot(const std::string& robotName) {
  if (robotName.empty() || HasRobot(robotName)) return;
  std::shared_ptr<RobotState> state = _robotsController.GetRobotState(robotName);
  if (!state) return;
  _robots.push_back(_factory.CreateRobot(*state));
  OnCacheUpdated.Fire();
}

// Any name but an empty one fires the event, even when no robot matched.
void RobotsCache::RemoveRobot(const std::string& robotName) {
  if (robotName.empty()) return;
  std::erase_if(_robots, [&](const auto& robot) { return robot->RobotName == robotName; });
  OnCacheUpdated.Fire();
}

void RobotsCache::Clear() {
  _robots.clear();
  OnCacheUpdated.Fire();
}

std::shared_ptr<const Robot> RobotsCache::GetRobot(const std::string& robotName) const {
  auto found = std::ranges::find(
      _robots, robotName, [](const auto& robot) -> auto& { return robot->RobotName; });
  return found == _robots.end() ? nullptr : *found;
}

}  // namespace Verdalis
