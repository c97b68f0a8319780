#pragma once

#include <string_view>
#include <vector>

#include "framework/core/TimeDelta.h"
#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

class BalanceController;
class FarmController;
class GameplayController;
class MetaController;
struct MetaQuestIndex;
struct MetaQuestInfo;
struct ObjectLevelInfo;
enum class MergePriceState : int32_t;

// Answers what can be computed about the world map. Stores nothing: every answer is that of the moment.
class MetaInfoProvider {
 public:
  MetaInfoProvider(const FarmController& farmController, MetaController& metaController,
                   const BalanceController& balanceController, GameplayController& gameplayController)
      : _farmController(farmController),
        _metaController(metaController),
        _balanceController(balanceController),
        _gameplayController(gameplayController) {}

  const SoftCurrency& CurMetaSoft() const;

  // Farm levels

  int CurLevelIndex() const;
  bool IsLastLevelCompleted() const;
  int GetTotalFarmLevelsNum() const;
  std::vector<LevelId> GetUnpaidLevels(bool withLevelAhead) const;  // whose rewards for the map are still to come
  bool IsShopUnlocked() const;

  // Zones

  bool IsZoneWithReward(GridCoords zone) const;
  int GetOpenedZonesCount() const;
  int GetClosedZonesCount() const;
  int GetOpenedZonesWithRewardCount() const;
  int GetClosedZonesWithRewardCount() const;

  // Buildings. Levels count from 0; -1 when there is no building.

  int GetMaxBuildingLevelOnMap() const;
  int GetMaxBuildingLevelInStorage() const;
  int GetMaxBuildingLevelWithType(std::string_view type) const;  // on the map or in the storage
  int GetMaxBuildingLevelInGame() const;                         // that is configured
  int GetMaxBuildingLevelInGameWithType(std::string_view type) const;
  // That the player can do with his buildings and those that he gets for the levels he has ended, and for the one ahead
  // if that counts. Only those to a level, or of a type, if they are given.
  int CountPossibleMerges(std::string_view type, int toLevel, bool withLevelAhead) const;
  SoftCurrency GetTotalUsedOnMergeCash() const;  // for all that is placed
  // Of an unknown level: the nearest one. Null for an unknown type.
  const ObjectLevelInfo* GetLevelInfo(std::string_view type, int level) const;
  bool IsMaxedLevel(std::string_view type, int level) const { return level >= GetMaxBuildingLevelInGameWithType(type); }
  MergePriceState GetMergePriceState(std::string_view type, int level) const;  // a film may have lowered it
  SoftCurrency GetMergePrice(std::string_view type, int level, MergePriceState state) const;
  int GetMergeDiscount(std::string_view type, int level) const;  // percent, for a film

  // What the map earns in so many seconds: each open zone lets one building earn, the best ones first, and it makes no
  // difference whether they are placed or stored.
  SoftCurrency GetTotalProductivity(int multiplier) const;
  SoftCurrency GetTimeWarpMoney(VQ::TimeDelta time) const;  // in any other time

  const MetaQuestInfo* GetQuestInfo(const MetaQuestIndex& index) const;  // null for an unknown one

 private:
  std::vector<const ObjectLevelInfo*> GetEarningBuildings() const;

  const FarmController& _farmController;
  MetaController& _metaController;
  const BalanceController& _balanceController;
  GameplayController& _gameplayController;
};

}  // namespace Verdalis
