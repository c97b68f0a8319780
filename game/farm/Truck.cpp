#include "game/farm/Truck.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "game/events/RobotEvents.h"
#include "game/farm/Conveyors.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/farm/Field.h"
#include "game/farm/IFarm.h"
#include "game/farm/Rounds.h"
#include "game/values/LogTags.h"

namespace Verdalis {

Truck::Truck(std::shared_ptr<TruckState> state, const FarmInfoProvider& farmInfoProvider, IFarm& farm,
             Conveyors& conveyors)
    : _state(std::move(state)), _farmInfoProvider(farmInfoProvider), _farm(farm), _conveyors(conveyors) {
  RefreshInfo();
  RefreshFieldsNum();
  // The way to a field begins anew and loading goes on where it was; other steps count as done.
  if (CurState() == State::MovingToField) _timer.Reset(_curMovingTime = _movingTime);
  if (CurState() == State::Loading) _timer.Reset(LoadingTime() * _state->NormalizedProgress, LoadingTime());

  using VQ::EventManager;
  EventManager::Subscribe<Events::RobotPlacedOnArea>(this, {this, &Truck::RefreshInfo});
  EventManager::Subscribe<Events::RobotRemovedFromArea>(this, {this, &Truck::RefreshInfo});
  EventManager::Subscribe<Events::RobotPlacedOnField>(this, {this, &Truck::RefreshInfo});
  EventManager::Subscribe<Events::RobotRemovedFromField>(this, {this, &Truck::RefreshInfo});
  EventManager::Subscribe<Events::RobotUpgraded>(this, {this, &Truck::RefreshInfo});
  EventManager::Subscribe<Events::TruckUpgraded>(this, {this, &Truck::OnTruckUpgraded});
  EventManager::Subscribe<Events::TruckAutomated>(this, {this, &Truck::OnTruckAutomated});
  EventManager::Subscribe<Events::FieldOpened>(this, {this, &Truck::RefreshFieldsNum});
  EventManager::Subscribe<Events::FieldSoftGenerated>(this, {this, &Truck::OnFieldSoftGenerated});
  EventManager::Subscribe<Events::BarnBoosterActivated>(this, {this, &Truck::RefreshStorageSize});
  EventManager::Subscribe<Events::BoosterDeactivated>(this, {this, &Truck::RefreshStorageSize});
  EventManager::Subscribe<Events::BoosterActivated>(this, {this, &Truck::OnBoosterActivated});
}

SoftCurrency Truck::GetCurBaseStorageSize() const { return _farmInfoProvider.GetCurTruckStorageSize(false); }

bool Truck::IsInstantTruckActive() const {
  return _farmInfoProvider.BoostersInfoProvider.IsBoosterActive(BoosterType::InstantTruck);
}

bool Truck::HasSoftOnFields(int startFieldIndex) const {
  for (int index = startFieldIndex; index < _fieldsNum; ++index) {
    Field* field = _farm.GetField(index);
    if (!field) return false;
    if (!field->Storage().IsZero()) return true;
  }
  return false;
}

void Truck::TryStart() {
  if (IsActive()) return;
  _state->IsActive = true;
  _timer.Reset(0.0F);
}

bool Truck::Tick(float delta) {
  bool hasEnded = IsActive() && _timer.Tick(_speedMultiplier * delta) && EndStep();
  _state->NormalizedProgress = NormalizedProgress();
  return hasEnded;
}

bool Truck::EndStep() {
  int dest = CurDestFieldIndex();
  switch (CurState()) {
    case State::MovingToField: {
      Field* field = GetDestField();
      if (!field) return false;
      if (!field->Storage().IsZero()) {
        _goldToLoad = CalcGoldToLoad();
        StartStep(State::Loading, LoadingTime());
      } else if (HasSoftOnFields(dest + 1)) {
        Drive(State::MovingToField, dest + 1, 1);
      } else {
        Drive(State::MovingToBarn, -1, dest + 1);
      }
      return true;
    }
    case State::Loading: {
      Field* field = GetDestField();
      if (!field) return false;
      if (field->TakeFromStorage(_goldToLoad)) _state->Storage += _goldToLoad;
      bool isFull = Storage() >= _storageSize && !IsInstantTruckActive();
      if (isFull || !HasSoftOnFields(dest + 1))
        Drive(State::MovingToBarn, dest, dest + 1);
      else
        Drive(State::MovingToField, dest + 1, 1);
      VQ::EventManager::Fire(Events::SoftCollected{_farmInfoProvider.LevelId(), dest, _goldToLoad});
      return true;
    }
    case State::MovingToBarn:
      StartStep(State::Unloading, LoadingTime());  // as long as the last load took
      return true;
    case State::Unloading:
      // The truck is empty before anybody hears of the barn's money, since the game may be saved then.
      _conveyors.AddToStorage(std::exchange(_state->Storage, SoftCurrency::Zero));
      _state->IsActive = IsAutomated();
      if (IsAutomated() && HasSoftOnFields(0)) {
        Drive(State::MovingToField, 0, 1);
      } else {
        _timer.Reset(0, 0.0F);
        SetState(State::Stationary);
      }
      VQ::EventManager::Fire(Events::TruckUnloadFinished{});
      return true;
    case State::Stationary:
      if (HasSoftOnFields(0)) {
        _timer.Reset();  // the time that it stood is no head start
        Drive(State::MovingToField, 0, 1);
      }
      return true;
  }
  return false;
}

void Truck::StartStep(State state, float seconds) {
  _timer.Reset(_timer.Timer(), seconds);
  SetState(state);
}

void Truck::Drive(State state, int destFieldIndex, int legs) {
  _state->DestFieldIndex = destFieldIndex;
  _curMovingTime = _movingTime * static_cast<float>(legs);
  StartStep(state, CurMovingTime());
}

void Truck::SetState(State state) {
  _state->State = state;
  StateChangedEventBus.Fire(state);
}

void Truck::Advance(const std::vector<BoostedTimeDelta>& boostedTimes) {
  if (!_farmInfoProvider.IsFieldOpen(0)) return;
  if (CurState() == State::Stationary && HasSoftOnFields(0)) {
    _timer.Reset();
    Drive(State::MovingToField, 0, 1);
  }
  for (const BoostedTimeDelta& each : boostedTimes) {
    _overrideBoostersMult = each.Multiplier;
    RefreshStorageSize();
    for (bool goesOn = Tick(each.Time.Sec()); goesOn && CurState() != State::Stationary; goesOn = Tick(0))
      SkipEqualRounds();
  }
  _overrideBoostersMult = 0;
  RefreshStorageSize();
}

// As long as one field fills the truck, each round is like the one before. They are made at once, but for the last, so
// that hours take no longer than seconds.
void Truck::SkipEqualRounds() {
  if (CurState() != State::MovingToField || CurDestFieldIndex() != 0 || IsInstantTruckActive()) return;
  int index = 0;
  while (index < _fieldsNum && _farm.GetField(index)->Storage().IsZero()) ++index;
  if (index == _fieldsNum || _storageSize.IsZero() || _farm.GetField(index)->Storage() < _storageSize) return;

  Field& field = *_farm.GetField(index);
  int loads = engine::ToInt32(static_cast<float>(field.Storage() / _storageSize));
  float way = _movingTime * static_cast<float>(index + 1);
  Rounds rounds(_timer.Timer(), 2 * (way + _loadingRate.SecondsFor(_storageSize)), loads - 1);
  SoftCurrency crop = _storageSize * rounds.Count;
  if (crop.IsZero() || !field.TakeFromStorage(crop)) return;
  _timer.Reset(rounds.Rest, _timer.Interval());
  _conveyors.AddToStorage(crop);
  VQ::EventManager::Fire(Events::SoftCollected{_farmInfoProvider.LevelId(), index, crop});
  VQ::EventManager::Fire(Events::TruckUnloadFinished{});
}

Field* Truck::GetDestField() const {
  Field* field = _farm.GetField(CurDestFieldIndex());
  if (!field)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Can't get field {0} for resource loading",
                              CurDestFieldIndex());
  return field;
}

