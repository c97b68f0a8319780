#include "game/farm/Workers.h"

#include "game/farm/Field.h"
#include "game/farm/Rounds.h"

namespace Verdalis {

// The progress is kept before the crop is told of: whoever hears of it may save the game, and a cycle that has been
// paid must not be nearly done once more when the game goes on from there.
void BaseWorker::Harvest(int64_t cycles) {
  _state.Progress = NormalizedProgress();
  if (cycles > 0) _owner.AddToStorage(_owner.Productivity() * cycles);
}

FarmerWorker::FarmerWorker(Field& owner, WorkerState& state) : BaseWorker(owner, state) {
  float cycle = owner.MoneySpawnTime();
  WorkTimer.Reset(IsWorking() ? state.Progress * cycle : 0, cycle);
}

void FarmerWorker::Start() {
  if (IsWorking()) return;
  WorkTimer.Reset(Owner().MoneySpawnTime());
  State().CurState = WorkerState::State::Working;
  Owner().WorkerStateChange.Fire(CurState());
}

bool FarmerWorker::Tick(float delta) {
  bool hasEnded = IsWorking() && WorkTimer.Tick(delta);
  if (hasEnded) State().CurState = WorkerState::State::Pending;
  Harvest(hasEnded);
  if (hasEnded) Owner().WorkerStateChange.Fire(CurState());
  return hasEnded;
}

RobotWorker::RobotWorker(Field& owner, WorkerState& state)
    : BaseWorker(owner, state), _baseMoneySpawnTime(owner.MoneySpawnTime()) {
  state.CurState = WorkerState::State::Working;
  WorkTimer.Reset(_baseMoneySpawnTime * state.Progress, _baseMoneySpawnTime);
}

bool RobotWorker::Tick(float delta) {
  bool hasEnded = WorkTimer.Tick(_speedBoost * delta);
  Harvest(hasEnded);
  return hasEnded;
}

void RobotWorker::Advance(float seconds) {
  Rounds cycles(WorkTimer.Timer() + _speedBoost * seconds, WorkTimer.Interval());
  WorkTimer.Reset(cycles.Rest, WorkTimer.Interval());
  Harvest(cycles.Count);
}

void RobotWorker::RefreshInfo(float fieldSpeedMultiplier) {
  _speedBoost = fieldSpeedMultiplier * (_baseMoneySpawnTime / Owner().MoneySpawnTime());
}

}  // namespace Verdalis
