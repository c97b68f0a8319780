// The barn and the conveyors that carry what it holds to the market.
#pragma once

#include "engine/base/Signal.h"
#include "game/farm/LoadingRate.h"
#include "game/farm/StepTimer.h"
#include "game/records/GameplayRecords.h"
#include "game/records/TimeRecords.h"

namespace Verdalis {

class Conveyors;
class FarmInfoProvider;
class IFarm;

// One line: it loads a box in the barn, sells it on the market and comes back.
class Conveyor final {
 public:
  using State = ConveyorPhase;
  using StateCallback = engine::Callback<State>;
  using StateAdvancedCallback = engine::Callback<const Conveyor&, State>;

  Conveyor(Conveyors& owner, std::shared_ptr<ConveyorState> state);

  State CurState() const { return _state->State; }
  bool IsActive() const { return _state->IsActive; }
  const SoftCurrency& Loading() const { return _state->Loading; }     // being loaded
  const SoftCurrency& BoxStorage() const { return _state->Storage; }  // on its way
  float NormalizedProgress() const { return _timer.Progress(); }

  void AddStateChangedCallback(StateCallback callback) { _stateChanged.Add(callback); }
  void RemoveStateChangedCallback(const StateCallback& callback) { _stateChanged.Remove(callback); }
  void AddStateAdvancedChangedCallback(StateAdvancedCallback callback) { _stateAdvancedChanged.Add(callback); }
  void RemoveStateAdvancedChangedCallback(const StateAdvancedCallback& callback) {
    _stateAdvancedChanged.Remove(callback);
  }

  void Refresh();          // after the conveyors have
  void TryStart();         // one delivery, unless the conveyors are automated
  bool Tick(float delta);  // whether a step has ended and another one has begun
  // In between, what is sold is not credited but returned at the end.
  void StartAdvance();
  SoftCurrency FinishAdvance();

 private:
  void EndStep();
  void StartLoading(float passed);
  void StartStep(State state, float passed);
  void SetState(State state);
  void Sell();
  float StepTime(State state) const;  // in seconds

  Conveyors& _owner;
  const std::shared_ptr<ConveyorState> _state;
  StepTimer _timer{0.0F};  // of the current step
  bool _advancing = false;
  SoftCurrency _advanceStorage;
  engine::Signal<State> _stateChanged;
  engine::Signal<const Conveyor&, State> _stateAdvancedChanged;
};

// The barn of the level being played, with all its lines. It changes the saved record in place.
class Conveyors final {
 public:
  Conveyors(std::shared_ptr<ConveyorsState> state, IFarm& farm, const FarmInfoProvider& farmInfoProvider);

  const SoftCurrency& Storage() const { return _state->Storage; }  // of the barn
  const SoftCurrency& Reserved() const { return _reserved; }       // the part of it that is being loaded
  const SoftCurrency& BoxSize() const { return _boxSize; }
  const LoadingRate& BoxLoadingRate() const { return _loadingRate; }
  float MovingTime() const { return _movingTime; }  // one way, in seconds
  bool IsAutomated() const { return _state->IsAutomated; }
  bool IsInstantConveyorActive() const;
  const std::vector<std::unique_ptr<Conveyor>>& ConveyorLines() const { return _conveyorLines; }
  SoftCurrency GetCurBaseStorageSize() const;

  void Refresh();  // after something that its numbers are made of has changed
  void Tick(float delta);
  SoftCurrency Advance(std::vector<BoostedTimeDelta> times);  // sold while the game was away

  void AddToStorage(const SoftCurrency& add);                                         // sold at once with the booster
  void TakeMoneyFromStorage(const SoftCurrency& value) { _state->Storage -= value; }  // no more than is not reserved

  // For the lines
  SoftCurrency Reserve();                   // a box, or what there is
  bool Reserve(const SoftCurrency& value);  // all of it or nothing, and so do the others
  bool Unreserve(const SoftCurrency& value);
  bool UnloadFromStorage(const SoftCurrency& value);  // of what is reserved
  void Sell(const SoftCurrency& box);

 private:
  SoftCurrency SellWholeRounds(std::vector<BoostedTimeDelta>& times);
  bool AdvanceTick(float delta);

  const std::shared_ptr<ConveyorsState> _state;
  IFarm& _farm;
  const Verdalis::FarmInfoProvider& _farmInfoProvider;
  SoftCurrency _reserved, _boxSize;
  LoadingRate _loadingRate;
  float _movingTime = 0;
  std::vector<std::unique_ptr<Conveyor>> _conveyorLines;
};

}  // namespace Verdalis