SoftCurrency Truck::CalcGoldToLoad() const {
  Field* field = _farm.GetField(CurDestFieldIndex());
  if (!field) return SoftCurrency::Zero;
  if (IsInstantTruckActive()) return field->Storage();
  // A truck that has become smaller may hold more than it could load.
  return SoftCurrency::Max(SoftCurrency::Min(_storageSize - Storage(), field->Storage()), SoftCurrency::Zero);
}

void Truck::RefreshStorageSize() {
  int boosters = _overrideBoostersMult > 0 ? _overrideBoostersMult : _farmInfoProvider.CurBoostersIncomeMult();
  _storageSize = _farmInfoProvider.GetCurTruckStorageSize(true) * boosters *
                 _farmInfoProvider.GetRobotIncomeMult(_farmInfoProvider.GetTruckRobotName());
  _loadingRate = {_storageSize, _farmInfoProvider.GetCurTruckLoadingTime()};
}

void Truck::RefreshInfo() {
  RefreshStorageSize();
  _speedMultiplier = _farmInfoProvider.RobotInfoProvider.GetTruckSpeedRobotMultiplier();
  if (CurState() == State::Loading) _goldToLoad = CalcGoldToLoad();
  _movingTime = _farmInfoProvider.GetTruckMovingTime(_farmInfoProvider.GetCurTruckUpgradeLevel(true));
  UpgradeEventBus.Fire();
}

void Truck::RefreshFieldsNum() { _fieldsNum = _farmInfoProvider.GetOpenFieldsNum(); }

void Truck::OnTruckUpgraded(const Events::TruckUpgraded& event) {
  if (event.LevelId == _farmInfoProvider.LevelId()) RefreshInfo();
}

void Truck::OnTruckAutomated(const Events::TruckAutomated& event) {
  if (event.LevelId == _farmInfoProvider.LevelId()) TryStart();
}

// What has grown meanwhile comes along: the loading goes on where it is, in its new time.
void Truck::OnFieldSoftGenerated(const Events::FieldSoftGenerated& event) {
  if (CurState() != State::Loading || event.FieldIndex != CurDestFieldIndex()) return;
  float progress = NormalizedProgress();
  _goldToLoad = CalcGoldToLoad();
  _timer.Reset(progress * LoadingTime(), LoadingTime());
}

void Truck::OnBoosterActivated() {
  RefreshStorageSize();
  if (IsInstantTruckActive()) _timer.Reset(0.0F);
}

}  // namespace Verdalis
