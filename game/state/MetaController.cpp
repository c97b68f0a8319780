#include "game/state/MetaController.h"

#include "engine/base/Lists.h"
#include "framework/core/Guid.h"
#include "framework/events/EventManager.h"
#include "framework/xml/XmlRecord.h"
#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/records/RewardInfo.h"
#include "game/state/BoostersController.h"
#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "game/state/LatestConfig.h"
#include "game/values/Counts.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

using engine::FindItem;
using engine::ItemAt;
using VQ::EventManager;
using VQ::Log;

// The record of a type and level, which some records call a field's.
auto IsOf(std::string_view type, int level) {
  return [=](const auto& record) {
    if constexpr (requires { record.FieldType; })
      return record.FieldType == type && record.FieldLevel == level;
    else
      return record.Type == type && record.Level == level;
  };
}

}  // namespace

MetaController::MetaController(IGameState& owner, GameplayController& gameplayController,
                               const FarmController& farmController, const BoostersController& boostersController,
                               IGameStateContext& context)
    : BaseStateController(owner),
      _gameplayController(gameplayController),
      _farmController(farmController),
      _boostersController(boostersController),
      _configsLoader(context.ConfigsLoader()) {}

void MetaController::TryRefreshConfig() { _config = LatestConfig<MetaConfig>(_configsLoader); }

void MetaController::Load(VQ::XmlNode node) {
  BaseStateController::Load(node);
  // New levels have come since the message was shown.
  if (_state.IsCompleteGameMessageShown) _state.IsCompleteGameMessageShown = IsGameComplete();
}

void MetaController::PostProcess() {
  std::vector<ZoneState>& zones = _state.ZoneStates;
  if (zones.empty())
    for (GridCoords coords : {GridCoords{0, 0}, GridCoords{1, 0}, GridCoords{1, 1}})
      zones.push_back({coords, ZoneStatus::Opened});
  std::erase_if(zones, [](const ZoneState& zone) { return IsCoordsOutsideArea(zone.ZoneCoords); });
  for (int x = MinZoneX; x <= MaxZoneX; ++x)
    for (int y = MinZoneY; y <= MaxZoneY; ++y)
      if (GridCoords coords{x, y}; coords != BannedZone && !FindZone(coords)) zones.push_back({coords});
  std::erase_if(_state.QuestControllerState.QuestStates, [this](const auto& quest) {
    return !HasQuest(quest->QuestIndex);
  });  // other rules than when it was saved
}

// --- The game's end and what was shown

bool MetaController::IsGameComplete() const {
  LevelId level = _gameplayController.CurLevelId();
  return _gameplayController.IsLevelAlreadyPassed(level) && _farmController.IsLastLevel(level);
}

bool MetaController::IsOfUse(const RewardInfo& reward) const {
  if (reward.SuperBarn && (_boostersController.IsBarnBoosterActive() || !_boostersController.HasWorkAhead()))
    return false;
  if (!reward.RandomRobotInfos.empty() && !HasUseForRobots()) return false;
  return std::ranges::all_of(reward.Boosters, [this](const BoosterRewardInfo& each) {
    return _boostersController.GetUsableAmount(each.Type) > 0;
  });
}

bool MetaController::HasUseForRobots() const {
  return !IsGameComplete() && (_gameplayController.GetLevelsAhead() > 0 || !_gameplayController.IsFairPrizeTaken());
}

bool MetaController::HasUseForTokens() const {
  const auto isClosed = [](const ZoneState& zone) { return zone.CurStatus == ZoneStatus::Closed; };
  if (!IsGameComplete() || std::ranges::any_of(_state.ZoneStates, isClosed)) return true;
  engine::OrderedMap<std::string, int> amounts;
  const auto hasTwin = [&](const std::string& type, int level, int amount) {
    return level < GetMaxObjectLevel(type) && (amounts[engine::Format("{0} {1}", type, level)] += amount) > 1;
  };
  return std::ranges::any_of(_state.PlacedObjectStates,
                             [&](const auto& each) { return hasTwin(each->Type, each->Level, 1); }) ||
         std::ranges::any_of(_state.StoredObjectStates,
                             [&](const auto& each) { return hasTwin(each.Type, each.Level, each.Amount); });
}

