// What the rooms above the farm do for it.
#pragma once

#include "game/values/QuestIndexes.h"

namespace engine {
class Object;
}

namespace Verdalis {

struct RewardInfo;

// What is reported of the player's way through the quests.
class IQuestReports {
 public:
  virtual ~IQuestReports() = default;
  virtual void TryLogFirstAction() = 0;  // once, in the first session
  virtual void SendQuestAnalytics(int tasksLeft, int tasksCompleted, const GlobalQuestIndex& questIndex,
                                  bool boosterUsed) = 0;
};

// Lets icons fly from a place in the scene to the balances.
class IRewardFlights {
 public:
  virtual ~IRewardFlights() = default;
  virtual void ShowReward(const RewardInfo& reward, const engine::Object* spawnPoint) = 0;  // grants nothing
};

}  // namespace Verdalis
