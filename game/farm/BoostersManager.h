#pragma once

#include <vector>

#include "engine/base/Living.h"
#include "game/records/TimeRecords.h"
#include "game/state/BoostersController.h"
#include "game/values/QuestIndexes.h"

namespace Verdalis {

class FarmQuestsManager;
class GameplayController;
class IFarm;
class IFarmWindows;
class SoftCurrency;

// Uses the player's boosters on the farm. Those that act once are confirmed first, the lightning ones before their
// first time; several given at once are asked for one after the other. What still waits is saved, and goes on when the
// next level starts.
class BoostersManager final : public engine::Living {
 public:
  BoostersManager(BoostersController& boostersController, GameplayController& gameplayController,
                  FarmQuestsManager& farmQuestsManager, IFarm& farm, IFarmWindows& windows);

  void ProcessBooster(BoosterType boosterType);
  void ProcessBoosters(std::vector<BoosterType> sequence);  // skips and instant ones first

  // A time in which the player was away, with what the income in it is multiplied by. Boosters run until the level
  // ends, so the running ones cover all of it.
  std::vector<BoostedTimeDelta> GetAdvanceTimes(VQ::TimeDelta advanceTime) const {
    return {{_boostersController.CurMultiplier(), advanceTime}};
  }
  std::vector<BoostedTimeDelta> AdvanceTimers(VQ::TimeDelta advanceTime) const { return GetAdvanceTimes(advanceTime); }
  int GetBarnMultiplier() const { return _boostersController.BarnBoosterMultiplier(); }
  bool IsSuperBarnBoosterActive() const { return _boostersController.IsBarnBoosterActive(); }

  // Each uses one up. What the time brings has been shown to the player.
  bool TrySkipTime(const SoftCurrency& income);
  bool TrySkipQuest(const GlobalQuestIndex& index);
  bool TrySkipLevel();
  void CompleteLevel();  // its fair, too
  void CompleteQuestByBooster(const GlobalQuestIndex& index);

 private:
  void ProcessSuspendedBoosters();
  void OnConfirmationHidden();

  BoostersController& _boostersController;
  GameplayController& _gameplayController;
  FarmQuestsManager& _farmQuestsManager;
  IFarm& _farm;
  IFarmWindows& _windows;
  bool _isAsking = false;  // for the first one that waits
};

}  // namespace Verdalis
