#include "game/farm/BoostersManager.h"

#include "game/farm/FarmNeighbours.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/IFarm.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/state/GameplayController.h"

namespace Verdalis {

using enum BoosterType;

BoostersManager::BoostersManager(BoostersController& boostersController, GameplayController& gameplayController,
                                 FarmQuestsManager& farmQuestsManager, IFarm& farm, IFarmWindows& windows)
    : _boostersController(boostersController),
      _gameplayController(gameplayController),
      _farmQuestsManager(farmQuestsManager),
      _farm(farm),
      _windows(windows) {
  ProcessSuspendedBoosters();
}

void BoostersManager::ProcessBooster(BoosterType boosterType) {
  if (BoosterTypeGroups::IsConfirmableBooster(boosterType) ||
      (BoosterTypeGroups::IsTimedBooster(boosterType) && !_boostersController.IsBoosterKnown(boosterType)))
    _windows.ConfirmBooster(boosterType, {});
  else
    _boostersController.TryActivateBooster(boosterType);
}

void BoostersManager::ProcessBoosters(std::vector<BoosterType> sequence) {
  for (BoosterType urgent : {QuestSkip, TimeSkip, InstantTruck, InstantConveyor}) {
    auto found = std::ranges::find(sequence, urgent);
    if (found == sequence.end()) continue;
    _boostersController.AddSuspendedBooster(urgent);
    sequence.erase(found);
  }
  for (BoosterType each : sequence) _boostersController.AddSuspendedBooster(each);
  ProcessSuspendedBoosters();
}

void BoostersManager::ProcessSuspendedBoosters() {
  while (!_isAsking && _boostersController.HasSuspendedBoosters()) {
    BoosterType next = _boostersController.PeekSuspendedBooster();
    if (BoosterTypeGroups::IsConfirmableBooster(next)) {
      _isAsking = true;
      // Without room for the question now, it is asked on the next level.
      if (!_windows.ConfirmBooster(next, {this, &BoostersManager::OnConfirmationHidden})) _isAsking = false;
      return;
    }
    _boostersController.TryActivateBooster(next);
    _boostersController.RemoveTopSuspendedBooster();
    _boostersController.Owner().Save();
  }
}

void BoostersManager::OnConfirmationHidden() {
  _isAsking = false;
  _boostersController.RemoveTopSuspendedBooster();
  ProcessSuspendedBoosters();
}

bool BoostersManager::TrySkipTime(const SoftCurrency& income) {
  if (!_boostersController.CanUse(TimeSkip) || !_boostersController.TryActivateBooster(TimeSkip, true)) return false;
  _farm.AddMoney(income);
  return true;
}

bool BoostersManager::TrySkipQuest(const GlobalQuestIndex& index) {
  if (!_farmQuestsManager.CanSkipQuest(index) || !_boostersController.TryActivateBooster(QuestSkip, true)) return false;
  CompleteQuestByBooster(index);
  return true;
}

bool BoostersManager::TrySkipLevel() {
  if (!_boostersController.CanUse(LevelSkip) || !_boostersController.TryActivateBooster(LevelSkip, true)) return false;
  CompleteLevel();
  return true;
}

void BoostersManager::CompleteLevel() {
  _farmQuestsManager.EndAllQuestsOnLevel();
  _gameplayController.TrySetFairPrizeTakenState();
}

void BoostersManager::CompleteQuestByBooster(const GlobalQuestIndex& index) {
  _farmQuestsManager.QuestSkipIndex = index;
  _farmQuestsManager.EndQuest(index);
}

}  // namespace Verdalis