void MetaController::SetCompleteGameMessageShown() {
  _state.IsCompleteGameMessageShown = true;
  Owner().Save();
}

void MetaController::SetStartAnimationShown() {
  _state.IsStartAnimationShown = true;
  Owner().Save();
  EventManager::Fire(Events::StartAnimationShown());
}

void MetaController::SetShowedSurvey(bool isShown) {
  _state.SurveyWindowShowed = isShown;
  Owner().Save();
}

// --- Zones

bool MetaController::IsZoneOpeningUnlocked() const {
  return _gameplayController.CurLevelId().GlobalIndex() + 1 >= _config->CommonMetaInfo.StartOpenedPlacesCount;
}

const ZoneInfo* MetaController::GetZoneInfo(GridCoords coords) const {
  return FindItem(_config->ZoneInfos, coords, &ZoneInfo::ZoneCoords);
}

SoftCurrency MetaController::GetZoneOpenPrice(GridCoords coords) const {
  const ZoneInfo* zone = GetZoneInfo(coords);
  return zone ? zone->OpenPrice : SoftCurrency::Zero;
}

int MetaController::GetZoneLayer(GridCoords coords) const {
  const ZoneInfo* zone = GetZoneInfo(coords);
  return zone ? zone->Layer : 0;
}

MetaController::Reward MetaController::GetZoneReward(GridCoords coords) const {
  const ZoneInfo* zone = GetZoneInfo(coords);
  return zone ? zone->OpenRewardInfo : nullptr;
}

ZoneStatus MetaController::GetZoneStatus(GridCoords coords) const {
  const ZoneState* zone = FindZone(coords);
  return zone ? zone->CurStatus : ZoneStatus::Closed;
}

void MetaController::OpenZone(GridCoords coords) {
  ZoneState* zone = FindZone(coords);
  if (!zone || zone->CurStatus != ZoneStatus::Closed) {
    Log::TraceErrorFormat(VerdalisLogTag::State, "can open zone. Zone in the wrong state {0}",
                          zone ? zone->CurStatus : ZoneStatus::Unknown);
    return;
  }
  zone->CurStatus = ZoneStatus::RewardWaiting;
  bool isLayerOpen = std::ranges::none_of(_config->ZoneInfos, [&](const ZoneInfo& each) {
    return each.Layer == _state.CurMaxLayer && GetZoneStatus(each.ZoneCoords()) == ZoneStatus::Closed;
  });
  if (isLayerOpen) ++_state.CurMaxLayer;
}

void MetaController::SetZoneRewardCollected(GridCoords coords) {
  ZoneState* zone = FindZone(coords);
  if (zone && zone->CurStatus == ZoneStatus::RewardWaiting)
    zone->CurStatus = ZoneStatus::Opened;
  else
    Log::TraceErrorFormat(VerdalisLogTag::State, "can set reward in zone collected. Zone in the wrong state {0}",
                          zone ? zone->CurStatus : ZoneStatus::Unknown);
}

bool MetaController::IsCoordsOutsideArea(GridCoords coords) {
  return coords.X < MinZoneX || coords.X > MaxZoneX || coords.Y < MinZoneY || coords.Y > MaxZoneY ||
         coords == BannedZone;
}

ZoneState* MetaController::FindZone(GridCoords coords) {
  return FindItem(_state.ZoneStates, coords, &ZoneState::ZoneCoords);
}

// --- Buildings

const MetaObjectInfo* MetaController::GetObjectInfo(std::string_view type) const {
  const MetaObjectInfo* info = FindItem(_config->ObjectInfos, type, &MetaObjectInfo::Type);
  if (!info) Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find meta object info for type '{0}'", type);
  return info;
}

