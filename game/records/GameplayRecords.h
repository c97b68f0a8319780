// The player's progress through the farm levels, as it is saved. The models of the level being played hold these
// records and change them in place, so that every save has what they show; a level that is reset gets new ones.
#pragma once

#include "engine/base/Clock.h"
#include "game/records/QuestStates.h"
#include "game/records/RobotState.h"
#include "game/values/Places.h"
#include "game/values/WorkerName.h"

namespace Verdalis {

ENUM(TruckPhase, MovingToField, Loading, MovingToBarn, Unloading, Stationary)
ENUM(ConveyorPhase, Waiting, Loading, MovingToMarket, Unloading, MovingToBarn)

struct WorkerState {
  MEMBER_ENUM(State, Pending, Working)

  State CurState = State::Pending;
  float Progress = 0;
  void Describe(engine::Fields& f);
};

struct FieldState {
  SoftCurrency Storage;
  float NormalizedProgress = 0;  // of the current cycle
  bool IsActive = false;
  float NormalizedBonusProgress = 0;
  bool BonusAvailable = false;  // not saved
  int UpgradeLevel = 0;         // below zero: closed
  WorkerName ActiveWorkerName;
  Verdalis::WorkerState WorkerState;
  void Describe(engine::Fields& f);
};

// The price of a field's automation, once it has been set.
struct FieldPriceState {
  int FieldIndex = 0;
  SoftCurrency AutomatePrice;
  void Describe(engine::Fields& f);
};

struct TruckState {
  SoftCurrency Storage;
  TruckPhase State = TruckPhase::Stationary;
  int DestFieldIndex = 0;
  float NormalizedProgress = 0;
  int UpgradeLevel = 0;
  bool IsAutomated = true;
  bool IsActive = true;
  WorkerName ActiveWorkerName;
  void Describe(engine::Fields& f);
};

struct ConveyorState {
  int ConveyorIndex = 0;
  ConveyorPhase State = ConveyorPhase::Waiting;
  SoftCurrency Storage;
  SoftCurrency Loading;
  float NormalizedProgress = 0;
  bool IsActive = true;
  void Describe(engine::Fields& f);
};

struct ConveyorsState {
  SoftCurrency Storage;  // of the barn
  int UpgradeLevel = 0;
  bool IsAutomated = true;
  std::vector<std::shared_ptr<ConveyorState>> ConveyorStates;
  WorkerName ActiveWorkerName;
  Verdalis::WorkerState WorkerState;

  // The next one is made; null for those beyond it.
  std::shared_ptr<ConveyorState> GetOrCreateConveyorState(int index);
  void Describe(engine::Fields& f);
};

struct RobotFairState {
  bool IsCompleted = false;
  bool IsWon = false;
  SoftCurrency EnemyIncome;
  int EnemyStars = 0;
  bool IsPrizeTaken = false;
  std::shared_ptr<RobotState> FairRobot = std::make_shared<RobotState>();  // the opponent; without a name until chosen

  void SetFairEnemyRobotState(std::shared_ptr<RobotState> robotState);  // unless there is one
  void Describe(engine::Fields& f);
};

struct GameplayLevelState {
  Verdalis::LevelId LevelId;
  bool MetaRewardCollected = false;
  bool IsLevelPassed = false;
  bool HadFirstEnterEvent = false;
  bool IsLevelRewardTaken = false;
  std::shared_ptr<Verdalis::TruckState> TruckState = std::make_shared<Verdalis::TruckState>();
  std::shared_ptr<Verdalis::ConveyorsState> ConveyorsState = std::make_shared<Verdalis::ConveyorsState>();
  std::vector<std::shared_ptr<FieldState>> FieldStates;
  std::vector<FieldPriceState> PriceStates;
  std::vector<std::shared_ptr<FarmQuestState>> AllQuestStates;  // of the fields and of the road
  std::shared_ptr<FarmQuestsProcessorState> QuestProcessorState = std::make_shared<FarmQuestsProcessorState>();
  Verdalis::RobotFairState RobotFairState;
  bool IsShopAvailable = false;
  bool IsShopShowed = false;

  GameplayLevelState() = default;
  explicit GameplayLevelState(const Verdalis::LevelId& levelId) : LevelId(levelId) {}
  std::shared_ptr<FarmQuestState> GetOrCreateNextQuestState(const GlobalQuestIndex& questIndex);
  void Describe(engine::Fields& f);
};

// A new kind of field on the world map, while its window and its reward wait to be shown.
struct MergeRewardState {
  std::string FieldType;
  int FieldLevel = 0;
  bool operator==(const MergeRewardState&) const = default;
  void Describe(engine::Fields& f);
};

struct GameplayControllerState {
  engine::OrderedMap<std::string, std::shared_ptr<GameplayLevelState>> LevelStates;  // by the text of their level
  bool CanSaveMeta = false;                                                          // the world map is open; not saved
  bool XMaxWasPressed = false;
  bool BuysMostLevels = false;  // where the switch stands
  bool NeedToForceEndLevel = false;
  LevelId CurLevelId;
  engine::DateTime LastSaveTime = engine::Clock::UtcNow();
  engine::DateTime LastMetaTime = engine::Clock::UtcNow();  // up to which the world map has been paid
  engine::DateTime LastFarmTime = engine::Clock::UtcNow();
  bool MigrationRewardCollected = true;
  bool MigrationOldPlayer = false;
  LevelId LevelProgressBeforeMigration = LevelId::Invalid;
  std::vector<MergeRewardState> MergeRewardStates;
  int DeeplinkLevelQuestTarget = -1;
  bool IsFirstChampionRewardTaken = false;

  void SetCurLevelId(const LevelId& levelId) { CurLevelId = levelId; }
  std::shared_ptr<GameplayLevelState> GetOrCreateLevelState(const LevelId& levelId);  // null for an invalid level
  void ResetLevelState(const LevelId& levelId);
  // The player has played until now. `isLevelInProgress`: the current level has been entered and not been passed.
  void UpdateSaveTimes(engine::DateTime now, bool isLevelInProgress);
  void Describe(engine::Fields& f);
};

// A booster that waits until the active one has run out.
struct SuspendedBoosterState {
  BoosterType Type = BoosterType::Unknown;
  void Describe(engine::Fields& f);
};

// How often fields of a type and level have been merged on the world map.
struct FieldMergeStatistics {
  std::string FieldType;
  int FieldLevel = 0;
  int MergeCount = 0;
  void Describe(engine::Fields& f);
};

// For how many more levels a pack gives less.
struct BonusDecreaseInfo {
  std::string PackName;
  int LevelsLeft = 0;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
