#pragma once

#include "framework/core/CustomTimer.h"
#include "game/records/GameplayRecords.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class DefsController;
class FarmController;

// The player's progress through the farm levels. The models of the level being played hold its records and change them
// in place; everything that has rules is changed here. A "Try" that refuses says why in the log and changes nothing.
//
// What the player does is saved with its frame. The setters that say nothing of it, TryEndQuest and SetCurLevelId leave
// saving to their callers. Besides, the game is saved from time to time.
class GameplayController final : public BaseStateController {
 public:
  GameplayController(IGameState& owner, const FarmController& farmController, const DefsController& defsController);

  // The current level and what goes with it

  const LevelId& CurLevelId() const { return _state.CurLevelId; }
  void SetCurLevelId(const LevelId& levelId);
  bool IsActiveLevel() const { return _isActiveLevel; }  // it is being played
  void StartLevel();
  void StopLevel();
  bool CurLevelHadFirstRun() { return CurLevel()->HadFirstEnterEvent; }
  void SetCurLevelHadFirstRun(bool had) { CurLevel()->HadFirstEnterEvent = had; }
  bool CurLevelPassed() { return CurLevel()->IsLevelPassed; }
  bool IsCurLevelRewardTaken() { return CurLevel()->IsLevelRewardTaken; }
  bool IsShopAvailable() { return CurLevel()->IsShopAvailable; }
  void SetIsShopAvailable(bool isAvailable);  // saves
  bool IsShopShowed() { return CurLevel()->IsShopShowed; }
  void SetIsShopShowed(bool isShowed) { CurLevel()->IsShopShowed = isShowed; }

  // Flags that outlive a scene

  engine::DateTime LastSaveTime() const { return _state.LastSaveTime; }  // up to which the player has played
  engine::DateTime LastFarmTime() const { return _state.LastFarmTime; }
  engine::DateTime LastMetaTime() const { return _state.LastMetaTime; }  // up to which the world map has been paid
  void SetLastMetaTime(engine::DateTime time) { _state.LastMetaTime = time; }
  void SetPlayedUntilNow();  // by the farm or the world map, in each frame in which it has let time pass
  bool IsOnMeta() const { return _state.CanSaveMeta; }  // the world map is open
  void SetIsOnMeta(bool isOnMeta) { _state.CanSaveMeta = isOnMeta; }
  int DeeplinkQuestRequiredLevelProgress() const { return _state.DeeplinkLevelQuestTarget; }
  void SetDeeplinkQuestRequiredLevelProgress(int level);  // -1: no quest; saves
  bool HasActiveDeeplinkQuest() const { return DeeplinkQuestRequiredLevelProgress() != -1; }
  bool NeedToForceEndLevel() const { return _state.NeedToForceEndLevel; }
  void SetNeedToForceEndLevel(bool isNeeded) { _state.NeedToForceEndLevel = isNeeded; }
  const LevelId& OldLevelProgress() const { return _state.LevelProgressBeforeMigration; }
  void SetOldLevelProgress(const LevelId& levelId) { _state.LevelProgressBeforeMigration = levelId; }
  bool MigrationRewardCollected() const { return _state.MigrationRewardCollected; }
  void SetMigrationRewardCollected(bool isCollected);  // saves
  bool MigrationOldPlayer() const { return _state.MigrationOldPlayer; }
  // Buildings that the player has for the first time, until he has seen them and got what there is for them.
  const std::vector<MergeRewardState>& MergeRewardStates() const { return _state.MergeRewardStates; }
  void AddMergeRewardState(MergeRewardState state);            // saves
  void RemoveMergeRewardState(const MergeRewardState& state);  // saves
  bool XmaxWasPressed() const { return _state.XMaxWasPressed; }
  void SetXmaxWasPressed(bool wasPressed) { _state.XMaxWasPressed = wasPressed; }
  bool BuysMostLevels() const { return _state.BuysMostLevels; }  // with one tap on a machine, not a single one
  void SetBuysMostLevels(bool buysMost);                         // saves
  bool IsFirstChampionRewardTaken() const { return _state.IsFirstChampionRewardTaken; }
  bool TrySetFirstChampionRewardTaken();

