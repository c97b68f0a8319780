#include "game/farm/Truck.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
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
  // The way to a field begins anew and loading goes on where it was; other steps count as done.
  if (CurState() == State::MovingToField) _legs = 1;
  Refresh();
  _timer.Reset(CurState() == State::Loading ? _state->NormalizedProgress * StepTime() : 0, StepTime());
  VQ::Hear<Events::FieldSoftGenerated>(this, &Truck::OnFieldSoftGenerated);
}

void Truck::Refresh() {
  const auto& farm = _farmInfoProvider;
  _storageSize = farm.GetCurTruckStorageSize(true) * farm.CurBoostersIncomeMult() *
                 farm.GetRobotIncomeMult(farm.GetTruckRobotName());
  _loadingRate = {_storageSize, farm.GetCurTruckLoadingTime()};
  _speedMultiplier = farm.RobotInfoProvider.GetTruckSpeedRobotMultiplier();
  _movingTime = farm.GetTruckMovingTime(farm.GetCurTruckUpgradeLevel(true));
  if (IsAutomated()) TryStart();
  Retime();
}

// The current step goes on where it is, with what there is to load now, in its new time.
void Truck::Retime() {
  if (CurState() == State::Loading) _goldToLoad = CalcGoldToLoad();
  _timer.Stretch(StepTime());
}

bool Truck::IsInstantTruckActive() const {
  return _farmInfoProvider.BoostersInfoProvider.HasLightning(RobotInstalledPlaceType::Truck);
}

bool Truck::HasSoftOnFields(int startFieldIndex) const {
  while (const Field* field = _farm.GetField(startFieldIndex++))
    if (!field->Storage().IsZero()) return true;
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
        StartStep(State::Loading);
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
      StartStep(State::Unloading);  // as long as the last load took
      return true;
    case State::Unloading:
      // The truck is empty before anybody hears of the barn's money, since the game may be saved then.
      _conveyors.AddToStorage(std::exchange(_state->Storage, SoftCurrency::Zero));
      _state->IsActive = IsAutomated();
      if (IsAutomated() && HasSoftOnFields(0)) {
        Drive(State::MovingToField, 0, 1);
      } else {
        _timer.Reset();
        StartStep(State::Stationary);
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

void Truck::StartStep(State state) {
  _state->State = state;
  _timer.Reset(_timer.Timer(), StepTime());
  StateChangedEventBus.Fire(state);
}

void Truck::Drive(State state, int destFieldIndex, int legs) {
  _state->DestFieldIndex = destFieldIndex;
  _legs = legs;
  StartStep(state);
}

float Truck::StepTime() const {
  if (CurState() == State::Stationary || IsInstantTruckActive()) return 0;
  const bool isMoving = CurState() == State::MovingToField || CurState() == State::MovingToBarn;
  return isMoving ? _movingTime * static_cast<float>(_legs) : _loadingRate.SecondsFor(_goldToLoad);
}

void Truck::Advance(const std::vector<BoostedTimeDelta>& boostedTimes) {
  if (!_farmInfoProvider.IsFieldOpen(0)) return;
  if (CurState() == State::Stationary) EndStep();
  for (const BoostedTimeDelta& each : boostedTimes)
    for (bool goesOn = Tick(each.Time.Sec()); goesOn && CurState() != State::Stationary; goesOn = Tick(0))
      SkipEqualRounds();
}

// As long as one field fills the truck, each round is like the one before. They are made at once, but for the last, so
// that hours take no longer than seconds.
void Truck::SkipEqualRounds() {
  if (CurState() != State::MovingToField || CurDestFieldIndex() != 0 || IsInstantTruckActive()) return;
  int index = 0;
  Field* field = _farm.GetField(0);
  while (field && field->Storage().IsZero()) field = _farm.GetField(++index);
  if (!field || _storageSize.IsZero() || field->Storage() < _storageSize) return;

  int loads = engine::ToInt32(static_cast<float>(field->Storage() / _storageSize));
  float way = _movingTime * static_cast<float>(index + 1);
  Rounds rounds(_timer.Timer(), 2 * (way + _loadingRate.SecondsFor(_storageSize)), loads - 1);
  SoftCurrency crop = _storageSize * rounds.Count;
  if (crop.IsZero() || !field->TakeFromStorage(crop)) return;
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

// What has grown meanwhile comes along.
void Truck::OnFieldSoftGenerated(const Events::FieldSoftGenerated& event) {
  if (CurState() == State::Loading && event.FieldIndex == CurDestFieldIndex()) Retime();
}

}  // namespace Verdalis
