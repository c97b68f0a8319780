// The tutorials' own progress, what the player does to their targets, and the cues that scenes give them.
#pragma once

#include <memory>
#include <optional>
#include <string>

namespace Verdalis {

class TutorialDesc;

namespace Events {

// What they wait for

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

namespace Tutorials {

struct TutorialStarted {
  std::string TutorialName;
};
struct TutorialChangedStep {
  std::string TutorialName;
  int StepNum = 0;  // from 0
};
struct TutorialFinished {
  std::string TutorialName;
};
struct TutorialCacheUpdated {};

// `TargetParam` is the name that the target carries; the canvas that takes taps anywhere is "CommonTapArea", and a
// booster's button has none.

struct TutorialTargetFound {
  std::string TargetParam;
};
struct TutorialClick {
  std::optional<std::string> TargetParam;
};
struct TutorialPointerDown {
  std::string TargetParam;
};
struct TutorialPointerUp {
  std::string TargetParam;
};
struct TutorialEndDrag {
  std::string TargetParam;
};

struct TutorialAnimationCompleted {
  std::string AnimationName;
};
struct CameraZoomStarted {};
struct CameraZoomCompleted {};
struct QuestCompleteButtonShown {};
struct TutorialQuestDescriptionShown {};
struct TutorialHalfQuestsPassed {};
struct TutorialOpenPaddockStart {};
struct TutorialFieldPlaced {};
struct TutorialStoredObjectsAppeared {};

}  // namespace Tutorials
}  // namespace Events
}  // namespace Verdalis
