#include "game/farm/Conveyors.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "game/events/RobotEvents.h"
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
  _loadingTime = CalcLoadingTime();
  if (CurState() != State::Waiting) {
    bool isMoving = CurState() == State::MovingToMarket || CurState() == State::MovingToBarn;
    float step = isMoving ? MovingTime() : _loadingTime;
    _timer.Reset(_state->NormalizedProgress * step, step);
  }
  VQ::EventManager::Subscribe<Events::ConveyorsAutomated>(this, {this, &Conveyor::OnConveyorsAutomated});
  VQ::EventManager::Subscribe<Events::TruckUnloadFinished>(this, {this, &Conveyor::OnTruckUnloadFinished});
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
      if (Loading().IsZero()) {
        StartStep(State::Waiting, 0, 0);
      } else {
        _loadingTime = CalcLoadingTime();
        StartStep(State::MovingToMarket, passed, MovingTime());
      }
      break;
    case State::MovingToMarket: StartStep(State::Unloading, passed, _loadingTime); break;
    case State::Unloading:
      Sell();
      StartStep(State::MovingToBarn, passed, MovingTime());
      break;
    case State::MovingToBarn:
      if (!_owner.IsAutomated()) {
        _state->IsActive = false;
        StartStep(State::Waiting, 0, std::numeric_limits<float>::max());
      } else if (_owner.Storage().IsZero()) {
        StartStep(State::Waiting, 0, 0);
      } else {
        StartLoading(passed);
      }
      break;
  }
}

void Conveyor::StartLoading(float passed) {
  _state->Loading = _owner.Reserve();
  if (Loading().IsZero()) {  // the other lines have taken everything: it looks again after as long a time
    StartStep(State::Waiting, _timer.Timer(), _timer.Interval());
  } else {
    _loadingTime = CalcLoadingTime();
    StartStep(State::Loading, passed, _loadingTime);
  }
}

void Conveyor::StartStep(State state, float passed, float seconds) {
  _timer.Reset(passed, seconds);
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
  if (CurState() == State::Waiting && !_owner.Storage().IsZero()) StartLoading(0);
}

SoftCurrency Conveyor::FinishAdvance() {
  _advancing = false;
  return std::exchange(_advanceStorage, SoftCurrency::Zero);
}

float Conveyor::MovingTime() const { return _owner.IsInstantConveyorActive() ? 0 : _owner.MovingTime(); }

float Conveyor::CalcLoadingTime() const {
  return _owner.IsInstantConveyorActive() ? 0 : _owner.BoxLoadingRate().SecondsFor(Loading());
}

void Conveyor::Retime(float seconds) { _timer.Reset(NormalizedProgress() * seconds, seconds); }

void Conveyor::OnUpgraded() {
  if (CurState() == State::Loading || CurState() == State::Unloading)
    Retime(_loadingTime = CalcLoadingTime());
  else if (CurState() != State::Waiting)
    Retime(MovingTime());
}

void Conveyor::OnConveyorsAutomated(const Events::ConveyorsAutomated& event) {
  if (event.LevelId == _owner.FarmInfoProvider().LevelId()) TryStart();
}

void Conveyor::OnTruckUnloadFinished() {
  if (CurState() == State::Loading) Retime(_loadingTime = CalcLoadingTime());
}

// The barn

Conveyors::Conveyors(std::shared_ptr<ConveyorsState> state, IFarm& farm,
                     const Verdalis::FarmInfoProvider& farmInfoProvider)
    : _state(std::move(state)), _farm(farm), _farmInfoProvider(farmInfoProvider) {
  using VQ::EventManager;
  RefreshInfo();
  EventManager::Subscribe<Events::ConveyorsUpgraded>(this, {this, &Conveyors::OnConveyorsUpgraded});
  EventManager::Subscribe<Events::RobotUpgraded>(this, {this, &Conveyors::RefreshInfo});
  EventManager::Subscribe<Events::RobotPlacedOnArea>(this, {this, &Conveyors::RefreshLoadingInfo});
  EventManager::Subscribe<Events::RobotRemovedFromArea>(this, {this, &Conveyors::RefreshLoadingInfo});
  EventManager::Subscribe<Events::RobotPlacedOnField>(this, {this, &Conveyors::RefreshLoadingInfo});
  EventManager::Subscribe<Events::RobotRemovedFromField>(this, {this, &Conveyors::RefreshLoadingInfo});
  EventManager::Subscribe<Events::BarnBoosterActivated>(this, {this, &Conveyors::RefreshLoadingInfo});
  EventManager::Subscribe<Events::BoosterActivated>(this, {this, &Conveyors::RefreshLoadingInfo});
  EventManager::Subscribe<Events::BoosterDeactivated>(this, {this, &Conveyors::RefreshLoadingInfo});
}

bool Conveyors::IsInstantConveyorActive() const {
  return _farmInfoProvider.BoostersInfoProvider.IsBoosterActive(BoosterType::InstantConveyor);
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
  for (const BoostedTimeDelta& each : times) {
    _overrideBoostersMult = each.Multiplier;
    RefreshLoadingInfo();
    for (float delta = each.Time.Sec(); AdvanceTick(delta);) delta = 0;
  }
  _overrideBoostersMult = 0;
  RefreshLoadingInfo();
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

void Conveyors::RefreshInfo() {
  RefreshLoadingInfo();
  while (static_cast<int>(_conveyorLines.size()) < _farmInfoProvider.GetCurConveyorsNum()) {
    auto line =
        std::make_unique<Conveyor>(*this, _state->GetOrCreateConveyorState(static_cast<int>(_conveyorLines.size())));
    if (IsAutomated()) line->TryStart();
    _conveyorLines.push_back(std::move(line));
  }
}

void Conveyors::RefreshLoadingInfo() {
  int boosters = _overrideBoostersMult != 0 ? _overrideBoostersMult : _farmInfoProvider.CurBoostersIncomeMult();
  _movingTime = _farmInfoProvider.GetConveyorsMovingTime();
  _boxSize = GetCurBaseStorageSize() * _farmInfoProvider.CurCommonIncomeMult() * boosters *
             _farmInfoProvider.GetRobotIncomeMult(_farmInfoProvider.GetConveyorRobotName()) /
             _farmInfoProvider.GetCurConveyorsNum();
  _loadingRate = {_boxSize, _farmInfoProvider.GetCurConveyorsLoadingTime().Sec()};
}

void Conveyors::OnConveyorsUpgraded(const Events::ConveyorsUpgraded& event) {
  if (event.LevelId != _farmInfoProvider.LevelId()) return;
  size_t lines = _conveyorLines.size();
  RefreshInfo();
  for (size_t i = 0; i < lines; ++i) _conveyorLines[i]->OnUpgraded();
}

}  // namespace Verdalis
