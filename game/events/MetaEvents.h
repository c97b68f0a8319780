// What happens on the world map. A building is named by its `Id`, unique among the placed ones; `Type` is its kind.
#pragma once

#include <memory>
#include <string>

#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct RewardInfo;

namespace Events {

// Its chest, and how the farmer arrives

struct MetaFreeChestComplete {};
struct MetaFreeChestClaimed {};
struct StartAnimationShown {};
struct StartAnimationSkip {};

namespace Meta {

// Made with the id first, in the order in which its firers think of it.
struct MetaObjectPlaced {
  std::string Type;
  int Level = 0;
  std::string Id;
  bool Merged = false;  // it came out of a merge

  MetaObjectPlaced() = default;
  MetaObjectPlaced(std::string id, std::string type, int level, bool merged)
      : Type(std::move(type)), Level(level), Id(std::move(id)), Merged(merged) {}
};
struct MetaObjectMoved {
  std::string Id;
};
struct MetaObjectSelected {
  std::string Id;
};
struct SelectedObjectPlaceChanged {
  std::string Id;  // empty for a building that is not placed yet
};
struct MetaObjectStored {
  std::string Type;
  std::string Id;  // empty when it came from a reward

  MetaObjectStored() = default;
  MetaObjectStored(std::string id, std::string type) : Type(std::move(type)), Id(std::move(id)) {}
};
struct StoredMetaObjectsCountChanged {};
struct MetaObjectRemoved {
  std::string Type;
  std::string Id;

  MetaObjectRemoved() = default;
  MetaObjectRemoved(std::string id, std::string type) : Type(std::move(type)), Id(std::move(id)) {}
};
struct FieldMerged {
  std::string FieldType;
  int FieldLevel = 0;  // that the two buildings had
  SoftCurrency Price;
};
struct ZoneUnlocked {
  GridCoords ZoneCoords;
};
struct MetaSoftSpent {
  SoftCurrency SpentMetaSoft;
  std::string Reason;  // "merge", "add_field" or "upgrade_robot"
};
struct MetaSoftChanged {
  SoftCurrency TotalSoft;
};
struct MigrationRewardCollected {
  std::shared_ptr<const Verdalis::RewardInfo> RewardInfo;
};
struct StartLevelButtonWasPressed {
  Verdalis::LevelId LevelId;
};

}  // namespace Meta
}  // namespace Events
}  // namespace Verdalis
