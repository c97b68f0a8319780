// Who works on a field.
#pragma once

#include "game/farm/StepTimer.h"
#include "game/records/GameplayRecords.h"

namespace Verdalis {

class Field;

class BaseWorker {
 public:
  BaseWorker(Field& owner, WorkerState& state);
  virtual ~BaseWorker() = default;

  WorkerState::State CurState() const { return _state.CurState; }
  bool IsWorking() const { return CurState() == WorkerState::State::Working; }
  float NormalizedProgress() const { return IsWorking() ? WorkTimer.Progress() : 0; }

  virtual void Start() {}
  virtual bool Tick(float delta) = 0;                     // whether a cycle has ended
  virtual void Advance(float seconds) { Tick(seconds); }  // all cycles of a longer time
  virtual void Refresh(float fieldSpeedMultiplier);       // after the field has changed

 protected:
  Field& Owner() const { return _owner; }
  WorkerState& State() const { return _state; }
  void Harvest(int64_t cycles);  // at every step, also when none has ended

  StepTimer WorkTimer;  // of the current cycle

 private:
  Field& _owner;
  WorkerState& _state;
};

// Works one cycle each time he is started.
class FarmerWorker final : public BaseWorker {
 public:
  using BaseWorker::BaseWorker;
  void Start() override;
  bool Tick(float delta) override;
};

// Works without end.
class RobotWorker final : public BaseWorker {
 public:
  RobotWorker(Field& owner, WorkerState& state);
  float SpeedBoost() const { return _speedBoost; }
  bool Tick(float delta) override;
  void Advance(float seconds) override;
  void Refresh(float fieldSpeedMultiplier) override;

 private:
  float _speedBoost = 1;
};

}  // namespace Verdalis
