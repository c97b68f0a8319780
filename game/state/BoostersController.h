#pragma once

#include "game/events/FarmEvents.h"
#include "game/records/GameplayRecords.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class DefsController;
class GameplayController;

struct BaseConsumableBoosterState {
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Unknown;
  bool Enabled = false;    // it is running
  int StoredBoosters = 0;  // to be used
  bool IsKnown = false;    // the player has used one or read what it does
  bool IsKept = false;     // he doesn't want to take one along to the level ahead
  void Describe(engine::Fields& f);
};

// The super barn as a record of its own. Saves have it as a flag of the state below.
struct BarnBoosterState {
  bool IsActive = false;
};

struct BoostersControllerState {
  bool IsSuperBarnActive = false;
  bool IsInGameBoostersUnlocked = false;
  std::vector<SuspendedBoosterState> SuspendedBoosters;  // served from the front
  // One for each booster. What else a save holds is kept and not used: a second one of a type, one of an unknown type.
  std::vector<BaseConsumableBoosterState> Boosters;

  BoostersControllerState();
  void Describe(engine::Fields& f);
};

// The boosters in the player's storage and those that run. What a booster does is decided on the farm.
class BoostersController final : public BaseStateController {
 public:
  BoostersController(IGameState& owner, const DefsController& defsController, GameplayController& gameplayController);

  // What the running booster and the super barn multiply the income by.
  int CurMultiplier() const;
  int BarnBoosterMultiplier() const;
  bool IsBoosterActive(BoosterType type) const;
  // Until the level ends it does all the work of the truck or the conveyors.
  bool HasLightning(RobotInstalledPlaceType machine) const;
  bool IsBarnBoosterActive() const { return _state.IsSuperBarnActive; }
  bool IsInGameBoostersUnlocked() const { return _state.IsInGameBoostersUnlocked; }
  bool IsBoosterKnown(BoosterType type) const;
  void SetBoosterKnown(BoosterType type);
  bool IsBoosterKept(BoosterType type) const;
  void SetBoosterKept(BoosterType type, bool isKept);       // saves
  int GetBoosterAmount(BoosterType type) const;             // -1 for an unknown one
  std::string_view GetBoosterName(BoosterType type) const;  // under which it is reported; empty for an unknown one

  // Whoever lets one be used, sells one or gives one asks these.
  bool CanUse(BoosterType type) const;  // now it has something to do; he may have none
  // How many more than he has he could still use until the last level ends.
  int GetUsableAmount(BoosterType type) const;
  bool HasWorkAhead() const;  // there is anything left to do on a farm

  bool TryAddBooster(BoosterType type, int boosterAmount);
  // Takes one from the storage. It runs until the level ends, unless `instantBoost`: then the caller does its work.
  bool TryActivateBooster(BoosterType type, bool instantBoost = false);
  bool TryActiveBarnBooster();  // for ever
  bool TryUnlockInGameBoosters();

  // Boosters that wait until the player can be asked. Nothing here saves.
  const std::vector<SuspendedBoosterState>& SuspendedBoosters() const { return _state.SuspendedBoosters; }
  bool HasSuspendedBoosters() const { return !_state.SuspendedBoosters.empty(); }
  void AddSuspendedBooster(BoosterType type);
  BoosterType PeekSuspendedBooster() const;  // Unknown when none waits
  void RemoveTopSuspendedBooster();

  void Describe(engine::Fields& f) override { _state.Describe(f); }
  void Reset() override;

 private:
  const BaseConsumableBoosterState* Find(BoosterType type) const;  // null, and an error in the log, for an unknown one
  BaseConsumableBoosterState* Find(BoosterType type);
  void OnCurLevelChanged(const Events::CurLevelChanged&);

  const DefsController& _defsController;
  GameplayController& _gameplayController;
  BoostersControllerState _state;
};

}  // namespace Verdalis