  // Levels. The record of a level comes into being with the first question about it; levels that the configuration
  // lacks have none.

  std::shared_ptr<GameplayLevelState> GetLevelState(const LevelId& levelId);
  bool CheckLevelId(const LevelId& levelId, bool logError = false) const;
  bool IsLevelAlreadyPassed(const LevelId& levelId);  // yes for a level that doesn't exist
  bool IsMetaRewardCollected(const LevelId& levelId);
  void SetCollectedMetaReward(const LevelId& levelId);
  std::shared_ptr<FarmQuestsProcessorState> GetQuestProcessorState(const LevelId& levelId);
  LevelId GetPrevLevelId(const LevelId& levelId) const;  // Invalid before the first one
  bool TryResetAllLevels(const LevelId& levelId);        // that one and all behind it

  // Fields open in their order. One that isn't open has the level -1 and no worker.

  bool CheckFieldIndex(const LevelId& levelId, int fieldIndex) const;
  std::shared_ptr<FieldState> GetFieldState(const LevelId& levelId, int fieldIndex);
  std::shared_ptr<FieldState> GetCurFieldState(int fieldIndex) { return GetFieldState(CurLevelId(), fieldIndex); }
  bool IsFieldOpen(const LevelId& levelId, int fieldIndex) { return GetFieldUpgradeLevel(levelId, fieldIndex) >= 0; }
  int GetFieldUpgradeLevel(const LevelId& levelId, int fieldIndex);
  WorkerName GetFieldRobotName(const LevelId& levelId, int fieldIndex);
  bool IsFieldAutomated(const LevelId& levelId, int fieldIndex) {
    return GetFieldRobotName(levelId, fieldIndex).IsRobot();
  }
  bool TryOpenField(const LevelId& levelId, int fieldIndex);
  bool TryUpgradeFieldToLevel(const LevelId& levelId, int fieldIndex, int newUpgradeLevel);
  bool TrySetRobot(const LevelId& levelId, int fieldIndex, const WorkerName& worker);
  bool HasFieldAutomatePrice(const LevelId& levelId, int fieldIndex);
  SoftCurrency GetFieldAutomatePrice(const LevelId& levelId, int fieldIndex);
  void SetFieldAutomatePrice(const LevelId& levelId, int fieldIndex, const SoftCurrency& automatedPrice);

  // Truck and conveyors

  std::shared_ptr<TruckState> GetTruckState(const LevelId& levelId);
  std::shared_ptr<ConveyorsState> GetConveyorsState(const LevelId& levelId);
  int GetTruckUpgradeLevel(const LevelId& levelId);
  int GetConveyorsUpgradeLevel(const LevelId& levelId);
  std::string GetTruckRobotName(const LevelId& levelId);
  std::string GetConveyorRobotName(const LevelId& levelId);
  bool IsTruckAutomated(const LevelId& levelId) { return !GetTruckRobotName(levelId).empty(); }
  bool IsConveyorsAutomated(const LevelId& levelId) { return !GetConveyorRobotName(levelId).empty(); }
  bool TryUpgradeTruckToLevel(const LevelId& levelId, int newUpgradeLevel);
  bool TryUpgradeConveyorsToLevel(const LevelId& levelId, int newUpgradeLevel);
  bool TryUpgradeToLevel(const LevelId& levelId, const Machine& machine, int newUpgradeLevel);  // a field too
  bool TryAutomateTruck(const LevelId& levelId);
  bool TryAutomateConveyors(const LevelId& levelId);
  bool TrySetRobotOnTruck(const LevelId& levelId, const std::string& robotName);
  bool TrySetRobotOnConveyor(const LevelId& levelId, const std::string& robotName);

  // Quests. Those of a field have ended as soon as the field is open.

