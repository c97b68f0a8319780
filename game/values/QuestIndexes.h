#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Enum.h"

namespace engine {
class Fields;
}

namespace Verdalis {

ENUM(QuestGroup, Unknown, Field, Road)

// The quests listed under one field of a level, or those of its road.
struct QuestGroupIndex {
  Verdalis::QuestGroup QuestGroup = Verdalis::QuestGroup::Unknown;
  int SubGroupIndex = -1;  // the field; -1 for the road

  bool IsFieldQuestGroup() const { return QuestGroup == Verdalis::QuestGroup::Field; }
  bool IsQuestGroupUnknown() const { return QuestGroup == Verdalis::QuestGroup::Unknown; }
  bool operator==(const QuestGroupIndex&) const = default;
};

// A quest of a farm level.
struct GlobalQuestIndex {
  static const GlobalQuestIndex Invalid;

  QuestGroupIndex Group;
  int QuestIndex = -1;  // within its group

  int FieldIndex() const { return Group.SubGroupIndex; }
  bool operator==(const GlobalQuestIndex&) const = default;
};
inline constexpr GlobalQuestIndex GlobalQuestIndex::Invalid{};

// An absent index equals nothing, not even another absent one.
inline bool operator==(const std::optional<QuestGroupIndex>& a, const std::optional<QuestGroupIndex>& b) {
  return a && b && *a == *b;
}
inline bool operator==(const std::optional<GlobalQuestIndex>& a, const std::optional<GlobalQuestIndex>& b) {
  return a && b && *a == *b;
}

// A quest of the world map.
struct MetaQuestIndex {
  static const MetaQuestIndex Invalid;

  int GroupIndex = 0;
  int QuestIndex = 0;

  bool operator==(const MetaQuestIndex&) const = default;
  void Describe(engine::Fields& f);
};
inline constexpr MetaQuestIndex MetaQuestIndex::Invalid{-1, -1};

std::string Print(const MetaQuestIndex& index);

}  // namespace Verdalis

template <>
struct std::hash<Verdalis::QuestGroupIndex> {
  size_t operator()(const Verdalis::QuestGroupIndex& index) const {
    return static_cast<size_t>(index.QuestGroup) * 397 ^ static_cast<size_t>(index.SubGroupIndex);
  }
};
template <>
struct std::hash<Verdalis::GlobalQuestIndex> {
  size_t operator()(const Verdalis::GlobalQuestIndex& index) const {
    return std::hash<Verdalis::QuestGroupIndex>()(index.Group) * 397 ^ static_cast<size_t>(index.QuestIndex);
  }
};
template <>
struct std::hash<Verdalis::MetaQuestIndex> {
  size_t operator()(const Verdalis::MetaQuestIndex& index) const {
    return static_cast<size_t>(index.GroupIndex) * 397 ^ static_cast<size_t>(index.QuestIndex);
  }
};
