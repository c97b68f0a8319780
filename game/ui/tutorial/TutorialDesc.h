// Tutorials are data: what starts one, what has to hold by then, and its steps. The files lie in the packages
// "tutorials_farm" and "tutorials_meta"; those that are switched on are listed in the main configuration.
#pragma once

#include "game/events/FarmEvents.h"
#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/events/RobotEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

ENUM(TutorialStartTriggerType, Unknown = -1, LevelStarted, GameplayPartStarted, StoredObjectsAppeared,
     AnimationComplete, HalfQuestsCompleted, AddedSoft, QuestEnded, RobotPlacedOnField, FieldOpened,
     CameraZoomStarted = 20, CameraZoomCompleted, StartLevelButtonPressed = 90, WindowHidden = 99, WindowAppeared,
     WindowShown, BoosterAdded = 110, StartAnimationShown = 199, PlayerRobotsInitialized, PlayerRobotSelected,
     RobotFairWon, PlayerGotFirstChampion)

ENUM(TutorialPrerequisiteType, Unknown = -1, LevelIndex = 1, CanMerge, HadFirstMerge, CanAutomateField, HasBooster,
     NoWindows, FieldOpened = 8, CanEndLevel, HasAnyBooster, ShopWindowDidntAppear, TutorialNotCompleted,
     LevelIndexGreater, HasFreeRobots, HasRobotsForFair, HasAnyIngameBooster, HasAnyPregameBooster,
     OldPlayerUpdate = 19, PlayerSelectedRobot, PlayerHasNoRobots, AllRobotsIsChampions, CanTeachRobot,
     CanUseBooster = 100)

// What closes holes and puts the dragging hand away.
ENUM(TutorialEventType, Unknown = -1, Click, PointerUp, PointerDown, FieldPlaced = 4, SceneStarted,
     FieldUpgradeButtonShown = 7, QuestCompleteButtonShown, SoftAdded, QuestEnded = 11, EndDrag, RobotPlacedOnField,
     WorkerStart, QuestDescriptionShown, MainRectScrollSideEnded, RobotPlacedOnArea, MetaAdded, AbilityAddedToRobot,
     CameraZoomStarted, CameraZoomCompleted, Skip, BuildingMerged = 32, WindowHidden = 2998, WindowAppeared,
     WindowShown)

// What a hole, the pointer or an end of a drag is placed on: a fixed point, or a `TutorialTarget`.
ENUM(TutorialHoleTargetType, Unknown = -1, Point, Custom = 3, WindowBoosterButton = 100)

// Who speaks: the farmer, the mayor, the surprised farmer, a robot.
ENUM(TutorialOldManType, Default, Full, Hands, Fair, Robot)

struct TutorialStartTrigger {
  TutorialStartTriggerType Type = TutorialStartTriggerType::Unknown;
  std::string Param;  // empty: any

  bool Matches(TutorialStartTriggerType type, std::string_view param) const {
    return Type == type && (Param.empty() || Param == param);
  }
  void Describe(engine::Fields& f);
};

struct TutorialPrerequisite {
  TutorialPrerequisiteType Type = TutorialPrerequisiteType::Unknown;
  std::string Param;
  void Describe(engine::Fields& f);
};

// Lets taps through the tint. A step ends when the event of each of its holes has come.
struct TutorialHoleInfo {
  bool IsSquare = false;
  engine::Vector2 Center;  // of a `Point`, in the world
  // Of an ellipse, whose second radius is the first one when it is 0; a square one's width and height. Without any
  // the hole fits its target.
  float RadiusX = 0, RadiusY = 0;
  engine::Vector2 Offset;
  TutorialHoleTargetType Target = TutorialHoleTargetType::Point;
  std::string TargetParam;
  TutorialEventType Event = TutorialEventType::Click;
  std::string EventParam;  // empty: any
  void Describe(engine::Fields& f);
};

// A hand that shows how to drag.
struct TutorialDragInfo {
  bool Visible = false;
  TutorialHoleTargetType Source = TutorialHoleTargetType::Point, Target = TutorialHoleTargetType::Point;
  std::string SourceParam, TargetParam;
  TutorialEventType Event = TutorialEventType::Click;  // puts the hand away
  std::string EventParam;                              // exactly this
  engine::Vector2 Offset;
  void Describe(engine::Fields& f);
};

// A finger that taps.
struct TutorialPointerInfo {
  bool Visible = false;
  TutorialHoleTargetType Target = TutorialHoleTargetType::Point;
  std::string TargetParam;
  bool InvertSpriteX = false;  // the hand lies to the right of its fingertip
  engine::Vector2 Offset;
  void Describe(engine::Fields& f);
};

struct OldmanInfo {
  static constexpr int DefaultSortingOrder = 20002;

  bool Visible = true;
  TutorialOldManType Type = TutorialOldManType::Default;
  bool InvertedX = false;
  bool UseCameraSorting = false;  // has its own place among what the scene draws
  engine::SortingLayer SortingLayer;
  int SortingIndex = 0;
  engine::Vector2 Anchor{0.5F, 0}, AnchoredPosition;
  void Describe(engine::Fields& f);
};

struct TextBubbleInfo {
  bool Visible = true;
  int OverrideTextStepIndex = -1;  // negative: the step's own
  engine::Vector2 Size{907, 265}, Anchor{0.5F, 0}, AnchoredPosition;
  bool InvertedX = false;
  bool IsFairBubble = false;
  void Describe(engine::Fields& f);
};

struct TutorialStepDesc {
  std::string Description;  // for authors
  TextBubbleInfo BubbleInfo;
  Verdalis::OldmanInfo OldmanInfo;
  std::vector<TutorialHoleInfo> Holes{
      {false, {}, 0, 0, {}, TutorialHoleTargetType::Unknown, {}, TutorialEventType::Unknown, {}}};  // one to three
  bool HideBackground = false;  // the tint isn't seen, but still catches taps
  TutorialDragInfo DragInfo;
  TutorialPointerInfo PointerInfo;
  bool UseWholeScreenTapArea = false;  // a tap anywhere is the event PointerUp of "CommonTapArea"
  bool DisableSafeTimerOnThisStep = false;
  void Describe(engine::Fields& f);
};

class TutorialDesc final : public GameDataAsset {
 public:
  std::string TutorialName;  // in the save and in the keys of its texts; the file is known by its own name
  TutorialStartTrigger Trigger;
  bool CanWait = false;  // for its prerequisites, once its trigger has come
  std::vector<TutorialPrerequisite> Prerequisites;
  std::vector<TutorialStepDesc> Steps;

  void Describe(engine::Fields& f) override;
  void CheckDescription() override;
};

}  // namespace Verdalis
