#include "game/farm/RobotsManager.h"

#include "framework/events/EventManager.h"
#include "game/events/FarmEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/MetaController.h"
#include "game/state/Purchase.h"

namespace Verdalis {

using Place = RobotInstalledPlaceType;

RobotsManager::RobotsManager(GameplayController& gameplayController, RobotsController& robotsController,
                             const FarmInfoProvider& farmInfoProvider, IFreeUpgrades& farm)
    : _gameplayController(gameplayController),
      _robotsController(robotsController),
      _farmInfoProvider(farmInfoProvider),
      _cache(robotsController, RobotFactory(&farm)) {
  for (const std::string& robot : farmInfoProvider.RobotInfoProvider.GetPlacedWorkerNames()) _cache.TryAddRobot(robot);
  RefreshTimedAbilities();
  _cache.OnCacheUpdated.Subscribe(this, {this, &RobotsManager::RefreshTimedAbilities});
  VQ::Hear<Events::CurLevelChanged>(this, &RobotsManager::OnLevelChanged);
  VQ::Hear<Events::RobotUpgraded>(this, &RobotsManager::OnRobotUpgraded);
}

void RobotsManager::TryAutomateField(const WorkerName& worker, int fieldIndex) {
  TryLogFirstAction();
  if (worker.IsNobody() || fieldIndex < 0 || _farmInfoProvider.IsRobotHiredOnField(worker, fieldIndex)) return;
  TryRemoveFromOldPlace(worker);
  TryRemoveRobotFromField(fieldIndex);
  SetRobotOnField(worker, fieldIndex);
  if (worker.IsRobot()) TrySetFarmerOnRemainigOpenedField();
}

void RobotsManager::AutomateMachine(const std::string& robotName, Place machine) {
  TryLogFirstAction();
  if (robotName.empty()) return;
  TryRemoveFromOldPlace(robotName);
  RemoveRobotFromMachine(machine);
  WriteRobotOfMachine(robotName, machine);
  BringToLife(robotName);
}

void RobotsManager::TryRemoveFromOldPlace(const WorkerName& worker) {
  if (worker.IsNobody()) return;
  switch (Place place = _farmInfoProvider.RobotInfoProvider.GetRobotPlace(worker)) {
    case Place::Field: TryRemoveRobotFromField(_farmInfoProvider.GetRobotCurFieldIndex(worker)); break;
    case Place::Truck:
    case Place::Conveyor:
      RemoveRobotFromMachine(place);
      VQ::EventManager::Fire(Events::RobotDropped{place});
      break;
    default: break;
  }
  if (worker.IsRobot()) TrySetFarmerOnRemainigOpenedField();
}

void RobotsManager::TryRemoveRobotFromField(int fieldIndex) {
  if (fieldIndex < 0) return;
  const WorkerName worker = _farmInfoProvider.GetCurFieldRobotName(fieldIndex, true);
  if (worker.IsNobody()) return;
  _cache.RemoveRobot(worker);
  _gameplayController.TrySetRobot(_gameplayController.CurLevelId(), fieldIndex, "");
}

void RobotsManager::RemoveRobotFromMachine(Place machine) {
  std::string robot = _farmInfoProvider.GetRobotNameForAreaType(machine);
  if (robot.empty()) return;
  _cache.RemoveRobot(robot);
  WriteRobotOfMachine("", machine);
}

void RobotsManager::WriteRobotOfMachine(const std::string& robotName, Place machine) {
  const LevelId& level = _gameplayController.CurLevelId();
  if (machine == Place::Truck)
    _gameplayController.TrySetRobotOnTruck(level, robotName);
  else
    _gameplayController.TrySetRobotOnConveyor(level, robotName);
}

void RobotsManager::SetRobotOnField(const WorkerName& worker, int fieldIndex) {
  if (!_gameplayController.TrySetRobot(_gameplayController.CurLevelId(), fieldIndex, worker)) return;
  if (worker.IsRobot()) BringToLife(worker);
}

const SoftCurrency& RobotsManager::PriceToAutomate(AreaType machine) const {
  return machine == AreaType::Truck ? _farmInfoProvider.GetTruckManagerPriceSoft()
                                    : _farmInfoProvider.GetConveyorsManagerPriceSoft();
}

bool RobotsManager::TryAutomate(AreaType machine) {
  const LevelId& level = _gameplayController.CurLevelId();
  return Buy(Coins{level, PriceToAutomate(machine)}, [&] {
    return machine == AreaType::Truck ? _gameplayController.TryAutomateTruck(level)
                                      : _gameplayController.TryAutomateConveyors(level);
  });
}

bool RobotsManager::CanRaise(const std::string& robotName, int levels) const {
  const int price = _robotsController.GetUpgradeMetaPrice(robotName, levels);
  return price > 0 && Tokens{price}.CanPay() && _farmInfoProvider.RobotInfoProvider.IsRobotUpgradeUnlocked() &&
         Player<MetaController>().HasUseForRobots();
}

bool RobotsManager::TryRaise(const std::string& robotName, int levels) {
  const Tokens price{_robotsController.GetUpgradeMetaPrice(robotName, levels), "upgrade_robot"};
  return CanRaise(robotName, levels) &&
         Buy(price, [&] { return _robotsController.TryUpgradeRobot(robotName, price.Amount); });
}

bool RobotsManager::TryTeach(const std::string& robotName, std::shared_ptr<BaseAbilityState> ability) {
  const auto robot = _robotsController.GetRobotState(robotName);
  if (!robot || std::ranges::count(robot->AbilityStatesForSelection, ability) == 0) return false;
  robot->AbilityStatesForSelection.clear();
  Reports().LogEvent(Events::Analytics::RobotNewTalentEvent(*ability));
  return _robotsController.TryAddAbility(*robot, std::move(ability));
}

bool RobotsManager::TryDismantle(const std::string& robotName) {
  const auto robot = _robotsController.GetRobotState(robotName);
  if (!robot || !_farmInfoProvider.CanSpareRobot()) return false;
  const int tokens = _farmInfoProvider.RobotInfoProvider.GetRobotDecompileMeta(robotName);
  _robotsController.TryToRemoveRobot(robotName);
  TryRemoveFromOldPlace(robotName);
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(tokens);
  VQ::EventManager::Fire(Events::RobotDecompiled{robot, tokens});
  GameState::Instance().Save();
  return true;
}

void RobotsManager::SetFarmerOnStartField() { SetRobotOnField(WorkerName::Farmer(), 0); }

void RobotsManager::TrySetFarmerOnRemainigOpenedField() {
  int openFields = _farmInfoProvider.GetOpenFieldsNum();
  TryRemoveRobotFromField(_farmInfoProvider.GetRobotCurFieldIndex(WorkerName::Farmer()));
  for (int field = 0; field < openFields; ++field) {
    if (_farmInfoProvider.IsFieldAutomated(field)) continue;
    SetRobotOnField(WorkerName::Farmer(), field);
    return;
  }
}

void RobotsManager::BringToLife(const std::string& robotName) {
  _cache.TryAddRobot(robotName);
  const Machine place = _farmInfoProvider.RobotInfoProvider.WhereIs(robotName);
  for (IInstantAbility* ability : _cache.GetAbilitiesFromRobot<IInstantAbility>(robotName))
    if (!ability->IsUsed()) ability->ApplyAbility(place);
}

// Abilities that act once do so anew on each level.
void RobotsManager::OnLevelChanged() {
  for (const auto& [robot, ability] : _cache.GetAbilitiesFromAllRobots<IInstantAbility>()) ability->SetIsUsed(false);
}

// One that has been learnt at work doesn't know yet where that is.
void RobotsManager::RefreshTimedAbilities() {
  const auto& robots = _farmInfoProvider.RobotInfoProvider;
  _timedAbilities.clear();
  for (const auto& robot : _cache.Robots()) {
    const Machine place = robots.WhereIs(robot->RobotName);
    for (const auto& ability : robot->AbilitiesContainer) {
      auto* timed = dynamic_cast<ITimedAbility*>(ability.get());
      if (!timed) continue;
      timed->SetRobotInstalledPlace(place);
      if (robots.Works(ability->GetState(), robot->RobotName, place)) _timedAbilities.push_back({robot, timed});
    }
  }
}

void RobotsManager::TickAbilities(float seconds) {
  // By index and with a copy: an ability's upgrade may move workers, which changes the list.
  for (size_t i = 0; i < _timedAbilities.size(); ++i) TimedAbility(_timedAbilities[i]).Ability->Tick(seconds);
}

void RobotsManager::WarpTimedAbilities(const std::vector<BoostedTimeDelta>& boostedTimes) {
  for (size_t i = 0; i < _timedAbilities.size(); ++i)
    for (TimedAbility timed = _timedAbilities[i]; const BoostedTimeDelta& each : boostedTimes)
      timed.Ability->Warp(each.Time.Sec());
}

void RobotsManager::OnRobotUpgraded(const Events::RobotUpgraded& event) {
  if (!_cache.HasRobot(event.RobotName)) return;
  _cache.RemoveRobot(event.RobotName);
  _cache.TryAddRobot(event.RobotName);
}

}  // namespace Verdalis
