#include "game/robots/RobotsCache.h"

#include "framework/log/Log.h"
#include "game/state/RobotsController.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

using Creator = std::unique_ptr<IAbility> (*)(const std::shared_ptr<BaseAbilityState>&, IFreeUpgrades*);

template <class Ability, class State, auto... Objects>
std::unique_ptr<IAbility> Make(const std::shared_ptr<BaseAbilityState>& abilityState,
                               [[maybe_unused]] IFreeUpgrades* farm) {
  auto state = std::dynamic_pointer_cast<State>(abilityState);
  if (!state) return nullptr;
  if constexpr (std::is_same_v<Ability, TimedUpgradeAbility>)
    return std::make_unique<Ability>(std::move(state), SetOf{Objects...}, farm);
  else if constexpr (sizeof...(Objects) > 0)
    return std::make_unique<Ability>(std::move(state), SetOf{Objects...});
  else
    return std::make_unique<Ability>(std::move(state));
}

template <class Ability, auto... Places>
constexpr Creator Factor = Make<Ability, FloatOneParameterState, Places...>;
template <ObjectTypeForUpgrade... Objects>
constexpr Creator Levels = Make<ObjectUpgradeWhileWorkingOnPlace, IntOneParameterState, Objects...>;
template <ObjectTypeForUpgrade... Objects>
constexpr Creator Timed = Make<TimedUpgradeAbility, TimedUpgradeState, Objects...>;

using namespace AbilityNames;
using Speed = SpeedModificationPlace;
using Storage = StorageModificationPlace;
using Upgrade = ObjectTypeForUpgrade;
constexpr std::pair<std::string_view, Creator> Creators[] = {
    {SpeedBoost, Factor<SpeedBonusAbility, Speed::Field>},
    {TruckSpeedBoost, Factor<SpeedBonusAbility, Speed::Truck>},
    {ConveyorSpeedBonus, Factor<SpeedBonusAbility, Speed::Conveyor>},
    {TruckAndConveyorSpeedBoost, Factor<SpeedBonusAbility, Speed::Truck, Speed::Conveyor>},
    {IncomeAndSpeedBonus, Factor<SpeedAndIncomeBoostAbility, Speed::Field>},
    {IncomeBoost, Factor<IncomeBonusAbility>},
    {TruckStorageBoost, Factor<StorageBonusAbility, Storage::Truck>},
    {ConveyorStorageBoost, Factor<StorageBonusAbility, Storage::Conveyor>},
    {TruckAndConveyorStorageBoost, Factor<StorageBonusAbility, Storage::Truck, Storage::Conveyor>},
    {FieldPriceDownAbility, Factor<FactorAbility>},
    {TruckPriceDownAbility, Factor<FactorAbility>},
    {ConveyorPriceDownAbility, Factor<FactorAbility>},
    {AllUpgradesPriceDown, Factor<FactorAbility>},
    {IncreaseMetaOnRobotDestroyAbility, Factor<FactorAbility>},
    {IncomeBoostOnFirstOpenedField, Factor<FactorAbility>},
    {IncomeBoostOnLastOpenedField, Factor<FactorAbility>},
    {IncomeBoostOnNeighboursFields, Factor<FactorAbility>},
    {SpeedBoostOnNeighboursFields, Factor<FactorAbility>},
    {NeighboursFieldsUpgradeWhileWorkingOnPlace, Levels<>},
    {TruckUpgradeWhileWorkingOnTruck, Levels<Upgrade::Truck>},
    {ConveyorUpgradeWhileWorkingOnConveyor, Levels<Upgrade::Conveyor>},
    {FieldUpgradeWhileWorkingOnField, Levels<Upgrade::CurrentField>},
    {AllUpgradeWhileWorking, Levels<Upgrade::AllField, Upgrade::Truck, Upgrade::Conveyor>},
    {TimedUpgradeConveyorAbility, Timed<Upgrade::Conveyor>},
    {TimedUpgradeTruckAbility, Timed<Upgrade::Truck>},
    {TimedUpgradeTruckAndConveyorAbility, Timed<Upgrade::Truck, Upgrade::Conveyor>},
    {TimedUpgradeAllObjectsAbility, Timed<Upgrade::AllField, Upgrade::Truck, Upgrade::Conveyor>},
};

}  // namespace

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

std::shared_ptr<Robot> RobotFactory::CreateRobot(const RobotState& state) const {
  auto robot = std::make_shared<Robot>(state.Name);
  for (const auto& abilityState : state.AbilityStates)
    if (std::unique_ptr<IAbility> ability = CreateAbility(abilityState)) robot->AddAbility(std::move(ability));
  return robot;
}

std::unique_ptr<IAbility> RobotFactory::CreateAbility(const std::shared_ptr<BaseAbilityState>& abilityState) const {
  if (!abilityState) return nullptr;
  auto creator = std::ranges::find(Creators, abilityState->Name, &std::pair<std::string_view, Creator>::first);
  if (creator != std::end(Creators)) return creator->second(abilityState, _farm);
  VQ::Log::TraceErrorFormat(VerdalisLogTag::RobotStateGenerator, "Can't create ability {0} - creator not found",
                            abilityState->Name);
  return nullptr;
}

void RobotsCache::InitWithAllRobots() {
  _robots.clear();
  for (const auto& state : _robotsController.AllStates()) _robots.push_back(_factory.CreateRobot(*state));
  OnCacheUpdated.Fire();
}

void RobotsCache::TryAddRobot(const std::string& robotName) {
  if (robotName.empty() || HasRobot(robotName)) return;
  std::shared_ptr<RobotState> state = _robotsController.GetRobotState(robotName);
  if (!state) return;
  _robots.push_back(_factory.CreateRobot(*state));
  OnCacheUpdated.Fire();
}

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
