// What the rooms above the farm do for it.
#pragma once

#include "engine/base/Callback.h"
#include "game/values/Kinds.h"
#include "game/values/Places.h"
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
  virtual void SendQuestAnalytics(int tasksLeft, int tasksCompleted, const GlobalQuestIndex& questIndex,
                                  bool boosterUsed) = 0;
};

// What is reported of the whole level.
class IFarmReports : public IQuestReports {
 public:
  virtual void SendFieldUpgradeEvent(const LevelId& levelId, int fieldIndex, int previousLevel, int newLevel,
                                     const SoftCurrency& price) = 0;
  virtual void SendSoftAddedEvent(const LevelId& levelId, const SoftCurrency& amount) = 0;
  virtual void SendFreeHardEvent() = 0;                               // the game may end now
  virtual void SendLevelEndEvent(const RewardInfo* levelReward) = 0;  // null when the player takes none
  virtual void ProcessGoToMapEvent() = 0;
};

// Lets icons fly from a place in the scene to the balances.
class IRewardFlights {
 public:
  virtual ~IRewardFlights() = default;
  virtual void ShowReward(const RewardInfo& reward, const engine::Object* spawnPoint) = 0;  // grants nothing
};

// The windows that the farm asks for, also while it is being made: none opens before that is done. An answer tells
// whether the window will be shown, now or after others.
class IFarmWindows {
 public:
  virtual ~IFarmWindows() = default;
  // The window takes from the farm what it tells of. It stays closed when there is nothing left to tell.
  virtual bool ShowOfflineIncome() = 0;
  // Before a booster is used. `whenHidden` is told however the player has decided.
  virtual bool ConfirmBooster(BoosterType type, engine::Callback<> whenHidden) = 0;
  // Whether the robot takes the place of the one that works on the field.
  virtual bool AskRobotReplace(int fieldIndex, const std::string& robotName) = 0;
};

// The ways out of a farm level. Each begins to load a scene and returns.
class IFarmExits {
 public:
  virtual ~IFarmExits() = default;
  virtual void LoadFarm() = 0;  // the level that is current then
  virtual void LoadWorldMap() = 0;
};

}  // namespace Verdalis
