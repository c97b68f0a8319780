#pragma once

#include "framework/core/CustomTimer.h"
#include "framework/events/EventBus.h"
#include "game/events/FarmEvents.h"
#include "game/farm/LoadingRate.h"
#include "game/records/GameplayRecords.h"
#include "game/records/TimeRecords.h"

namespace Verdalis {

class Conveyors;
class FarmInfoProvider;
class Field;
class IFarm;

// The truck of the level being played. It visits the fields in their order, loads what they hold, and brings it to the
// barn. It changes the saved record in place and follows the game's events as long as it lives.
class Truck final : public engine::Living {
 public:
  using State = TruckPhase;

  VQ::EventBus<State> StateChangedEventBus;  // told of the same state too, when a step of it begins anew
  VQ::EventBus<> UpgradeEventBus;            // its storage and times have been computed anew

  Truck(std::shared_ptr<TruckState> state, const FarmInfoProvider& farmInfoProvider, IFarm& farm, Conveyors& conveyors);

  State CurState() const { return _state->State; }
  int CurDestFieldIndex() const { return _state->DestFieldIndex; }
  const SoftCurrency& Storage() const { return _state->Storage; }  // on board
  const SoftCurrency& StorageSize() const { return _storageSize; }
  const SoftCurrency& GoldToLoad() const { return _goldToLoad; }  // at this stop
  const SoftCurrency& LoadingPerSecond() const { return _loadingRate.PerSecond; }
  SoftCurrency GetCurBaseStorageSize() const;
  bool IsAutomated() const { return _state->IsAutomated; }
  bool IsActive() const { return _state->IsActive; }
  bool IsInstantTruckActive() const;
  // Of the current step, in seconds. The booster makes them 0.
  float LoadingTime() const { return IsInstantTruckActive() ? 0 : _loadingRate.SecondsFor(_goldToLoad); }
  float CurMovingTime() const { return IsInstantTruckActive() ? 0 : _curMovingTime; }
  // What is over when a step ends counts for the next one, which may be shorter still.
  float NormalizedProgress() const {
    return _timer.Interval() == 0 ? 1 : std::min(_timer.Timer() / _timer.Interval(), 1.0F);
  }
  bool HasSoftOnFields(int startFieldIndex) const;  // there or behind it

  void TryStart();                                                  // one round, unless it is automated
  bool Tick(float delta);                                           // whether a step has ended
  void Advance(const std::vector<BoostedTimeDelta>& boostedTimes);  // the rounds of the time that the game was away

 private:
  bool EndStep();
  void StartStep(State state, float seconds);
  void Drive(State state, int destFieldIndex, int legs);
  void SetState(State state);
  void SkipEqualRounds();
  Field* GetDestField() const;  // null, and an error in the log, when there is none
  SoftCurrency CalcGoldToLoad() const;
  void RefreshStorageSize();
  void RefreshInfo();
  void RefreshFieldsNum();

  void OnTruckUpgraded(const Events::TruckUpgraded& event);
  void OnTruckAutomated(const Events::TruckAutomated& event);
  void OnFieldSoftGenerated(const Events::FieldSoftGenerated& event);
  void OnBoosterActivated();

  const std::shared_ptr<TruckState> _state;
  const FarmInfoProvider& _farmInfoProvider;
  IFarm& _farm;
  Conveyors& _conveyors;
  VQ::CustomTimer _timer{0.0F};  // of the current step
  SoftCurrency _storageSize, _goldToLoad;
  LoadingRate _loadingRate;
  float _speedMultiplier = 1;
  float _movingTime = 0;          // from one stop to the next
  float _curMovingTime = 0;       // of the current way
  int _fieldsNum = 0;             // that it visits
  int _overrideBoostersMult = 0;  // of the time that is being made up for; 0: the boosters' own
};

}  // namespace Verdalis
