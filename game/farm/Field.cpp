#include "game/farm/Field.h"

#include "framework/events/EventManager.h"
#include "game/events/FarmEvents.h"
#include "game/farm/FarmInfoProvider.h"

namespace Verdalis {

Field::Field(int fieldIndex, std::shared_ptr<FieldState> state, const FarmInfoProvider& farmInfoProvider)
    : FieldIndex(fieldIndex), _state(std::move(state)), _farmInfoProvider(farmInfoProvider) {
  Refresh();
}

void Field::Refresh() {
  _productivity = _farmInfoProvider.GetCurFieldProductivityAtLevel(FieldIndex, false);
  _moneySpawnTime = _farmInfoProvider.GetCurFieldTime(FieldIndex).Sec();
  if (_placedWorker != ActiveWorkerName()) PlaceWorker();
  if (_worker) _worker->Refresh(_farmInfoProvider.GetCurFieldTotalSpeedMult(FieldIndex));
}

bool Field::TryStart() {
  if (IsActive()) return false;
  VQ::EventManager::Fire(Events::WorkerStart{FieldIndex});
  if (_worker) _worker->Start();
  return true;
}

bool Field::Tick(float delta) { return _worker && _worker->Tick(delta); }

void Field::Advance(const std::vector<BoostedTimeDelta>& times) {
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

// Whoever comes goes on with the cycle.
void Field::PlaceWorker() {
  _placedWorker = ActiveWorkerName();
  if (_placedWorker.IsRobot())
    _worker = std::make_unique<RobotWorker>(*this, _state->WorkerState);
  else if (_placedWorker.IsFarmer())
    _worker = std::make_unique<FarmerWorker>(*this, _state->WorkerState);
  else
    _worker = nullptr;
}

}  // namespace Verdalis