  bool CheckQuestIndex(const LevelId& levelId, const GlobalQuestIndex& questIndex) const;
  std::shared_ptr<FarmQuestState> GetQuestState(const LevelId& levelId, const GlobalQuestIndex& questIndex);
  bool IsQuestCompleted(const LevelId& levelId, const GlobalQuestIndex& questIndex);  // its target is reached
  bool IsQuestEnded(const LevelId& levelId, const GlobalQuestIndex& questIndex);      // its reward has been taken too
  int GetEndedQuestsNum(const LevelId& levelId);
  int GetEndedQuestsNum(const LevelId& levelId, const QuestGroupIndex& groupIndex);
  bool TryEndQuest(const LevelId& levelId, const GlobalQuestIndex& questIndex);
  // The first one that hasn't ended of the next field to open; once all are open, of the road. Invalid when all have.
  GlobalQuestIndex GetNextQuestIndex(const LevelId& levelId);
  int GetUnfinishedQuestsNum();  // of the current level: there is something left to do for them
  int GetLevelsAhead() const;    // behind the current one

  // The end of a level and its fair

  bool IsLevelCompleted(const LevelId& levelId);  // all quests have ended; it is not passed yet
  bool CanEndLevel();
  bool TrySetLevelRewardTakenState() { return TrySetOnLevelEnd(CurLevel()->IsLevelRewardTaken, true); }
  bool TryEndLevel(bool cheats = false);

  bool IsFairUnlocked() const;
  bool IsFairCompleted(const LevelId& levelId);
  bool CurLevelFairPassed() { return CurLevel()->RobotFairState.IsCompleted; }
  bool IsPlayerWonInFair() { return CurLevel()->RobotFairState.IsWon; }
  bool TrySetFairCompleteState(bool state) { return TrySetOnLevelEnd(CurLevel()->RobotFairState.IsCompleted, state); }
  bool TrySetFairWonState(bool state) { return TrySetOnLevelEnd(CurLevel()->RobotFairState.IsWon, state); }
  bool IsFairPrizeTaken() { return CurLevel()->RobotFairState.IsPrizeTaken; }  // nothing is left but to go on
  bool TrySetFairPrizeTakenState() { return TrySetOnLevelEnd(CurLevel()->RobotFairState.IsPrizeTaken, true); }
  std::shared_ptr<RobotState> RobotFairEnemyRobot() { return CurLevel()->RobotFairState.FairRobot; }
  void SetRobotFairEnemyRobot(std::shared_ptr<RobotState> robot);  // unless there is one
  SoftCurrency RobotFairEnemyIncome() { return CurLevel()->RobotFairState.EnemyIncome; }
  void SetRobotFairEnemyIncome(const SoftCurrency& income);
  int RobotFairEnemyStars() { return CurLevel()->RobotFairState.EnemyStars; }
  void SetRobotFairEnemyStars(int stars);

  void Describe(engine::Fields& f) override { _state.Describe(f); }
  void Load(VQ::XmlNode node) override;
  void PostLoad() override;
  void Update() override;

 private:
  std::shared_ptr<GameplayLevelState> CurLevel();  // one that is not kept when the current level is invalid
  void TryFixCurrentLevelId();
  template <class Event>
  bool TryUpgradeMachine(int& level, std::string_view name, const LevelId& levelId, int newUpgradeLevel);
  template <class Event>
  bool TryAutomateMachine(bool& isAutomated, std::string_view name, const LevelId& levelId);
  void SetWorker(WorkerName& worker, const LevelId& levelId, RobotInstalledPlaceType place,
                 const std::string& robotName);
  bool TrySetOnLevelEnd(bool& flag, bool value);
  void SaveGame() { Owner().Save(); }

  const FarmController& _farmController;
  const DefsController& _defsController;
  GameplayControllerState _state;
  VQ::CustomTimer _saveTimer{std::numeric_limits<float>::max()};  // not before the game has been loaded
  bool _isActiveLevel = false;
};

}  // namespace Verdalis
