#pragma once

#include <unordered_map>

#include "framework/core/CustomTimer.h"
#include "game/configs/MetaConfig.h"
#include "game/state/MetaController.h"

namespace Verdalis {

class MetaInfoProvider;

// A building at work: it fills its storage with meta currency, a whole portion at a time, as far as they fit in.
class MetaField {
 public:
  MetaField(const MetaObjectInfo& info, std::shared_ptr<MetaPlacedObjectState> state);

  const MetaPlacedObjectState& State() const { return *_state; }
  bool CanGetSoft() const;
  SoftCurrency TryGetMoney();  // all of it, once there is enough to be collected
  void Tick(float seconds);    // any time
  void SetFieldLevel(int level);

 private:
  bool Produces() const { return _level && _level->ProductionPeriod > VQ::TimeDelta::Zero; }

  const MetaObjectInfo& _info;
  std::shared_ptr<MetaPlacedObjectState> _state;
  const ObjectLevelInfo* _level;
  VQ::CustomTimer _timer{1.0F};
};

// The rules of the world map while it is played: buildings earn, are emptied and merged, zones are bought. What a
// building has earned while the player was away is there when it is made.
class MetaManager final : public engine::Living {
 public:
  explicit MetaManager(const MetaInfoProvider& info);

  void Tick(float seconds);  // once a frame

  bool IsOpenGround(GridCoords cell) const;  // a building can stand there
  bool IsZone(GridCoords cell) const;        // to be bought, or bought once
  bool CanOpenZone(GridCoords zone) const;   // but for its price
  bool TryOpenZone(GridCoords zone);

  MetaField* FieldAt(GridCoords cell);  // null for an empty place
  bool TryCollectMetaFieldMoney(const std::string& id, SoftCurrency* collected = nullptr);
  bool TryPlaceStored(const std::string& type, int level);  // on the first free ground
  bool TryMove(const std::string& id, GridCoords cell);

  bool CanMerge(const MetaPlacedObjectState& target, const MetaPlacedObjectState& other) const;
  SoftCurrency GetMergePrice(const MetaPlacedObjectState& target) const;
  // The other one is used up, and the target has the next level.
  bool TryMerge(const std::string& targetId, const std::string& otherId);

 private:
  MetaField* Field(const std::string& id);

  const MetaInfoProvider& _info;
  MetaController& _meta;
  std::unordered_map<std::string, MetaField> _fields;  // by their id
};

}  // namespace Verdalis
