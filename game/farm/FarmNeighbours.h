// What the rooms above the farm do for it.
#pragma once

#include "framework/core/TimeDelta.h"
#include "game/values/Kinds.h"
#include "game/values/QuestIndexes.h"

namespace engine {
class Object;
}

namespace Verdalis {

class SoftCurrency;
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

// The windows that the farm asks for. Each answers whether it will be shown.
class IFarmWindows {
 public:
  virtual ~IFarmWindows() = default;
  virtual bool ShowOfflineIncome(const SoftCurrency& income, VQ::TimeDelta passedTime) = 0;  // which it then credits
  virtual bool ConfirmBooster(BoosterType type) = 0;
  virtual bool AskRobotReplace(int fieldIndex, const std::string& robotName) = 0;
};

}  // namespace Verdalis
