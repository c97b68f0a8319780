#include "game/world_map/MetaInfoProvider.h"

#include <map>

#include "game/records/RewardInfo.h"
#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "game/world_map/MetaManager.h"

namespace Verdalis {
namespace {

int HighestLevel(const auto& buildings, auto level) {
  int highest = -1;
  for (const auto& building : buildings) highest = std::max(highest, level(building));
  return highest;
}

}  // namespace

const SoftCurrency& MetaInfoProvider::CurMetaSoft() const {
  return _balanceController.MetaBalanceController.MetaSoft();
}

int MetaInfoProvider::CurLevelIndex() const { return _gameplayController.CurLevelId().GlobalIndex(); }

bool MetaInfoProvider::IsLastLevelCompleted() const { return _metaController.IsGameComplete(); }

int MetaInfoProvider::GetTotalFarmLevelsNum() const { return _farmController.GetTotalLevelsNum(); }

std::vector<LevelId> MetaInfoProvider::GetUnpaidLevels(bool withLevelAhead) const {
  std::vector<LevelId> levels;
  const LevelId& current = _gameplayController.CurLevelId();
  for (LevelId level{0, 0};; level = _farmController.GetNextLevelId(level)) {
    const bool isAhead = level == current && !_gameplayController.IsLevelAlreadyPassed(level);
    if ((withLevelAhead || !isAhead) && _farmController.GetMetaRewardInfo(level) &&
        !_gameplayController.IsMetaRewardCollected(level))
      levels.push_back(level);
    if (level == current || _farmController.IsLastLevel(level)) return levels;
  }
}

bool MetaInfoProvider::IsShopUnlocked() const {
  constexpr int OpenShopLevelIndex = 2;
  return CurLevelIndex() + 1 > OpenShopLevelIndex || _gameplayController.IsShopAvailable();
}

bool MetaInfoProvider::IsZoneWithReward(GridCoords zone) const {
  std::shared_ptr<const RewardInfo> reward = _metaController.GetZoneReward(zone);
  return reward && !reward->IsEmpty();
}

int MetaInfoProvider::GetOpenedZonesCount() const {
  return static_cast<int>(_metaController.ZoneStates().size()) - GetClosedZonesCount();
}

int MetaInfoProvider::GetClosedZonesCount() const {
  return static_cast<int>(std::ranges::count(_metaController.ZoneStates(), ZoneStatus::Closed, &ZoneState::CurStatus));
}

int MetaInfoProvider::GetOpenedZonesWithRewardCount() const {
  const auto all = std::ranges::count_if(_metaController.ZoneStates(),
                                         [this](const ZoneState& zone) { return IsZoneWithReward(zone.ZoneCoords); });
  return static_cast<int>(all) - GetClosedZonesWithRewardCount();
}

int MetaInfoProvider::GetClosedZonesWithRewardCount() const {
  return static_cast<int>(std::ranges::count_if(_metaController.ZoneStates(), [this](const ZoneState& zone) {
    return zone.CurStatus == ZoneStatus::Closed && IsZoneWithReward(zone.ZoneCoords);
  }));
}

int MetaInfoProvider::GetMaxBuildingLevelOnMap() const {
  return HighestLevel(_metaController.PlacedObjectStates(), [](const auto& building) { return building->Level; });
}

int MetaInfoProvider::GetMaxBuildingLevelInStorage() const {
  return HighestLevel(_metaController.StoredObjectStates(), [](const auto& building) { return building.Level; });
}

int MetaInfoProvider::GetMaxBuildingLevelWithType(std::string_view type) const {
  auto level = [&](const auto& building) { return building.Type == type ? building.Level : -1; };
  return std::max(HighestLevel(_metaController.PlacedObjectStates(), [&](const auto& each) { return level(*each); }),
                  HighestLevel(_metaController.StoredObjectStates(), level));
}

int MetaInfoProvider::GetMaxBuildingLevelInGame() const { return _metaController.GetMaxObjectLevel(); }

int MetaInfoProvider::GetMaxBuildingLevelInGameWithType(std::string_view type) const {
  return _metaController.GetMaxObjectLevel(type);
}

int MetaInfoProvider::CountPossibleMerges(std::string_view type, int toLevel, bool withLevelAhead) const {
  std::map<std::string, std::map<int, int>> amounts;  // by type and level
  const auto add = [&](const auto& building, int amount) {
    if (type.empty() || building.Type == type) amounts[building.Type][building.Level] += std::max(amount, 0);
  };
  for (const auto& building : _metaController.PlacedObjectStates()) add(*building, 1);
  for (const MetaStoredObjectState& building : _metaController.StoredObjectStates()) add(building, building.Amount);
  for (const LevelId& level : GetUnpaidLevels(withLevelAhead))
    for (const MetaBuildingInfo& building : _farmController.GetMetaRewardInfo(level)->MetaBuildings)
      add(building, building.Amount);

  int merges = 0;
  for (auto& [kind, levels] : amounts)
    for (int level = 0, merged = 0; !IsMaxedLevel(kind, level); ++level) {
      merged = (levels[level] + merged) / 2;
      if (toLevel <= 0 || toLevel == level + 1) merges += merged;
    }
  return merges;
}

SoftCurrency MetaInfoProvider::GetTotalUsedOnMergeCash() const {
  SoftCurrency total;
  for (const auto& building : _metaController.PlacedObjectStates())
    for (int level = 1; level <= building->Level; ++level)
      if (const ObjectLevelInfo* info = GetLevelInfo(building->Type, level)) total += info->MergePrice;
  return total;
}

const ObjectLevelInfo* MetaInfoProvider::GetLevelInfo(std::string_view type, int level) const {
  const MetaObjectInfo* building = _metaController.GetObjectInfo(type);
  if (!building || building->LevelInfos.empty()) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find info for field type {0}", type);
    return nullptr;
  }
  int known = std::clamp(level, 0, static_cast<int>(building->LevelInfos.size()) - 1);
  if (known != level)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find level info for field type {0} level {1}. Clamping.",
                              type, level);
  return &building->LevelInfos[static_cast<size_t>(known)];
}

