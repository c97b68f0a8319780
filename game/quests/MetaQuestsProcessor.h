#pragma once

#include "game/values/Kinds.h"

namespace Verdalis {

class MetaInfoProvider;
struct MetaQuestInfo;
struct MetaQuestState;

// Sets the targets of quests on the world map from what the player has there.
class MetaQuestsProcessor {
 public:
  explicit MetaQuestsProcessor(const MetaInfoProvider& metaInfoProvider) : _metaInfoProvider(metaInfoProvider) {}

  // False, and nothing changes, when the quest can't be completed as things are, or isn't one of the world map.
  bool TryProcessQuestState(MetaQuestState& questState, const MetaQuestInfo& questInfo) const;
  bool QuestTargetsAreReachable(const MetaQuestInfo& questInfo) const;
  // Its farm level exists; the buildings that have to be merged for it are there, or come with the level ahead if that
  // counts.
  bool CanBeCompleted(const MetaQuestState& questState, const MetaQuestInfo& questInfo,
                      bool withLevelAhead = true) const;
  static bool CountsMoney(QuestType type);

 private:
  const MetaInfoProvider& _metaInfoProvider;
};

}  // namespace Verdalis
