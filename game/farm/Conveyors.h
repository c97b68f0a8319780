// The barn and the conveyors that carry what it holds to the market.
#pragma once

#include "engine/base/Signal.h"
#include "framework/core/CustomTimer.h"
#include "game/events/FarmEvents.h"
#include "game/farm/LoadingRate.h"
#include "game/records/GameplayRecords.h"
#include "game/records/TimeRecords.h"

namespace Verdalis {

class Conveyors;
class FarmInfoProvider;
class IFarm;

// One line: it loads a box in the barn, sells it on the market and comes back.
class Conveyor final : public engine::Living {
 public:
  using State = ConveyorPhase;
  using StateCallback = engine::Callback<State>;
  using StateAdvancedCallback = engine::Callback<const Conveyor&, State>;

  Conveyor(Conveyors& owner, std::shared_ptr<ConveyorState> state);

  State CurState() const { return _state->State; }
  bool IsActive() const { return _state->IsActive; }
  const SoftCurrency& Loading() const { return _state->Loading; }     // being loaded
  const SoftCurrency& BoxStorage() const { return _state->Storage; }  // on its way
  // What is over when a step ends counts for the next one, which may be shorter still.
  float NormalizedProgress() const {
    return _timer.Interval() == 0 ? 1 : std::min(_timer.Timer() / _timer.Interval(), 1.0F);
  }

  void AddStateChangedCallback(StateCallback callback) { _stateChanged.Add(callback); }
  void RemoveStateChangedCallback(const StateCallback& callback) { _stateChanged.Remove(callback); }
  void AddStateAdvancedChangedCallback(StateAdvancedCallback callback) { _stateAdvancedChanged.Add(callback); }
  void RemoveStateAdvancedChangedCallback(const StateAdvancedCallback& callback) {
    _stateAdvancedChanged.Remove(callback);
  }

  void TryStart();         // one delivery, unless the conveyors are automated
  bool Tick(float delta);  // whether a step has ended and another one has begun
  // In between, what is sold is not credited but returned at the end.
  void StartAdvance();
  SoftCurrency FinishAdvance();
  void OnUpgraded();  // the current step goes on in its new time

 private:
  void EndStep();
  void StartLoading(float passed);
  void StartStep(State state, float passed, float seconds);
  void Sell();
  float MovingTime() const;
  float CalcLoadingTime() const;
  void Retime(float seconds);
  void OnConveyorsAutomated(const Events::ConveyorsAutomated& event);
  void OnTruckUnloadFinished();

  Conveyors& _owner;
  const std::shared_ptr<ConveyorState> _state;
  VQ::CustomTimer _timer{0.0F};  // of the current step
  float _loadingTime = 0;        // of the current box, and of its unloading
  bool _advancing = false;
  SoftCurrency _advanceStorage;
  engine::Signal<State> _stateChanged;
  engine::Signal<const Conveyor&, State> _stateAdvancedChanged;
};

// The barn of the level being played, with all its lines. It changes the saved record in place and follows the game's
// events as long as it lives.
class Conveyors final : public engine::Living {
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
  const Verdalis::FarmInfoProvider& FarmInfoProvider() const { return _farmInfoProvider; }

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
  void RefreshInfo();
  void RefreshLoadingInfo();
  SoftCurrency SellWholeRounds(std::vector<BoostedTimeDelta>& times);
  bool AdvanceTick(float delta);
  void OnConveyorsUpgraded(const Events::ConveyorsUpgraded& event);

  const std::shared_ptr<ConveyorsState> _state;
  IFarm& _farm;
  const Verdalis::FarmInfoProvider& _farmInfoProvider;
  SoftCurrency _reserved, _boxSize;
  LoadingRate _loadingRate;
  float _movingTime = 0;
  int _overrideBoostersMult = 0;  // of the time that is being made up for; 0: the boosters' own
  std::vector<std::unique_ptr<Conveyor>> _conveyorLines;
};

}  // namespace Verdalis
