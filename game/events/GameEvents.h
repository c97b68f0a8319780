// What happens in the game, as records: whoever changes something fires one through the event manager, whoever cares
// subscribes to its type. Delivered within the firing call, in the order of subscription.
#pragma once

#include <memory>
#include <string>
#include <typeindex>

#include "engine/base/Living.h"
#include "engine/base/Platform.h"
#include "framework/core/Json.h"
#include "game/values/Kinds.h"
#include "game/values/Places.h"
#include "game/values/QuestIndexes.h"
#include "game/values/SoftCurrency.h"

namespace engine {
class Object;
}

namespace Verdalis {

class WindowController;
class TutorialDesc;
struct RobotState;
struct RewardInfo;

namespace Events {

// Currencies

struct BalanceHardAdded {
  int AddHard = 0;
  int CurHard = 0;  // after it
};
struct BalanceHardChanged {
  int Hard = 0;
};
struct BalanceSoftAdded {
  Verdalis::LevelId LevelId;
  SoftCurrency AddSoft;
  SoftCurrency CurSoft;  // after it
};
struct BalanceSoftChanged {
  Verdalis::LevelId LevelId;
  SoftCurrency Soft;
};
struct OfflineIncomeAdded {
  SoftCurrency OfflineIncomeValue;
};
struct BalanceDetailsAdded {
  int AddDetails = 0;
  int CurDetails = 0;
};
struct BalanceDetailsChanged {
  int Details = 0;
};

// The farm level. Fields count from 0.

struct CurLevelChanged {
  Verdalis::LevelId LevelId;
};
struct FieldOpened {
  LevelId Level;
  int FieldIndex = 0;
};
struct FieldUpgraded {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
  int FieldUpgradeLevel = 0;
};
struct FieldSoftGenerated {
  int FieldIndex = 0;
};
struct WorkerStart {
  int FieldIndex = 0;
};
struct SoftCollected {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
  SoftCurrency Crop;
};
struct TruckUnloadFinished {};
struct ConveyorUnloaded {
  SoftCurrency UnloadedSoft;
};
struct ConveyorsAutomated {
  Verdalis::LevelId LevelId;
};
struct ConveyorsUpgraded {
  Verdalis::LevelId LevelId;
  int ConveyorUpgradeLevel = 0;
};
struct TruckAutomated {
  Verdalis::LevelId LevelId;
};
struct TruckUpgraded {
  Verdalis::LevelId LevelId;
  int TruckUpgradeLevel = 0;
};
struct UpgradeSwitcherChanged {};
struct HiderDisabled {
  std::string HiderName;
  engine::Handle<engine::Object> AffectedObject;
};
struct FieldUpgradeButtonShown {};
struct SimulationTimePassed {
  float TimePassed = 0;
};
struct BotFieldOpen {
  int FieldIndex = 0;
};

// Boosters

struct BoosterActivated {
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Income;
};
struct BoosterAdded {
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Income;
  int BoosterAmount = 0;
};
struct BarnBoosterActivated {};
struct BoosterCanceled {};
struct BoosterDeactivated {};
struct BoosterDurationAdded {
  int BoosterMult = 0;
};
struct BoughtSuperBarn {};

// Robots

struct RobotAdded {};
struct RobotPurchased {
  std::string RobotName;
};
struct RobotUpgraded {
  std::string RobotName;
};
struct RobotLevelUpgraded {
  std::string RobotName;
  int LevelsAdded = 0;
};
struct AbilityAddedToRobot {
  std::string RobotName;
};
struct RobotDecompiled {
  std::shared_ptr<const Verdalis::RobotState> RobotState;
  int Cash = 0;
};
struct RobotDropped {
  Verdalis::AreaType AreaType = Verdalis::AreaType::Unknown;
};
struct RobotPlacedOnField {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
  bool IsReplaced = false;
  std::string OldRobotName;
};
struct RobotRemovedFromField {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
};
struct RobotPlacedOnArea {
  Verdalis::LevelId LevelId;
  RobotInstalledPlaceType PlaceType = RobotInstalledPlaceType::Unknown;
  bool IsReplaced = false;
  std::string RobotName;
};
struct RobotRemovedFromArea {};
struct RobotPlacedOnTruck {
  Verdalis::LevelId LevelId;
  bool IsReplaced = false;
  std::string OldRobotName;
};
struct RobotRemovedFromTruck {};

// The robot fair and the robots' windows

struct PlayerFairRobotSelected {};
struct PlayerLosableRobotSelected {};
struct PlayerWinnableRobotSelected {};
struct RobotFairRerun {};
struct RobotFairWon {};
struct TomatoHit {};
struct TomatoThrow {};
struct PlayerRobotsInitialized {};
struct PlayerGetFirstChampion {};
struct ReplaceWindowHided {};

// Quests

struct QuestStarted {
  Verdalis::LevelId LevelId;
  GlobalQuestIndex QuestIndex;
};
struct QuestProgressAdded {
  GlobalQuestIndex QuestIndex;
  int QuestProgress = 0;
  SoftCurrency QuestBalanceProgress;
};
struct QuestCompleted {
  GlobalQuestIndex QuestIndex;
  bool Silent = false;
};
// The quest's reward has been taken.
struct QuestEnded {
  Verdalis::LevelId LevelId;
  GlobalQuestIndex QuestIndex;
};
struct MetaQuestStarted {
  MetaQuestIndex QuestIndex;
};
struct MetaQuestProgressAdded {
  MetaQuestIndex QuestIndex;
  int QuestProgress = 0;
  SoftCurrency QuestBalanceProgress;
};
struct MetaQuestCompleted {
  MetaQuestIndex QuestIndex;
  bool Silent = false;
};
struct MetaQuestEnded {
  MetaQuestIndex QuestIndex;
};

// The shop

struct SaleStarted {};
struct SaleEnded {};
struct TimedSpecialStarted {};
struct SpecialEnded {};
struct TimedRewardCollected {
  std::shared_ptr<const RewardInfo> Reward;
};
struct RefreshShopRobots {};

// The world map's chest and start

struct MetaFreeChestComplete {};
struct MetaFreeChestClaimed {};
struct StartAnimationShown {};
struct StartAnimationSkip {};

// The sparrow and the drone

struct SparrowTapped {};
struct SparrowFlyEnded {};
struct SparrowLandPointEnabled {};
struct BotDroneStarted {};
struct BotGotDroneWithAd {
  bool AdWatched = false;
};
struct BotTimeSkipped {
  float TimeSkipped = 0;
};

// Windows

struct Window_Appear {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_Show {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_Disappear {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_Hide {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_StateChanged {
  engine::Handle<WindowController> Window;
  WindowState State = WindowState::Hidden;
  bool Force = false;
};
struct Window_TopWindowChanged {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_WindowEnqueued {
  std::type_index Type = typeid(void);
};
struct WindowActionEnqueued {};
struct DeepLinkWindowClosed {
  CloseType ClosingType = CloseType::Close;
};

// What tutorials wait for; their own records are in TutorialEvents.h

struct PendingTutorialAdded {
  std::shared_ptr<const Verdalis::TutorialDesc> TutorialDesc;
};
struct PendingTutorialRemoved {
  std::shared_ptr<const Verdalis::TutorialDesc> TutorialDesc;
};
struct GameplayPartStarted {
  std::string SceneName;  // "Farm" or "Meta"
};
struct MainRectScrollSideEnded {
  std::string Side;  // "left", "right" or "bottom"
};

// Application, settings, loading and ads

struct AppFocusChanged {
  bool InFocus = false;
};
struct Settings_LanguageChanged {
  engine::Language NewLanguage = engine::Language::English;
};
struct Settings_MusicChanged {
  bool MusicEnabled = false;
};
struct Settings_SoundChanged {
  bool SoundEnabled = false;
};
struct TimeChanged {};
struct LoadingProgressChanged {
  float NormalizedProgress = 0;
  uint64_t DownloadSize = 0;  // bytes
};
struct SkippedTimeForPack {
  std::string PackName;
  bool IsHardSkip = false;
};
struct AdReady {
  std::string AdName;
};
struct InterstitialShown {};
struct AdWatched {
  Verdalis::AdType AdType = Verdalis::AdType::RewardAd;
  std::string Source;                              // the placement
  std::shared_ptr<const VQ::Json> ImpressionData;  // an object; none from our own ads
  bool IsInternal = false;                         // shown by our own ad system
};

}  // namespace Events
}  // namespace Verdalis
