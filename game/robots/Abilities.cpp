#include "game/robots/Abilities.h"

#include <cmath>

namespace Verdalis {

TimedUpgradeAbility::TimedUpgradeAbility(std::shared_ptr<TimedUpgradeState> state, MachineSet machines,
                                         IFreeUpgrades* farm)
    : BaseAbility(std::move(state)), _machines(machines), _farm(farm), _timer(State->Period.Sec()) {
  // A save may hold a progress that is not a number.
  float progress = std::fmin(std::fmax(State->NormalizedProgress, 0.0F), 1.0F);
  if (_timer.Interval() > 0) _timer.Tick(progress * _timer.Interval());
}

void TimedUpgradeAbility::Tick(float deltaTime) {
  if (State->Place.PlaceType == RobotInstalledPlaceType::Unknown || _timer.Interval() <= 0) return;
  bool fires = _timer.Tick(deltaTime);
  State->NormalizedProgress = _timer.Timer() / _timer.Interval();  // before the upgrade, which saves the game
  if (fires) Upgrade(State->Parameter);
}

void TimedUpgradeAbility::Warp(float passedTime) {
  if (_timer.Interval() <= 0) return;
  double times = std::nearbyint(passedTime / _timer.Interval());  // halves to even
  if (times > 0) Upgrade(times * State->Parameter);
}

void TimedUpgradeAbility::Upgrade(double levels) {
  if (!_farm) return;
  constexpr double Many = 1e9;  // above every maximum, and still no overflow when the farm adds what has been bought
  using enum RobotInstalledPlaceType;
  for (RobotInstalledPlaceType machine : {Field, Truck, Conveyor})
    if (_machines.Has(machine)) _farm->UpgradeForFree(machine, static_cast<int>(std::clamp(levels, -Many, Many)));
}

}  // namespace Verdalis
