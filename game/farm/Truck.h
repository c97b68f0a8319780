#pragma once

#include "framework/events/EventBus.h"
#include "game/events/FarmEvents.h"
#include "game/farm/LoadingRate.h"
#include "game/farm/StepTimer.h"
#include "game/records/GameplayRecords.h"
#include "game/records/TimeRecords.h"

namespace Verdalis {

class Conveyors;
class FarmInfoProvider;
class Field;
class IFarm;

// The truck of the level being played. It visits the fields in their order, loads what they hold, and brings it to the
// barn. It changes the saved record in place.
class Truck final : public engine::Living {
 public:
  using State = TruckPhase;

  VQ::EventBus<State> StateChangedEventBus;  // told of the same state too, when a step of it begins anew

  Truck(std::shared_ptr<TruckState> state, const FarmInfoProvider& farmInfoProvider, IFarm& farm, Conveyors& conveyors);

  State CurState() const { return _state->State; }
  int CurDestFieldIndex() const { return _state->DestFieldIndex; }
  const SoftCurrency& Storage() const { return _state->Storage; }  // on board
  const SoftCurrency& StorageSize() const { return _storageSize; }
  const SoftCurrency& GoldToLoad() const { return _goldToLoad; }       // at this stop
  float MovingTime() const { return _movingTime / _speedMultiplier; }  // from one stop to the next, in seconds
  const SoftCurrency& LoadingPerSecond() const { return _loadingRate.PerSecond; }
  bool IsAutomated() const { return _state->IsAutomated; }
  bool IsActive() const { return _state->IsActive; }
  bool IsInstantTruckActive() const;
  float NormalizedProgress() const { return _timer.Progress(); }
  bool HasSoftOnFields(int startFieldIndex) const;  // there or behind it

  void Refresh();          // after something that its numbers are made of has changed
  void TryStart();         // one round, unless it is automated
  bool Tick(float delta);  // whether a step has ended
  void Advance(const std::vector<BoostedTimeDelta>& boostedTimes);  // the rounds of the time that the game was away

 private:
  bool EndStep();
  void StartStep(State state);
  void Drive(State state, int destFieldIndex, int legs);
  float StepTime() const;  // in seconds
  void Retime();
  void SkipEqualRounds();
  Field* GetDestField() const;  // null, and an error in the log, when there is none
  SoftCurrency CalcGoldToLoad() const;
  void OnFieldSoftGenerated(const Events::FieldSoftGenerated& event);

  const std::shared_ptr<TruckState> _state;
  const FarmInfoProvider& _farmInfoProvider;
  IFarm& _farm;
  Conveyors& _conveyors;
  StepTimer _timer{0.0F};  // of the current step
  SoftCurrency _storageSize, _goldToLoad;
  LoadingRate _loadingRate;
  float _speedMultiplier = 1;
  float _movingTime = 0;  // from one stop to the next
  int _legs = 0;          // how many stops the current way is long
};

}  // namespace Verdalis
