// The tutorials' own progress, what the player does to their targets, and the cues that scenes give them.
#pragma once

#include <string>

namespace Verdalis::Events::Tutorials {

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

// `TargetParam` is the name that the target carries; the canvas that takes taps anywhere is "CommonTapArea".

struct TutorialTargetFound {
  std::string TargetParam;
};
struct TutorialClick {
  std::string TargetParam;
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

}  // namespace Verdalis::Events::Tutorials
