/*
 * Answers where robots work on the current level and what their abilities bring there. Places are
 * not stored here: they are looked up each time from the worker names in the level's state, while
 * the robots and their abilities come from a cache. Works decides whether an ability counts at a
 * place, and ForEachActive uses it to gather the effects on the whole farm. Income and speed of a
 * single worker are built from the robot's own values, its level and its neighbours.
 */
#include "game/robots/RobotInfoProvider.h"

#include <cmath>

#include "framework/events/EventManager.h"
#include "game/events/RobotEvents.h"
#include "game/records/RewardInfo.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"

namespace Verdalis {
namespace {

using RobotPtr = std::shared_ptr<const Robot>;

// The fields behind the first closed one don't count.
std::span<const std::shared_ptr<FieldState>> OpenFields(const GameplayLevelState& level) {
  // The result points into the level's own list, so the caller must keep the level alive while
  // using it.
  const auto& fields = level.FieldStates;
  auto closed = std::ranges::find_if(fields, [](const auto& field) { return field->UpgradeLevel < 0; });
  return {fields.begin(), closed};
}

int FieldOf(const GameplayLevelState& level, const std::string& robotName) {
  auto fields = OpenFields(level);
  auto field = std::ranges::find_if(fields, [&](const auto& each) { return each->ActiveWorkerName == robotName; });
  // An empty name would equal that of a field without a worker, so it is ruled out here.
  return robotName.empty() || field == fields.end() ? -1 : static_cast<int>(field - fields.begin());
}

Machine PlaceOf(const GameplayLevelState& level, const std::string& robotName) {
  using enum RobotInstalledPlaceType;
  // Without this check an empty name would match a conveyor or truck that nobody runs.
  if (robotName.empty()) return {Unknown, -1};
  if (robotName == level.ConveyorsState->ActiveWorkerName) return {Conveyor, -1};
  if (robotName == level.TruckState->ActiveWorkerName) return {Truck, -1};
  const int field = FieldOf(level, robotName);
  // FieldOf gives -1 for a robot that works nowhere, and that index then goes with Unknown.
  return {field == -1 ? Unknown : Field, field};
}

// A robot may be missing, and so may its ability.
float FactorOf(const RobotPtr& robot, std::string_view abilityName) {
  // The cast gives null both for an absent ability and for one without a factor; either way the
  // result is 1, which changes no product.
  auto* ability = robot ? dynamic_cast<const FactorAbility*>(robot->GetAbility(abilityName)) : nullptr;
  return ability ? ability->Factor() : 1;
}

int LevelsOf(const RobotPtr& robot, std::string_view abilityName) {
  auto* ability =
      robot ? dynamic_cast<const ObjectUpgradeWhileWorkingOnPlace*>(robot->GetAbility(abilityName)) : nullptr;
  // Levels are added up, so here the neutral value is 0.
  return ability ? ability->LevelBonus() : 0;
}

float CalcSpeedMultiplier(const ISpeedModifier& modifier, RobotInstalledPlaceType place) {
  return modifier.CanBeAppliedForPlace(place) ? modifier.SpeedMultiplier() : 1;
}

// What its abilities bring it on any field.
float OwnIncomeBoost(const Robot& robot) {
  float own = 1;
  for (const IFieldIncomeModifier* boost : robot.FindAllAbilities<IFieldIncomeModifier>())
    own *= boost->IncomeMultiplier();
  return own;
}
float OwnSpeedBoost(const Robot& robot) {
  float own = 1;
  // Abilities that speed up only other machines count as 1 here.
  for (const ISpeedModifier* boost : robot.FindAllAbilities<ISpeedModifier>())
    own *= CalcSpeedMultiplier(*boost, RobotInstalledPlaceType::Field);
  return own;
}

// 1.25 takes a quarter off.
float CalcPriceDownMultiplier(float value) { return std::clamp(1 - (value - 1), 0.0F, 1.0F); }

}  // namespace

RobotInfoProvider::RobotInfoProvider(GameplayController& gameplayController, const DefsController& defsController,
                                     const RobotsController& robotsController,
                                     const BoostersController& boostersController)
    : _gameplayController(gameplayController),
      _defsController(defsController),
      _robotsController(robotsController),
      _boostersController(boostersController),
      _robotsCache(robotsController, RobotFactory()) {
  // The cache takes in the robots known now; robots added or upgraded later are announced by the
  // two events below.
  _robotsCache.InitWithAllRobots();
  VQ::Hear<Events::RobotAdded>(this, &RobotInfoProvider::OnRobotsChanged);
  VQ::Hear<Events::RobotUpgraded>(this, &RobotInfoProvider::OnRobotsChanged);
}

// By the number of the current level

bool RobotInfoProvider::IsRobotUpgradeUnlocked() const {
  return IsLevelMoreThan(_defsController.MaxLevelWithoutRobotUpgrade());
}
bool RobotInfoProvider::CanUseRobotAbilities() const {
  return IsLevelMoreThan(_defsController.MaxRobotBonusDisabledGameplayLevel());
}
// The index counts from 0 and the limit is a level number. With a limit of 5, index 4 is level 5
// and still locked, index 5 is level 6 and unlocked.
bool RobotInfoProvider::IsLevelMoreThan(int levelIndex) const { return CurLevel().GlobalIndex() + 1 > levelIndex; }
LevelId RobotInfoProvider::CurLevel() const { return _gameplayController.CurLevelId(); }

// Who works where

std::optional<RewardInfo> RobotInfoProvider::TryMakeRobots(const RewardInfo& reward) const {
  // All or nothing: the caller gets either every robot of the reward or no reward at all.
  RewardInfo ready = _robotsController.CreateRandomRobots(reward);
  // A negative amount counts as 0. One ready robot and a random entry with amount 2 make 3 wanted.
  size_t wanted = reward.RobotStates.size();
  for (const RandomRobotInfo& random : reward.RandomRobotInfos)
    wanted += static_cast<size_t>(std::max(random.Amount, 0));
  if (ready.RobotStates.size() == wanted) return ready;
  // The robots made here took names, which go back to the list. The loop skips as many as the
  // reward brought ready, which relies on those coming first in the result.
  for (size_t i = reward.RobotStates.size(); i < ready.RobotStates.size(); ++i)
    _robotsController.ReturnNameToNameList(ready.RobotStates[i]->Name);
  return std::nullopt;
}

WorkerName RobotInfoProvider::GetCurFieldRobotName(int fieldIndex, bool farmerIncluded) const {
  WorkerName worker = _gameplayController.GetFieldRobotName(CurLevel(), fieldIndex);
  // Without the farmer, a field that he works looks the same as one without a worker: the name is
  // empty.
  return farmerIncluded || worker.IsRobot() ? worker : WorkerName();
}

int RobotInfoProvider::GetRobotCurFieldIndex(const std::string& robotName) const {
  return FieldOf(*Level(), robotName);
}

bool RobotInfoProvider::IsRobotHiredOnField(const std::string& robotName, int fieldIndex) const {
  return GetCurFieldRobotName(fieldIndex, true) == robotName;
}

std::string RobotInfoProvider::GetConveyorRobotName() const { return Level()->ConveyorsState->ActiveWorkerName; }
std::string RobotInfoProvider::GetTruckRobotName() const { return Level()->TruckState->ActiveWorkerName; }

Machine RobotInfoProvider::WhereIs(const std::string& robotName) const { return PlaceOf(*Level(), robotName); }

// The place is passed in and need not be where the robot stands now, so an ability can also be
// judged for a place that the robot might take.
bool RobotInfoProvider::Works(const BaseAbilityState& ability, const std::string& robotName,
                              const Machine& place) const {
  using enum RobotInstalledPlaceType;
  // An ability whose name has no kind works nowhere.
  const AbilityKind* kind = AbilityKind::Find(ability.Name);
  if (!kind || place.PlaceType == Unknown) return false;
  // One suitable neighbour on either side is enough.
  const auto isBeside = [&](bool (WorkerName::*isOne)() const) {
    return (GetWorkerBeside(robotName, place, -1).*isOne)() || (GetWorkerBeside(robotName, place, 1).*isOne)();
  };
  const auto hasLightning = [this](RobotInstalledPlaceType machine) {
    return _boostersController.HasLightning(machine);
  };
  switch (kind->Place) {
    case AbilityPlace::Any: return !hasLightning(place.PlaceType);
    case AbilityPlace::FirstField: return place == Machine{Field, 0};
    // Without open fields the last index would be -1, which PlaceOf never gives together with
    // Field.
    case AbilityPlace::LastField: return place == Machine{Field, static_cast<int>(OpenFields(*Level()).size()) - 1};
    case AbilityPlace::NextToWorker: return isBeside(&WorkerName::IsSomebody);
    case AbilityPlace::NextToRobot: return isBeside(&WorkerName::IsRobot);
    case AbilityPlace::Configured: break;
  }
  // Lightning needs nobody who makes its machine faster or larger.
  const bool isForWork = kind->Effect == AbilityEffect::Speed || kind->Effect == AbilityEffect::Storage;
  // Lightning on one machine is not enough to idle an ability for both: with lightning on the
  // truck alone, a speed ability for truck and conveyor still has work at the conveyor.
  const bool hasWork = std::ranges::any_of(std::array{Truck, Conveyor}, [&](RobotInstalledPlaceType machine) {
    return kind->Machines.Has(machine) && !hasLightning(machine);
  });
  // The robot must stand at one of the places configured for the ability. Effects other than speed
  // and storage don't depend on lightning here.
  return std::ranges::count(ability.AbilityTypes, place.PlaceType, &AbilityType::Type) > 0 && (hasWork || !isForWork);
}

std::vector<std::string> RobotInfoProvider::GetPlacedWorkerNames() const {
  LevelState level = Level();
  std::vector<std::string> robots;
  auto add = [&](const WorkerName& worker) {
    if (worker.IsRobot()) robots.push_back(worker);
  };
  // Fields come first in their order, then the conveyor and the truck. The farmer and empty places
  // are left out.
  for (const auto& field : OpenFields(*level)) add(field->ActiveWorkerName);
  add(level->ConveyorsState->ActiveWorkerName);
  add(level->TruckState->ActiveWorkerName);
  return robots;
}

RobotPtr RobotInfoProvider::GetRobotOnPreviousField(const std::string& robotName) const {
  return GetNeighbour(robotName, WhereIs(robotName), -1);
}
RobotPtr RobotInfoProvider::GetRobotOnNextField(const std::string& robotName) const {
  return GetNeighbour(robotName, WhereIs(robotName), 1);
}

WorkerName RobotInfoProvider::GetWorkerBeside(const std::string& robotName, const Machine& place, int distance) const {
  LevelState level = Level();
  auto fields = OpenFields(*level);
  auto neighbour = static_cast<size_t>(place.FieldIndex + distance);  // before the first one: beyond all
  // The type must be checked as well as the index: truck and conveyor have index -1, so their next
  // neighbour would otherwise be field 0.
  if (place.PlaceType != RobotInstalledPlaceType::Field || neighbour >= fields.size()) return {};
  const WorkerName& worker = fields[neighbour]->ActiveWorkerName;
  // This matters when a move is weighed. If a robot on field 2 is asked about field 3, its
  // neighbour at distance -1 would be itself; the farmer is counted there instead.
  return worker == robotName ? WorkerName::Farmer() : worker;  // who takes over the field that it leaves
}

RobotPtr RobotInfoProvider::GetNeighbour(const std::string& robotName, const Machine& place, int distance) const {
  return _robotsCache.GetRobot(GetWorkerBeside(robotName, place, distance));
}

// An invalid level has nobody.
RobotInfoProvider::LevelState RobotInfoProvider::Level() const {
  // Callers can therefore dereference the result without a check; the substitute has no fields and
  // no workers.
  LevelState level = _gameplayController.GetLevelState(CurLevel());
  return level ? level : std::make_shared<GameplayLevelState>();
}

// Factors

template <class T, class Act>
void RobotInfoProvider::ForEachActive(Act act) const {
  // Held for the whole loop, so that all places are taken from the same level.
  LevelState level = Level();
  for (const RobotPtr& robot : _robotsCache.Robots()) {
    // Found once for each robot, as all its abilities share it. Robots without a place add nothing
    // to the farm.
    const Machine place = PlaceOf(*level, robot->RobotName);
    if (place.PlaceType == RobotInstalledPlaceType::Unknown) continue;
    for (const auto& ability : robot->AbilitiesContainer)
      if (auto* found = dynamic_cast<const T*>(ability.get());
          found && Works(ability->GetState(), robot->RobotName, place))
        act(*found);
  }
}

float RobotInfoProvider::GetRobotIncomeMult(const std::string& robotName) const {
  return GetRobotIncomeMultAtLevel(robotName, GetRobotLevel(robotName));
}

float RobotInfoProvider::GetRobotIncomeMultAtLevel(const std::string& robotName, int level,
                                                   const Machine& place) const {
  // Boosts from the sides are taken directly from the neighbours' abilities, without asking Works.
  // They are computed before the robot is looked up, because the farmer gets them too.
  float neighbours = FactorOf(GetNeighbour(robotName, place, -1), AbilityNames::IncomeBoostOnNeighboursFields) *
                     FactorOf(GetNeighbour(robotName, place, 1), AbilityNames::IncomeBoostOnNeighboursFields);
  RobotPtr robot = _robotsCache.GetRobot(robotName);
  if (!robot) return neighbours;  // the farmer

  // All factors multiply: a base of 2, a level factor of 1.5 and a neighbour's 1.2 give 3.6 before
  // the robot's own boosts.
  float income = GetRobotBaseIncome(robotName) * _robotsController.GetBonusIncomeMultiplierByLevel(level) * neighbours;
  income *= OwnIncomeBoost(*robot);
  for (std::string_view name :
       {AbilityNames::IncomeBoostOnFirstOpenedField, AbilityNames::IncomeBoostOnLastOpenedField})
    if (const IAbility* ability = robot->GetAbility(name); ability && Works(ability->GetState(), robotName, place))
      income *= FactorOf(robot, name);
  return income;
}

float RobotInfoProvider::GetRobotSpeedMultiplier(const std::string& robotName) const {
  return GetRobotSpeedMultiplier(robotName, GetRobotLevel(robotName));
}

float RobotInfoProvider::GetRobotSpeedMultiplier(const std::string& robotName, int robotLevel,
                                                 const Machine& place) const {
  RobotPtr robot = _robotsCache.GetRobot(robotName);
  // The robot's own part is its base speed, the factor of the given level and those abilities that
  // apply to fields.
  const float own = robot ? GetRobotBaseSpeed(robotName) *
                                _robotsController.GetBonusSpeedMultiplierByLevel(robotLevel) * OwnSpeedBoost(*robot)
                          : 1;  // the farmer
  // One neighbour after the other: multiplied first with each other they would be rounded differently.
  return own * FactorOf(GetNeighbour(robotName, place, -1), AbilityNames::SpeedBoostOnNeighboursFields) *
         FactorOf(GetNeighbour(robotName, place, 1), AbilityNames::SpeedBoostOnNeighboursFields);
}

float RobotInfoProvider::GetRobotIncomeMult(const RobotState& robot) const {
  // Works from the state alone, so the robot need not be in the cache, as with one that is only
  // offered. Having no place, it gets nothing from neighbours or from first and last fields.
  return robot.Income * _robotsController.GetBonusIncomeMultiplierByLevel(robot.Level) *
         OwnIncomeBoost(*RobotFactory().CreateRobot(robot));
}

float RobotInfoProvider::GetRobotSpeedMultiplier(const RobotState& robot) const {
  return robot.Speed * _robotsController.GetBonusSpeedMultiplierByLevel(robot.Level) *
         OwnSpeedBoost(*RobotFactory().CreateRobot(robot));
}

float RobotInfoProvider::GetSpeedMultiplier(RobotInstalledPlaceType place) const {
  float speed = 1;
  // Several speed boosts multiply: 1.5 and 1.2 give 1.8. Those for other machines count as 1.
  ForEachActive<ISpeedModifier>([&](const ISpeedModifier& boost) { speed *= CalcSpeedMultiplier(boost, place); });
  return speed;
}

float RobotInfoProvider::GetStorageBonus(RobotInstalledPlaceType place) const {
  float bonus = 0;
  ForEachActive<IStorageModifier>([&](const IStorageModifier& boost) {
    // Storage boosts add up instead: 1.5 and 1.2 give 1 + 0.5 + 0.2 = 1.7. A factor below 1 takes
    // nothing away.
    if (boost.CanBeAppliedForPlace(place)) bonus += std::max(boost.StorageMultiplier() - 1, 0.0F);
  });
  return 1 + bonus;
}

float RobotInfoProvider::GetPriceMultiplier(std::string_view abilityName) const {
  float price = 1;
  ForEachActive<FactorAbility>([&](const FactorAbility& ability) {
    // Each discount applies to the price left by the others, so two factors of 1.25 give 0.75 *
    // 0.75 = 0.5625. A factor of 2 or more makes the price 0.
    if (ability.Name() == abilityName) price *= CalcPriceDownMultiplier(ability.Factor());
  });
  return price;
}

float RobotInfoProvider::GetTruckUpgradePriceMultiplier() const {
  // The general and the special discount multiply: factors of 1.2 and 1.25 leave 0.8 * 0.75 = 0.6
  // of the price.
  return GetPriceMultiplier(AbilityNames::AllUpgradesPriceDown) *
         GetPriceMultiplier(AbilityNames::TruckPriceDownAbility);
}

float RobotInfoProvider::GetConveyorUpgradePriceMultiplier() const {
  return GetPriceMultiplier(AbilityNames::AllUpgradesPriceDown) *
         GetPriceMultiplier(AbilityNames::ConveyorPriceDownAbility);
}

float RobotInfoProvider::GetFieldPriceMultiplierFromRobot(int fieldIndex) const {
  // Only the robot on this very field lowers its price. With the farmer or nobody there, the
  // factor is 1 and its discount leaves the price as it is.
  RobotPtr robot = _robotsCache.GetRobot(GetCurFieldRobotName(fieldIndex, false));
  return GetPriceMultiplier(AbilityNames::AllUpgradesPriceDown) *
         CalcPriceDownMultiplier(FactorOf(robot, AbilityNames::FieldPriceDownAbility));
}

// Levels beside the bought ones

int RobotInfoProvider::GetTotalUpgradeBonusFromRobots(RobotInstalledPlaceType machine) const {
  int levels = 0;
  ForEachActive<ObjectUpgradeWhileWorkingOnPlace>([&](const ObjectUpgradeWhileWorkingOnPlace& ability) {
    // The levels of all working robots are summed: bonuses of 2 and 3 raise the machine by 5.
    if (ability.Raises(machine)) levels += ability.LevelBonus();
  });
  return levels;
}

int RobotInfoProvider::GetFieldUpgradeBonusFromRobot(const std::string& robotName) const {
  using namespace AbilityNames;
  RobotPtr robot = _robotsCache.GetRobot(robotName);
  // Unlike with income and speed, the farmer gets nothing here, not even from neighbours.
  if (!robot) return 0;
  // Own levels and those from both sides add up, so 3, 1 and 2 give 6. Neighbours are those of the
  // place where the robot works now.
  return LevelsOf(robot, FieldUpgradeWhileWorkingOnField) +
         LevelsOf(GetRobotOnPreviousField(robotName), NeighboursFieldsUpgradeWhileWorkingOnPlace) +
         LevelsOf(GetRobotOnNextField(robotName), NeighboursFieldsUpgradeWhileWorkingOnPlace);
}

// Meta currency for a dismantled robot

float RobotInfoProvider::GetOnRobotDestroyMetaMultiplier(const std::string& robotName) const {
  return FactorOf(_robotsCache.GetRobot(robotName), AbilityNames::IncreaseMetaOnRobotDestroyAbility);
}

int RobotInfoProvider::GetRobotDecompileMeta(const std::string& robotName) const {
  float meta = GetOnRobotDestroyMetaMultiplier(robotName) *
               static_cast<float>(_robotsController.GetRobotDecompileMeta(robotName));
  // Doubled before rounding up, so that a champion's fraction isn't rounded twice: a factor of
  // 1.25 on 5 is 6.25 and gives 7, but 13 for a champion, not 14.
  return engine::ToInt32(std::ceil(_robotsController.IsRobotChampion(robotName) ? meta * 2 : meta));
}

}  // namespace Verdalis
