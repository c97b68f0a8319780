#include "game/world_map/MetaManager.h"

#include "game/events/MetaEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/TimeController.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {
namespace {

constexpr float LongestFrame = 1;  // seconds

}  // namespace

// --- A building

MetaField::MetaField(const MetaObjectInfo& info, std::shared_ptr<MetaPlacedObjectState> state)
    : _info(info), _state(std::move(state)) {
  SetFieldLevel(_state->Level);
}

void MetaField::SetFieldLevel(int level) {
  _state->Level = level;
  _level = _info.GetLevelInfo(level);
  if (Produces()) _timer.Reset(_level->ProductionPeriod.Sec());
}

void MetaField::Tick(float seconds) {
  if (!Produces()) return;
  const float whole = _timer.Timer() + seconds, period = _timer.Interval();
  const float portions = std::max(std::ceil(whole / period) - 1, 0.0F);
  _timer.Reset(whole - portions * period, period);
  for (float i = 0; i < portions && _state->Storage + _level->Productivity <= _level->MaxCurrency; ++i)
    _state->Storage += _level->Productivity;
}

bool MetaField::CanGetSoft() const {
  return _level && !_state->Storage.IsZero() && _state->Storage >= _level->MinCurrency;
}

SoftCurrency MetaField::TryGetMoney() { return CanGetSoft() ? std::exchange(_state->Storage, {}) : SoftCurrency(); }

// --- The map

MetaManager::MetaManager(const MetaInfoProvider& info) : _info(info), _meta(Player<MetaController>()) { Tick(0); }

// After a pause, and at the start, the time away is longer than the frame.
void MetaManager::Tick(float seconds) {
  auto& gameplay = Player<GameplayController>();
  const auto away = VQ::TimeDelta::FromSpan(Player<TimeController>().Now() - gameplay.LastMetaTime());
  if (away.Sec() > seconds + LongestFrame) seconds = std::min(away, Player<DefsController>().MaxOfflineTime()).Sec();
  for (const auto& state : _meta.PlacedObjectStates())
    if (MetaField* field = Field(state->Id)) field->Tick(seconds);
  if (gameplay.IsOnMeta()) gameplay.SetPlayedUntilNow();
  gameplay.SetLastMetaTime(Player<TimeController>().Now());
}

MetaField* MetaManager::Field(const std::string& id) {
  if (!_meta.ContainsPlacedObject(id)) {
    _fields.erase(id);
    return nullptr;
  }
  if (const auto found = _fields.find(id); found != _fields.end()) return &found->second;
  const auto state = _meta.GetPlacedObjectState(id);
  const MetaObjectInfo* info = _meta.GetObjectInfo(state->Type);
  return info ? &_fields.try_emplace(id, *info, state).first->second : nullptr;
}

MetaField* MetaManager::FieldAt(GridCoords cell) {
  for (const auto& state : _meta.PlacedObjectStates())
    if (state->Coords == cell) return Field(state->Id);
  return nullptr;
}

bool MetaManager::IsZone(GridCoords cell) const {
  return std::ranges::count(_meta.ZoneStates(), cell, &ZoneState::ZoneCoords) > 0;
}

bool MetaManager::IsOpenGround(GridCoords cell) const {
  if (MetaController::IsCoordsOutsideArea(cell)) return false;
  return !IsZone(cell) || _meta.GetZoneStatus(cell) != ZoneStatus::Closed;
}

bool MetaManager::CanOpenZone(GridCoords zone) const {
  if (!IsZone(zone) || IsOpenGround(zone) || _meta.GetZoneLayer(zone) > _meta.CurMaxLayer()) return false;
  for (const GridCoords side : {GridCoords{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
    if (IsOpenGround(zone + side)) return true;
  return false;
}

bool MetaManager::TryOpenZone(GridCoords zone) {
  if (!CanOpenZone(zone)) return false;
  if (!Player<BalanceController>().MetaBalanceController.TrySubMetaSoft(_meta.GetZoneOpenPrice(zone), "add_field"))
    return false;
  _meta.OpenZone(zone);
  GameState::Instance().Save();
  VQ::EventManager::Fire(Events::Meta::ZoneUnlocked{zone});
  return true;
}

bool MetaManager::TryCollectMetaFieldMoney(const std::string& id, SoftCurrency* collected) {
  MetaField* field = Field(id);
  const SoftCurrency money = field ? field->TryGetMoney() : SoftCurrency();
  if (collected) *collected = money;
  if (money.IsZero()) return false;
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(money);
  return true;
}

bool MetaManager::TryPlaceStored(const std::string& type, int level) {
  for (int y = MetaController::MinZoneY; y <= MetaController::MaxZoneY; ++y)
    for (int x = MetaController::MinZoneX; x <= MetaController::MaxZoneX; ++x)
      if (const GridCoords cell{x, y}; IsOpenGround(cell) && !FieldAt(cell)) {
        const bool isPlaced = _meta.TryPlaceStored(_meta.PrepareNewPlacedObjectState(type, level), cell, false);
        if (isPlaced) GameState::Instance().Save();
        return isPlaced;
      }
  return false;
}

bool MetaManager::TryMove(const std::string& id, GridCoords cell) {
  if (!IsOpenGround(cell) || FieldAt(cell) || !_meta.TryUpdateObject(id, cell, false)) return false;
  GameState::Instance().Save();
  return true;
}

bool MetaManager::CanMerge(const MetaPlacedObjectState& target, const MetaPlacedObjectState& other) const {
  return target.Id != other.Id && target.Type == other.Type && target.Level == other.Level &&
         target.Level < _meta.GetMaxObjectLevel(target.Type);
}

SoftCurrency MetaManager::GetMergePrice(const MetaPlacedObjectState& target) const {
  const ObjectLevelInfo* level = _info.GetLevelInfo(target.Type, target.Level);
  return level ? level->MergePrice : SoftCurrency();
}

bool MetaManager::TryMerge(const std::string& targetId, const std::string& otherId) {
  MetaField *target = Field(targetId), *other = Field(otherId);
  if (!target || !other || !CanMerge(target->State(), other->State())) return false;
  const SoftCurrency price = GetMergePrice(target->State());
  if (!Player<BalanceController>().MetaBalanceController.TrySubMetaSoft(price, "merge")) return false;
  const std::string type = target->State().Type;
  const int level = target->State().Level;
  TryCollectMetaFieldMoney(targetId);
  TryCollectMetaFieldMoney(otherId);
  _meta.IncFieldMergeCount(type, level);
  _meta.TryRemoveObject(otherId);
  _fields.erase(otherId);
  target->SetFieldLevel(level + 1);
  GameState::Instance().Save();
  VQ::EventManager::Fire(Events::Meta::FieldMerged{type, level, price});
  return true;
}

}  // namespace Verdalis
