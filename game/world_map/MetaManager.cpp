#include "game/world_map/MetaManager.h"

#include "framework/scenes/EngineContext.h"
#include "game/records/RewardInfo.h"
#include "game/state/BalanceController.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/state/Purchase.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {

// --- A building

MetaField::MetaField(const MetaObjectInfo& info, std::shared_ptr<MetaPlacedObjectState> state)
    : _info(info), _state(std::move(state)) {
  FindNumbers();
}

void MetaField::FindNumbers() {
  _level = _info.GetLevelInfo(_state->Level);
  if (_level && !Produces())
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Meta field {0} level {1} has no production period", _info.Type,
                              _state->Level);
}

void MetaField::SetFieldLevel(int level) {
  _state->Level = level;
  _state->PassedPeriodTime = {};
  FindNumbers();
}

void MetaField::Tick(VQ::TimeDelta passed) {
  if (!Produces()) return;
  const int64_t whole = (_state->PassedPeriodTime + passed).Span.Ticks, period = _level->ProductionPeriod.Span.Ticks;
  _state->PassedPeriodTime.Span.Ticks = whole % period;
  for (int64_t i = 0; i < whole / period && CanAddSoft(); ++i) TrySpawnMoney();
}

bool MetaField::CanGetSoft() const {
  return _level && !_state->Storage.IsZero() && _state->Storage >= _level->MinCurrency;
}

bool MetaField::CanAddSoft() const {
  return Produces() && _state->Storage + _level->Productivity <= _level->MaxCurrency;
}

VQ::TimeDelta MetaField::Period() const { return Produces() ? _level->ProductionPeriod : VQ::TimeDelta::Zero; }

void MetaField::TrySpawnMoney() {
  if (CanAddSoft()) _state->Storage += _level->Productivity;
}

SoftCurrency MetaField::TryGetMoney() { return CanGetSoft() ? std::exchange(_state->Storage, {}) : SoftCurrency(); }

// --- The map

MetaManager::MetaManager(GameState& gameState, const MetaInfoProvider& info, FarmInfoProvider& farmInfo)
    : BaseManager(gameState, farmInfo),
      _info(info),
      _meta(gameState.Get<MetaController>()),
      _gameplay(gameState.Get<GameplayController>()),
      _tokens(gameState.Get<BalanceController>().MetaBalanceController) {
  VQ::Hear<Events::Meta::MetaObjectPlaced>(this, &MetaManager::OnObjectPlaced);
  VQ::EngineContext::Instance().AddUpdateCallback({this, &MetaManager::Update});
  Update();
}

MetaManager::~MetaManager() { VQ::EngineContext::RemoveUpdateCallbackSafe({this, &MetaManager::Update}); }

const Verdalis::LevelId& MetaManager::LevelId() const { return _gameplay.CurLevelId(); }

// After a pause, and at the start, this is the time that the player was away.
void MetaManager::Update() {
  if (GameState::ExternalTimeControl) return;
  const engine::DateTime now = _gameState.Now();
  const auto passed = std::clamp(VQ::TimeDelta::FromSpan(now - _gameplay.LastMetaTime()), VQ::TimeDelta::Zero,
                                 _gameState.Get<DefsController>().MaxOfflineTime());
  for (const auto& state : _meta.PlacedObjectStates())
    if (MetaField* field = GetMetaField(state->Id)) field->Tick(passed);
  if (_gameplay.IsOnMeta()) _gameplay.SetPlayedUntilNow();
  _gameplay.SetLastMetaTime(now);
  UpdateFreeChestState();
}

MetaField* MetaManager::GetMetaField(const std::string& id) {
  if (!_meta.ContainsPlacedObject(id)) {
    _fields.erase(id);
    return nullptr;
  }
  if (const auto found = _fields.find(id); found != _fields.end()) return &found->second;
  const auto state = _meta.GetPlacedObjectState(id);
  const MetaObjectInfo* info = _meta.GetObjectInfo(state->Type);
  return info ? &_fields.try_emplace(id, *info, state).first->second : nullptr;
}

// Nobody is to wait for a portion while he is being shown what to do with it.
void MetaManager::OnObjectPlaced(const Events::Meta::MetaObjectPlaced& event) {
  _fields.erase(event.Id);
  MetaField* field = GetMetaField(event.Id);
  if (field && TutorialManager::IsTutorialActive()) field->TrySpawnMoney();
}

