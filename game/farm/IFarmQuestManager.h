#pragma once

#include <vector>

#include "game/values/QuestIndexes.h"

namespace engine {
class Object;
}

namespace Verdalis {

// The quests of the farm level being played, as generators, views and other managers see them.
class IFarmQuestManager {
 public:
  virtual ~IFarmQuestManager() = default;

  virtual std::vector<GlobalQuestIndex> GetActiveQuestsIndexes() const = 0;  // one at most, unless that changes
  // Whatever its progress: a booster skips it.
  virtual void EndQuest(const GlobalQuestIndex& index) = 0;
  // Pays the reward of a completed quest and goes on to the next one. Unless `silent`, the reward is seen flying from
  // the spawn point, which may be null. False when the quest isn't completed or has ended already.
  virtual bool TryEndQuest(const GlobalQuestIndex& questIndex, bool silent, const engine::Object* spawnPoint) = 0;
  virtual void EndAllQuestsOnLevel() = 0;
  virtual void EndAllCompletedQuests() = 0;
};

}  // namespace Verdalis
