#pragma once

#include "framework/events/EventBus.h"
#include "game/farm/Workers.h"
#include "game/records/TimeRecords.h"

namespace Verdalis {

class FarmInfoProvider;

// An open field of the level being played, with whoever works on it. It changes the saved record in place.
class Field final {
 public:
  struct StorageChange {
    SoftCurrency Old, New;
  };

  const int FieldIndex;
  VQ::EventBus<StorageChange> StorageChangedAdvancedEventBus;  // told before the change
  VQ::EventBus<WorkerState::State> WorkerStateChange;

  Field(int fieldIndex, std::shared_ptr<FieldState> state, const FarmInfoProvider& farmInfoProvider);

  const SoftCurrency& Storage() const { return _state->Storage; }
  const SoftCurrency& Productivity() const { return _productivity; }  // of a cycle
  float MoneySpawnTime() const { return _moneySpawnTime; }            // that a cycle takes, in seconds
  const BaseWorker* Worker() const { return _worker.get(); }          // null when nobody works here
  const WorkerName& ActiveWorkerName() const { return _state->ActiveWorkerName; }
  bool IsAutomated() const { return ActiveWorkerName().IsRobot(); }
  WorkerState::State CurState() const { return _state->WorkerState.CurState; }
  bool IsActive() const { return _worker && CurState() == WorkerState::State::Working; }
  float NormalizedProgress() const { return _worker ? _worker->NormalizedProgress() : 0; }
  bool RobotBonusAvailable() const { return IsAutomated() && _state->BonusAvailable; }
  void SetBonusApplied() { _state->BonusAvailable = false; }

  void Refresh();                                            // after something that its numbers are made of has changed
  bool TryStart();                                           // false while somebody is working
  bool Tick(float delta);                                    // whether a cycle has ended
  void Advance(const std::vector<BoostedTimeDelta>& times);  // what has grown while the game was away
  void AddToStorage(const SoftCurrency& value);
  bool TakeFromStorage(const SoftCurrency& sub);  // all of it or nothing

 private:
  void PlaceWorker();
  void SetStorage(const SoftCurrency& storage);

  const std::shared_ptr<FieldState> _state;
  const FarmInfoProvider& _farmInfoProvider;
  SoftCurrency _productivity;
  float _moneySpawnTime = 0;
  std::unique_ptr<BaseWorker> _worker;
  WorkerName _placedWorker;  // whom it was made for
};

}  // namespace Verdalis
