#include "game/farm/Workers.h"

#include "game/farm/Field.h"
#include "game/farm/Rounds.h"

namespace Verdalis {

BaseWorker::BaseWorker(Field& owner, WorkerState& state)
    : WorkTimer(owner.MoneySpawnTime()), _owner(owner), _state(state) {
  WorkTimer.Reset(state.Progress * owner.MoneySpawnTime(), owner.MoneySpawnTime());
}

void BaseWorker::Refresh(float) { WorkTimer.Stretch(Owner().MoneySpawnTime()); }

// The progress is kept before the crop is told of: whoever hears of it may save the game, and a cycle that has been
// paid must not be nearly done once more when the game goes on from there.
void BaseWorker::Harvest(int64_t cycles) {
  _state.Progress = NormalizedProgress();
  if (cycles > 0) _owner.AddToStorage(_owner.Productivity() * cycles);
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

RobotWorker::RobotWorker(Field& owner, WorkerState& state) : BaseWorker(owner, state) {
  state.CurState = WorkerState::State::Working;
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

void RobotWorker::Refresh(float fieldSpeedMultiplier) {
  BaseWorker::Refresh(fieldSpeedMultiplier);
  _speedBoost = fieldSpeedMultiplier;
}

}  // namespace Verdalis
