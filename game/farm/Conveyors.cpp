#include "game/farm/Conveyors.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "game/events/FarmEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/farm/IFarm.h"
#include "game/values/LogTags.h"

namespace Verdalis {

// A line

Conveyor::Conveyor(Conveyors& owner, std::shared_ptr<ConveyorState> state) : _owner(owner), _state(std::move(state)) {
  if (CurState() == State::Loading && !_owner.Reserve(Loading())) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Couldn't reserve {0}", Loading());
    _state->Loading = SoftCurrency::Zero;
  }
  const float step = StepTime(CurState());
  _timer.Reset(_state->NormalizedProgress * step, step);
}

// The current step goes on where it is, in its new time.
void Conveyor::Refresh() {
  if (_owner.IsAutomated()) TryStart();
  if (CurState() != State::Waiting) _timer.Stretch(StepTime(CurState()));
}

void Conveyor::TryStart() {
  if (IsActive()) return;
  _state->IsActive = true;
  _timer.Reset(0.0F);
}

bool Conveyor::Tick(float delta) {
  bool hasEnded = IsActive() && _timer.Tick(delta);
  if (hasEnded) EndStep();
  _state->NormalizedProgress = NormalizedProgress();
  return hasEnded && CurState() != State::Waiting;
}

void Conveyor::EndStep() {
  float passed = _timer.Timer();  // of the next step
  switch (CurState()) {
    case State::Waiting:
      if (!_owner.Storage().IsZero()) StartLoading(0);
      break;
    case State::Loading:
      if (_owner.UnloadFromStorage(Loading())) _state->Storage = Loading();
      if (Loading().IsZero())
        StartStep(State::Waiting, 0);
      else
        StartStep(State::MovingToMarket, passed);
      break;
    case State::MovingToMarket: StartStep(State::Unloading, passed); break;
    case State::Unloading:
      Sell();
      StartStep(State::MovingToBarn, passed);
      break;
    case State::MovingToBarn:
      if (!_owner.IsAutomated()) {
        _state->IsActive = false;
        StartStep(State::Waiting, 0);
      } else if (_owner.Storage().IsZero()) {
        StartStep(State::Waiting, 0);
      } else {
        StartLoading(passed);
      }
      break;
  }
}

void Conveyor::StartLoading(float passed) {
  _state->Loading = _owner.Reserve();
  if (Loading().IsZero())
    SetState(State::Waiting);  // the other lines have taken everything: it looks again after as long a time
  else
    StartStep(State::Loading, passed);
}

void Conveyor::StartStep(State state, float passed) {
  _timer.Reset(passed, StepTime(state));
  SetState(state);
}

void Conveyor::SetState(State state) {
  if (state == CurState()) return;
  _state->State = state;
  _stateChanged.Fire(state);
  _stateAdvancedChanged.Fire(*this, state);
}

void Conveyor::Sell() {
  // The box is empty when its money is told of: the game may be saved there.
  SoftCurrency box = std::exchange(_state->Storage, SoftCurrency::Zero);
  if (_advancing)
    _advanceStorage += box;
  else
    _owner.Sell(box);
  VQ::EventManager::Fire(Events::ConveyorUnloaded{box});
}

void Conveyor::StartAdvance() {
  _advancing = true;
  _advanceStorage = SoftCurrency::Zero;
  if (CurState() == State::Waiting) EndStep();
}

SoftCurrency Conveyor::FinishAdvance() {
  _advancing = false;
  return std::exchange(_advanceStorage, SoftCurrency::Zero);
}

float Conveyor::StepTime(State state) const {
  if (state == State::Waiting || _owner.IsInstantConveyorActive()) return 0;
  const bool isMoving = state == State::MovingToMarket || state == State::MovingToBarn;
  return isMoving ? _owner.MovingTime() : _owner.BoxLoadingRate().SecondsFor(Loading());
}

// The barn

Conveyors::Conveyors(std::shared_ptr<ConveyorsState> state, IFarm& farm,
                     const Verdalis::FarmInfoProvider& farmInfoProvider)
    : _state(std::move(state)), _farm(farm), _farmInfoProvider(farmInfoProvider) {
  Refresh();
}