int MetaController::GetMaxObjectLevel(std::string_view type) const {
  const MetaObjectInfo* info = GetObjectInfo(type);
  return info ? static_cast<int>(info->LevelInfos.size()) - 1 : 0;
}

int MetaController::GetMaxObjectLevel() const {
  size_t levels = 0;
  for (const MetaObjectInfo& each : _config->ObjectInfos) levels = std::max(levels, each.LevelInfos.size());
  return static_cast<int>(levels) - 1;
}

std::shared_ptr<MetaPlacedObjectState> MetaController::PrepareNewPlacedObjectState(std::string type, int level) const {
  auto state = std::make_shared<MetaPlacedObjectState>();
  do {
    state->Id = VQ::NewGuid();
  } while (ContainsPlacedObject(state->Id));
  state->Type = std::move(type);
  state->Level = level;
  return state;
}

std::shared_ptr<MetaPlacedObjectState> MetaController::GetPlacedObjectState(std::string_view id) const {
  std::shared_ptr<MetaPlacedObjectState> state = FindPlaced(id);
  if (!state) Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "No MetaStoredObjectState for object id '{0}'", id);
  return state;
}

const MetaStoredObjectState* MetaController::GetStoredObjectState(std::string_view type, int level) const {
  const MetaStoredObjectState* state = FindItem(_state.StoredObjectStates, IsOf(type, level));
  if (!state) Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "No MetaStoredObjectState for object type '{0}'", type);
  return state;
}

int MetaController::GetStoredObjectAmount(std::string_view type, int level) const {
  const MetaStoredObjectState* state = FindItem(_state.StoredObjectStates, IsOf(type, level));
  return state ? state->Amount : 0;
}

std::shared_ptr<MetaPlacedObjectState> MetaController::FindTwinOfStored() const {
  const auto found = std::ranges::find_if(_state.PlacedObjectStates, [this](const auto& each) {
    return GetStoredObjectAmount(each->Type, each->Level) > 0;
  });
  return found == _state.PlacedObjectStates.end() ? nullptr : *found;
}

bool MetaController::TryPlaceStored(std::shared_ptr<MetaPlacedObjectState> state, GridCoords coords, bool flipped) {
  if (!IsIdFree(state->Id) || !TryReduceStoredAmount(*state)) return false;
  Place(std::move(state), coords, flipped, false);
  return true;
}

bool MetaController::TryPlacePurchasable(std::shared_ptr<MetaPlacedObjectState> state, GridCoords coords,
                                         bool flipped) {
  if (!IsIdFree(state->Id)) return false;
  Place(std::move(state), coords, flipped, true);
  return true;
}

bool MetaController::IsIdFree(std::string_view id) const {
  if (!ContainsPlacedObject(id)) return true;
  Log::TraceErrorFormat(VerdalisLogTag::Manager, "Placed object state with duplicate id '{0}' already present", id);
  return false;
}

void MetaController::Place(std::shared_ptr<MetaPlacedObjectState> state, GridCoords coords, bool flipped, bool merged) {
  state->Coords = coords;
  state->IsFlipped = flipped;
  Events::Meta::MetaObjectPlaced placed(state->Id, state->Type, state->Level, merged);
  _state.PlacedObjectStates.push_back(std::move(state));
  EventManager::Fire(placed);
}

bool MetaController::TryUpdateObject(std::string_view id, GridCoords coords, bool flipped) {
  std::shared_ptr<MetaPlacedObjectState> state = FindPlaced(id);
  if (!state) {
    Log::TraceErrorFormat(VerdalisLogTag::Starter, "Can't find object state for id '{0}'", id);
    return false;
  }
  state->Coords = coords;
  state->IsFlipped = flipped;
  return true;
}

