#pragma once

#include <unordered_map>

#include "game/configs/MetaConfig.h"
#include "game/events/MetaEvents.h"
#include "game/farm/BaseManager.h"
#include "game/state/MetaController.h"

namespace Verdalis {

class GameplayController;
class MetaInfoProvider;
class MetaSubBalanceController;

ENUM(MergePriceState, Full, Discount, Free)

// A building at work: it fills its storage with meta currency, a whole portion at a time, as far as they fit in. One
// whose numbers are missing does nothing.
class MetaField {
 public:
  MetaField(const MetaObjectInfo& info, std::shared_ptr<MetaPlacedObjectState> state);

  const MetaPlacedObjectState& State() const { return *_state; }
  bool CanGetSoft() const;
  bool CanAddSoft() const;
  VQ::TimeDelta Period() const;  // from one portion to the next
  VQ::TimeDelta PassedPeriodTime() const { return _state->PassedPeriodTime; }
  SoftCurrency TryGetMoney();  // all of it, once there is enough to be collected
  void TrySpawnMoney();        // a portion at once
  void Tick(VQ::TimeDelta passed);
  void SetFieldLevel(int level);

 private:
  bool Produces() const { return _level && _level->ProductionPeriod > VQ::TimeDelta::Zero; }
  void FindNumbers();

  const MetaObjectInfo& _info;
  std::shared_ptr<MetaPlacedObjectState> _state;
  const ObjectLevelInfo* _level = nullptr;
};

// The rules of the world map while it is played: buildings earn, are emptied and merged, zones are bought, a free chest
// fills up. What has happened while the player was away is there when it is made.
class MetaManager final : public BaseManager, public engine::Living {
 public:
  MetaManager(GameState& gameState, const MetaInfoProvider& info, FarmInfoProvider& farmInfo);
  ~MetaManager() override;

  const Verdalis::LevelId& LevelId() const override;  // the next one to be played

  // --- Land. A piece that was bought can be built on once its chest has been emptied.
  bool IsOpenGround(GridCoords cell) const;
  bool IsZoneOpened(GridCoords zone) const;
  bool CanOpenZone(GridCoords zone) const;  // but for its price
  bool TryOpenZone(GridCoords zone);

  // --- Buildings
  MetaField* GetMetaField(const std::string& id);  // null when it isn't on the map
  bool TryCollectMetaFieldMoney(const std::string& id, SoftCurrency* collected = nullptr);
  bool CanMerge(const MetaPlacedObjectState& one, const MetaPlacedObjectState& other) const;
  // Pays, and raises the level of the first one; the other one is taken away by the builder.
  bool TryMerge(const std::string& idToUpgrade, const MetaPlacedObjectState& consumed, MergePriceState price);
  bool IsFirstMerge(const std::string& type, int level) const { return _meta.GetMergeCount(type, level) == 1; }

  // --- The free chest
  bool IsFreeChestComplete() const { return _meta.FreeChestTimerState().Complete; }
  VQ::TimeDelta FreeChestTimeLeft() const;
  void ClaimFreeChest();  // the next one begins to fill

 private:
  void Update();
  void UpdateFreeChestState();
  void OnObjectPlaced(const Events::Meta::MetaObjectPlaced& event);

  const MetaInfoProvider& _info;
  MetaController& _meta;
  GameplayController& _gameplay;
  MetaSubBalanceController& _tokens;
  std::unordered_map<std::string, MetaField> _fields;  // by their id
};

}  // namespace Verdalis
