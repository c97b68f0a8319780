#include "game/farm/Field.h"

#include "framework/events/EventManager.h"
#include "game/farm/FarmInfoProvider.h"

namespace Verdalis {

Field::Field(int fieldIndex, std::shared_ptr<FieldState> state, const FarmInfoProvider& farmInfoProvider)
    : FieldIndex(fieldIndex), _state(std::move(state)), _farmInfoProvider(farmInfoProvider) {
  using VQ::EventManager;
  RefreshInfo();
  PlaceWorker();
  EventManager::Subscribe<Events::RobotPlacedOnArea>(this, {this, &Field::OnRobotPlacedOnArea});
  EventManager::Subscribe<Events::RobotRemovedFromArea>(this, {this, &Field::RefreshInfo});
  EventManager::Subscribe<Events::FieldUpgraded>(this, {this, &Field::OnFieldUpgraded});
  EventManager::Subscribe<Events::RobotPlacedOnField>(this,
                                                      {this, &Field::OnWorkerChanged<Events::RobotPlacedOnField>});
  EventManager::Subscribe<Events::RobotRemovedFromField>(
      this, {this, &Field::OnWorkerChanged<Events::RobotRemovedFromField>});
  EventManager::Subscribe<Events::RobotUpgraded>(this, {this, &Field::RefreshInfo});
  EventManager::Subscribe<Events::BarnBoosterActivated>(this, {this, &Field::RefreshProductivity});
  EventManager::Subscribe<Events::BoosterActivated>(this, {this, &Field::RefreshInfo});
  EventManager::Subscribe<Events::BoosterDeactivated>(this, {this, &Field::RefreshInfo});
}

bool Field::TryStart() {
  if (IsActive()) return false;
  VQ::EventManager::Fire(Events::WorkerStart{FieldIndex});
  if (_worker) _worker->Start();
  return true;
}

bool Field::Tick(float delta) { return _worker && _worker->Tick(delta); }

void Field::Advance(const std::vector<BoostedTimeDelta>& times) {
  // The absence was cut up for the boosters as they are now, so the yield has to be theirs as well.
  RefreshProductivity();
  for (const BoostedTimeDelta& each : times)
    if (_worker) _worker->Advance(each.Time.Sec());
}

void Field::AddToStorage(const SoftCurrency& value) {
  SetStorage(Storage() + value);
  VQ::EventManager::Fire(Events::FieldSoftGenerated{FieldIndex});
}

bool Field::TakeFromStorage(const SoftCurrency& sub) {
  if (Storage() < sub) return false;
  SetStorage(Storage() - sub);
  return true;
}

void Field::SetStorage(const SoftCurrency& storage) {
  StorageChangedAdvancedEventBus.Fire({Storage(), storage});
  _state->Storage = storage;
}

void Field::PlaceWorker() {
  if (IsAutomated())
    _worker = std::make_unique<RobotWorker>(*this, _state->WorkerState);
  else if (ActiveWorkerName().IsFarmer())
    _worker = std::make_unique<FarmerWorker>(*this, _state->WorkerState);
  else
    _worker = nullptr;
  RefreshInfo();
}

void Field::RefreshProductivity() {
  _productivity = _farmInfoProvider.GetCurFieldProductivityAtLevel(FieldIndex, false);
}

void Field::RefreshInfo() {
  RefreshProductivity();
  _moneySpawnTime = _farmInfoProvider.GetCurFieldTime(FieldIndex).Sec();
  if (_worker) _worker->RefreshInfo(_farmInfoProvider.GetCurFieldTotalSpeedMult(FieldIndex));
}

bool Field::IsHere(const LevelId& levelId, int fieldIndex) const {
  return fieldIndex == FieldIndex && levelId == _farmInfoProvider.LevelId();
}

void Field::OnFieldUpgraded(const Events::FieldUpgraded& event) {
  if (IsHere(event.LevelId, event.FieldIndex)) RefreshInfo();
}

void Field::OnRobotPlacedOnArea(const Events::RobotPlacedOnArea& event) {
  if (event.LevelId == _farmInfoProvider.LevelId()) RefreshInfo();
}

// Robots change their neighbours' fields too.
template <class Event>
void Field::OnWorkerChanged(const Event& event) {
  if (IsHere(event.LevelId, event.FieldIndex))
    PlaceWorker();  // who goes on with the cycle
  else if (event.LevelId == _farmInfoProvider.LevelId())
    RefreshInfo();
}

}  // namespace Verdalis