int MetaInfoProvider::GetMergeDiscount(std::string_view type, int level) const {
  const ObjectLevelInfo* info = GetLevelInfo(type, level);
  return info ? info->AdDiscount : 0;
}

MergePriceState MetaInfoProvider::GetMergePriceState(std::string_view type, int level) const {
  return _metaController.GetMetaDiscountState(type, level) ? MergePriceState::Discount : MergePriceState::Full;
}

SoftCurrency MetaInfoProvider::GetMergePrice(std::string_view type, int level, MergePriceState state) const {
  const ObjectLevelInfo* info = GetLevelInfo(type, level);
  if (!info || state == MergePriceState::Free) return {};
  if (state == MergePriceState::Full) return info->MergePrice;
  return info->MergePrice - info->MergePrice * (static_cast<float>(info->AdDiscount) / 100);
}

std::vector<const ObjectLevelInfo*> MetaInfoProvider::GetEarningBuildings() const {
  std::vector<const ObjectLevelInfo*> buildings;
  size_t places = static_cast<size_t>(GetOpenedZonesCount());
  auto add = [&](std::string_view type, int level, size_t amount) {
    const ObjectLevelInfo* info = GetLevelInfo(type, level);
    if (info && info->ProductionPeriod > VQ::TimeDelta::Zero)
      buildings.insert(buildings.end(), std::min(amount, places), info);
  };
  for (const auto& building : _metaController.PlacedObjectStates()) add(building->Type, building->Level, 1);
  for (const MetaStoredObjectState& building : _metaController.StoredObjectStates())
    add(building.Type, building.Level, static_cast<size_t>(std::max(building.Amount, 0)));
  std::ranges::stable_sort(buildings, std::greater(), &ObjectLevelInfo::Productivity);
  buildings.resize(std::min(buildings.size(), places));
  return buildings;
}

SoftCurrency MetaInfoProvider::GetTotalProductivity(int multiplier) const {
  SoftCurrency total;
  for (const ObjectLevelInfo* building : GetEarningBuildings())
    total += SoftCurrency::Divide(building->Productivity * multiplier, building->ProductionPeriod.Sec());
  return total;
}

SoftCurrency MetaInfoProvider::GetTimeWarpMoney(VQ::TimeDelta time) const {
  SoftCurrency total;
  for (const ObjectLevelInfo* building : GetEarningBuildings())
    total += building->Productivity * (time.Sec() / building->ProductionPeriod.Sec());
  return total;
}

const MetaQuestInfo* MetaInfoProvider::GetQuestInfo(const MetaQuestIndex& index) const {
  return _metaController.GetQuestInfo(index);
}

}  // namespace Verdalis