bool MetaController::TryReduceStoredAmount(const MetaPlacedObjectState& state) {
  MetaStoredObjectState* stored = FindItem(_state.StoredObjectStates, IsOf(state.Type, state.Level));
  if (!stored || stored->Amount <= 0) {
    Log::TraceErrorFormat(VerdalisLogTag::State, "No stored objects of type '{0} {1}'", state.Type, state.Level);
    return false;
  }
  --stored->Amount;
  EventManager::Fire(Events::Meta::StoredMetaObjectsCountChanged());
  return true;
}

void MetaController::StoreObject(const std::string& type, int level, int amount) { Store({}, type, level, amount); }

bool MetaController::TryStorePlacedObject(const std::string& id) {
  std::shared_ptr<MetaPlacedObjectState> state = TakeFromMap(id);
  if (state) Store(id, state->Type, state->Level, 1);
  return state != nullptr;
}

void MetaController::Store(const std::string& id, const std::string& type, int level, int amount) {
  MetaStoredObjectState* stored = FindItem(_state.StoredObjectStates, IsOf(type, level));
  if (!stored) stored = &_state.StoredObjectStates.emplace_back(MetaStoredObjectState{type, 0, level});
  stored->Amount = LimitedSum(stored->Amount, amount);
  EventManager::Fire(Events::Meta::StoredMetaObjectsCountChanged());
  EventManager::Fire(Events::Meta::MetaObjectStored(id, type));
}

bool MetaController::TryRemoveObject(const std::string& id) {
  std::shared_ptr<MetaPlacedObjectState> state = TakeFromMap(id);
  if (state) EventManager::Fire(Events::Meta::MetaObjectRemoved(id, state->Type));
  return state != nullptr;
}

std::shared_ptr<MetaPlacedObjectState> MetaController::TakeFromMap(std::string_view id) {
  std::shared_ptr<MetaPlacedObjectState> state = FindPlaced(id);
  if (!state) Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find placed object state for id '{0}'", id);
  std::erase(_state.PlacedObjectStates, state);
  return state;
}

std::shared_ptr<MetaPlacedObjectState> MetaController::FindPlaced(std::string_view id) const {
  const auto* found = FindItem(_state.PlacedObjectStates, [&](const auto& each) { return each->Id == id; });
  return found ? *found : nullptr;
}

// --- Merging

MetaController::Reward MetaController::GetMergeReward(std::string_view type, int level) const {
  if (type.empty() || level < 0) {
    Log::TraceErrorFormat(VerdalisLogTag::State, "Invalid field info. Type: {0} Level: {1}", type, level);
    return nullptr;
  }
  const MergeRewardInfos* infos = FindItem(_config->MergeRewardInfos, type, &MergeRewardInfos::Type);
  const Reward* reward = infos ? ItemAt(infos->Rewards, level) : nullptr;
  return reward ? *reward : nullptr;
}

FieldMergeStatistics& MetaController::Merges(const std::string& type, int level) {
  FieldMergeStatistics* merges = FindItem(_state.MergeStates, IsOf(type, level));
  return merges ? *merges : _state.MergeStates.emplace_back(FieldMergeStatistics{type, level, 0});
}

void MetaController::StoreMetaDiscountState(const std::string& type, int level) {
  if (!GetMetaDiscountState(type, level)) _state.DiscountStates.push_back({type, level});
  Owner().Save();
}

const MetaDiscountState* MetaController::GetMetaDiscountState(std::string_view type, int level) const {
  return FindItem(_state.DiscountStates, IsOf(type, level));
}

bool MetaController::TryRemoveMetaDiscountState(std::string_view type, int level) {
  if (std::erase_if(_state.DiscountStates, IsOf(type, level)) > 0) return true;
  Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find discount state for field '{0}' '{1}'", type, level);
  return false;
}

// --- The free chest

MetaController::Reward MetaController::GetFreeChestReward() const {
  std::vector<const MetaFreeChestResultInfo*> results;
  for (const MetaFreeChestResultInfo& each : _config->MetaFreeChestInfo.Results)
    if (!each.Reward || IsOfUse(*each.Reward)) results.push_back(&each);
  int value = RandUtils::GetRandValue(0, RandUtils::GetTotalWeightOfCollection(results));
  const auto* result = RandUtils::GetRandomWeightedElement(results, value);
  if (result && (*result)->Reward) return (*result)->Reward;
  Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Can't extract reward from free chest. Total items count {0}.",
                        results.size());
  return std::make_shared<RewardInfo>();
}

