#include "game/farm/Workers.h"

#include "game/farm/Field.h"
#include "game/farm/Rounds.h"

namespace Verdalis {

FarmerWorker::FarmerWorker(Field& owner, WorkerState& state) : BaseWorker(owner, state) {
  float cycle = owner.MoneySpawnTime();
  WorkTimer.Reset(IsWorking() ? state.Progress * cycle : 0, cycle);
}

void FarmerWorker::Start() {
  if (IsWorking()) return;
  WorkTimer.Reset(Owner().MoneySpawnTime());
  SetState(WorkerState::State::Working);
}

bool FarmerWorker::Tick(float delta) {
  if (!IsWorking() || !WorkTimer.Tick(delta)) return false;
  Owner().AddToStorage(Owner().Productivity());
  SetState(WorkerState::State::Pending);
  return true;
}

void FarmerWorker::SetState(WorkerState::State state) {
  State().CurState = state;
  Owner().WorkerStateChange.Fire(state);
}

RobotWorker::RobotWorker(Field& owner, WorkerState& state)
    : BaseWorker(owner, state), _baseMoneySpawnTime(owner.MoneySpawnTime()) {
  state.CurState = WorkerState::State::Working;
  WorkTimer.Reset(_baseMoneySpawnTime * state.Progress, _baseMoneySpawnTime);
}

bool RobotWorker::Tick(float delta) {
  if (!WorkTimer.Tick(_speedBoost * delta)) return false;
  Owner().AddToStorage(Owner().Productivity());
  return true;
}

void RobotWorker::Advance(float seconds) {
  Rounds cycles(WorkTimer.Timer() + _speedBoost * seconds, WorkTimer.Interval());
  WorkTimer.Reset(cycles.Rest, WorkTimer.Interval());
  if (cycles.Count > 0) Owner().AddToStorage(Owner().Productivity() * cycles.Count);
}

void RobotWorker::RefreshInfo(float fieldSpeedMultiplier) {
  _speedBoost = fieldSpeedMultiplier * (_baseMoneySpawnTime / Owner().MoneySpawnTime());
}

}  // namespace Verdalis
