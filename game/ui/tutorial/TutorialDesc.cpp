#include "game/ui/tutorial/TutorialDesc.h"

#include "game/values/LogTags.h"

namespace Verdalis {

void TutorialStartTrigger::Describe(engine::Fields& f) { FIELDS(f, Type, Param) }
void TutorialPrerequisite::Describe(engine::Fields& f) { FIELDS(f, Type, Param) }
void TutorialHoleInfo::Describe(engine::Fields& f) {
  FIELDS(f, IsSquare, Center, RadiusX, RadiusY, Offset, Target, TargetParam, Event, EventParam)
}
void TutorialDragInfo::Describe(engine::Fields& f) {
  FIELDS(f, Visible, Source, Target, SourceParam, TargetParam, Event, EventParam, Offset)
}
void TutorialPointerInfo::Describe(engine::Fields& f) { FIELDS(f, Visible, Target, TargetParam, InvertSpriteX, Offset) }
void OldmanInfo::Describe(engine::Fields& f) {
  FIELDS(f, Visible, Type, InvertedX, UseCameraSorting, SortingLayer, SortingIndex, Anchor, AnchoredPosition)
}
void TextBubbleInfo::Describe(engine::Fields& f) {
  FIELDS(f, Visible, OverrideTextStepIndex, Size, Anchor, AnchoredPosition, InvertedX, IsFairBubble)
}
void TutorialStepDesc::Describe(engine::Fields& f) {
  FIELDS(f, Description, BubbleInfo, OldmanInfo, Holes, HideBackground, DragInfo, PointerInfo, UseWholeScreenTapArea,
         DisableSafeTimerOnThisStep)
}
void TutorialDesc::Describe(engine::Fields& f) { FIELDS(f, TutorialName, Trigger, CanWait, Prerequisites, Steps) }

void TutorialDesc::CheckDescription() {
  const auto expect = [this](bool isRight, std::string_view message) {
    if (!isRight) VQ::Log::TraceError(VerdalisLogTag::Tutorial, this, message);
  };
  const auto isKnown = [](TutorialHoleTargetType target) { return target != TutorialHoleTargetType::Unknown; };
  LevelId level;
  const bool hasLevel = Trigger.Type == TutorialStartTriggerType::LevelStarted && !Trigger.Param.empty();
  expect(Trigger.Type != TutorialStartTriggerType::Unknown && (!hasLevel || LevelId::TryParse(Trigger.Param, level)),
         "TutorialTrigger: wrong description");
  expect(!Steps.empty(), "TutorialDesc: there are no steps");
  for (const TutorialStepDesc& step : Steps) {
    expect(!step.Holes.empty(), "TutorialStepInfo: wrong description");
    for (const TutorialHoleInfo& hole : step.Holes)
      expect(isKnown(hole.Target) && hole.Event != TutorialEventType::Unknown, "HoleInfo: wrong description");
    expect(!step.DragInfo.Visible || (isKnown(step.DragInfo.Source) && isKnown(step.DragInfo.Target)),
           "DragInfo: wrong description");
    expect(!step.PointerInfo.Visible || isKnown(step.PointerInfo.Target), "Pointerinfo: wrong description");
  }
}

}  // namespace Verdalis