// The lines share what all of them carry. None goes again, whatever made it necessary.
void Conveyors::Refresh() {
  const auto& farm = _farmInfoProvider;
  const int lines = std::max(farm.GetCurConveyorsNum(), static_cast<int>(_state->ConveyorStates.size()));
  _movingTime = farm.GetConveyorsMovingTime();
  _boxSize = GetCurBaseStorageSize() * farm.CurCommonIncomeMult() * farm.CurBoostersIncomeMult() *
             farm.GetRobotIncomeMult(farm.GetConveyorRobotName()) / lines;
  _loadingRate = {_boxSize, farm.GetCurConveyorsLoadingTime().Sec()};
  for (int line = static_cast<int>(_conveyorLines.size()); line < lines; ++line)
    _conveyorLines.push_back(std::make_unique<Conveyor>(*this, _state->GetOrCreateConveyorState(line)));
  for (const auto& line : _conveyorLines) line->Refresh();
}

bool Conveyors::IsInstantConveyorActive() const {
  return _farmInfoProvider.BoostersInfoProvider.HasLightning(RobotInstalledPlaceType::Conveyor);
}

SoftCurrency Conveyors::GetCurBaseStorageSize() const {
  return _farmInfoProvider.GetConveyorsStorageSizeAtLevel(_farmInfoProvider.GetCurConveyorsUpgradeLevel(true), true);
}

void Conveyors::Tick(float delta) {
  for (const auto& line : _conveyorLines) line->Tick(delta);
}

// What whole rounds of all lines carry, in one step. The time for it is taken from `times`.
SoftCurrency Conveyors::SellWholeRounds(std::vector<BoostedTimeDelta>& times) {
  SoftCurrency sold;
  for (BoostedTimeDelta& each : times) {
    const TimeWarpInfo warp =
        _farmInfoProvider.GetConveyorsTimeWarpMoney(each.Time, each.Multiplier, Storage() - Reserved());
    if (warp.Rounds <= 0) continue;
    TakeMoneyFromStorage(warp.Money);
    sold += warp.Money;
    each.Time = VQ::TimeDelta::FromSec(each.Time.Sec() - warp.WarpedTime);
  }
  return sold;
}

SoftCurrency Conveyors::Advance(std::vector<BoostedTimeDelta> times) {
  SoftCurrency sold = SellWholeRounds(times);
  if (IsInstantConveyorActive()) {
    const SoftCurrency rest = Storage() - Reserved();
    TakeMoneyFromStorage(rest);
    return sold + rest;
  }
  for (const auto& line : _conveyorLines) line->StartAdvance();
  for (const BoostedTimeDelta& each : times)
    for (float delta = each.Time.Sec(); AdvanceTick(delta);) delta = 0;
  for (const auto& line : _conveyorLines) sold += line->FinishAdvance();
  return sold;
}

bool Conveyors::AdvanceTick(float delta) {
  bool goesOn = false;
  for (const auto& line : _conveyorLines) goesOn |= line->Tick(delta);
  return goesOn;
}

void Conveyors::AddToStorage(const SoftCurrency& add) {
  if (IsInstantConveyorActive())
    Sell(add);
  else
    _state->Storage += add;
}

SoftCurrency Conveyors::Reserve() {
  SoftCurrency amount = SoftCurrency::Min(_boxSize, Storage() - Reserved());
  _reserved += amount;
  return amount;
}

bool Conveyors::Reserve(const SoftCurrency& value) {
  if (Storage() - Reserved() < value) return false;
  _reserved += value;
  return true;
}

bool Conveyors::Unreserve(const SoftCurrency& value) {
  if (Reserved() < value) return false;
  _reserved -= value;
  return true;
}

bool Conveyors::UnloadFromStorage(const SoftCurrency& value) {
  if (Storage() < value || !Unreserve(value)) return false;
  _state->Storage -= value;
  return true;
}

void Conveyors::Sell(const SoftCurrency& box) { _farm.AddMoney(box); }

}  // namespace Verdalis