void MetaController::ResetFreeChestTimer(engine::DateTime timeStarted) {
  _state.FreeChestTimerState = {timeStarted, _config->MetaFreeChestInfo.Duration, false};
}

// --- Quests

int MetaController::GetQuestNumInGroup(int group) const {
  if (const MetaGroupInfo* info = ItemAt(_config->QuestControllerInfo.QuestGroups, group))
    return static_cast<int>(info->Quests.size());
  Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Can't get quests info for group {0}", group);
  return -1;
}

const MetaQuestInfo* MetaController::GetQuestInfo(const MetaQuestIndex& index) const {
  const MetaQuestInfo* quest = FindQuest(index);
  if (!quest) ReportMissingQuest(index);
  return quest;
}

const MetaQuestInfo* MetaController::FindQuest(const MetaQuestIndex& index) const {
  const MetaGroupInfo* group = ItemAt(_config->QuestControllerInfo.QuestGroups, index.GroupIndex);
  return group ? ItemAt(group->Quests, index.QuestIndex) : nullptr;
}

void MetaController::ReportMissingQuest(const MetaQuestIndex& index) {
  Log::TraceErrorFormat(VerdalisLogTag::State, "There's no quest {0} int group {1}", index.QuestIndex,
                        index.GroupIndex);
}

std::vector<MetaQuestIndex> MetaController::GetActiveQuestsIndexes() const {
  std::vector<MetaQuestIndex> indexes;
  for (const auto& each : _state.QuestControllerState.QuestStates) indexes.push_back(each->QuestIndex);
  return indexes;
}

std::shared_ptr<MetaQuestState> MetaController::GetQuestState(const MetaQuestIndex& index) const {
  const auto* found =
      FindItem(_state.QuestControllerState.QuestStates, [&](const auto& each) { return each->QuestIndex == index; });
  return found ? *found : nullptr;
}

void MetaController::SetQuestState(std::shared_ptr<MetaQuestState> state) {
  auto& states = _state.QuestControllerState.QuestStates;
  int group = state->QuestIndex.GroupIndex;
  if (FindItem(states, [&](const auto& each) { return each->QuestIndex.GroupIndex == group; }))
    Log::TraceErrorFormat(VerdalisLogTag::State, "Can't add quest state. Quest state for group {0} already exists",
                          group);
  else
    states.push_back(std::move(state));
}

bool MetaController::IsQuestCompleted(const MetaQuestIndex& index) const {
  if (!HasQuest(index)) {
    ReportMissingQuest(index);
    return false;
  }
  std::shared_ptr<MetaQuestState> state = GetQuestState(index);
  if (!state) {
    Log::TraceErrorFormat(VerdalisLogTag::State, "Meta quest {0} can't be completed cause it is not active", index);
    return false;
  }
  return state->BalanceTarget > SoftCurrency::Zero ? state->BalanceProgress >= state->BalanceTarget
                                                   : state->Progress >= state->Target;
}

bool MetaController::TryEndQuest(const MetaQuestIndex& index) {
  if (!IsQuestCompleted(index)) {
    Log::TraceError(VerdalisLogTag::State, "Can't end quest: invalid conditions");
    return false;
  }
  std::erase(_state.QuestControllerState.QuestStates, GetQuestState(index));
  EventManager::Fire(Events::MetaQuestEnded{index});
  return true;
}

MetaController::Reward MetaController::GetQuestReward(int index) const {
  if (const Reward* reward = ItemAt(_config->QuestControllerInfo.Rewards, index)) return *reward;
  Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find reward with index {0}", index);
  return nullptr;
}

}  // namespace Verdalis