// --- Land

bool MetaManager::IsZoneOpened(GridCoords zone) const {
  return !MetaController::IsCoordsOutsideArea(zone) && _meta.GetZoneStatus(zone) != ZoneStatus::Closed;
}

bool MetaManager::IsOpenGround(GridCoords cell) const {
  return !MetaController::IsCoordsOutsideArea(cell) && _meta.GetZoneStatus(cell) == ZoneStatus::Opened;
}

bool MetaManager::CanOpenZone(GridCoords zone) const {
  if (MetaController::IsCoordsOutsideArea(zone) || IsZoneOpened(zone) || _meta.GetZoneLayer(zone) > _meta.CurMaxLayer())
    return false;
  return std::ranges::any_of(std::array{GridCoords{1, 0}, GridCoords{-1, 0}, GridCoords{0, 1}, GridCoords{0, -1}},
                             [&](GridCoords side) { return IsZoneOpened(zone + side); });
}

bool MetaManager::TryOpenZone(GridCoords zone) {
  if (!CanOpenZone(zone)) return false;
  const bool isBought = Buy(Tokens{_meta.GetZoneOpenPrice(zone), "add_field"}, [&] {
    _meta.OpenZone(zone);
    if (!_info.IsZoneWithReward(zone)) _meta.SetZoneRewardCollected(zone);
    return true;
  });
  if (isBought) VQ::EventManager::Fire(Events::Meta::ZoneUnlocked{zone});
  return isBought;
}

// --- Buildings

bool MetaManager::TryCollectMetaFieldMoney(const std::string& id, SoftCurrency* collected) {
  MetaField* field = GetMetaField(id);
  const SoftCurrency money = field ? field->TryGetMoney() : SoftCurrency();
  if (collected) *collected = money;
  if (money.IsZero()) return false;
  _tokens.AddMetaSoft(money);
  return true;
}

bool MetaManager::CanMerge(const MetaPlacedObjectState& one, const MetaPlacedObjectState& other) const {
  return one.Id != other.Id && one.Type == other.Type && one.Level == other.Level &&
         !_info.IsMaxedLevel(one.Type, one.Level);
}

bool MetaManager::TryMerge(const std::string& idToUpgrade, const MetaPlacedObjectState& consumed,
                           MergePriceState priceState) {
  MetaField* target = GetMetaField(idToUpgrade);
  if (!target || !CanMerge(target->State(), consumed)) return false;
  const std::string type = consumed.Type;
  const int level = consumed.Level;
  const SoftCurrency price = _info.GetMergePrice(type, level, priceState);
  const bool isBought = Buy(Tokens{price, "merge"}, [&] {
    _meta.IncFieldMergeCount(type, level);
    TryCollectMetaFieldMoney(idToUpgrade);
    TryCollectMetaFieldMoney(consumed.Id);
    target->SetFieldLevel(level + 1);
    return true;
  });
  if (isBought) VQ::EventManager::Fire(Events::Meta::FieldMerged{type, level, price});
  return isBought;
}

// --- The free chest

VQ::TimeDelta MetaManager::FreeChestTimeLeft() const {
  const MetaFreeChestTimerState& chest = _meta.FreeChestTimerState();
  const auto passed = VQ::TimeDelta::FromSpan(_gameState.Now() - chest.TimeStarted);
  return std::clamp(chest.Duration - passed, VQ::TimeDelta::Zero, chest.Duration);
}

void MetaManager::UpdateFreeChestState() {
  if (IsFreeChestComplete()) return;
  const engine::DateTime now = _gameState.Now(), started = _meta.FreeChestTimerState().TimeStarted;
  if (started == engine::DateTime() || started > now) _meta.ResetFreeChestTimer(now);  // the clock was set back
  if (!FreeChestTimeLeft().IsZero()) return;
  _meta.CompleteFreeChestTimer();
  VQ::EventManager::Fire(Events::MetaFreeChestComplete{});
}

void MetaManager::ClaimFreeChest() {
  _meta.ResetFreeChestTimer(_gameState.Now());
  VQ::EventManager::Fire(Events::MetaFreeChestClaimed{});
}

}  // namespace Verdalis
