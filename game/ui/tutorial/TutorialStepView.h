#pragma once

#include "game/ui/tutorial/HoleScreen.h"
#include "game/ui/tutorial/TutorialHands.h"
#include "game/ui/tutorial/TutorialTarget.h"

namespace Verdalis {

// Shows one step: who speaks, what is said, where to tap. Holes and hands follow their targets, which may still be on
// their way when the step begins, and who speaks steps aside where he would stand before one.
class TutorialStepView final : public GameComponent {
 public:
  engine::Handle<engine::Label> StepText;
  engine::Handle<Verdalis::DragHand> DragHand;
  engine::Handle<Verdalis::Pointer> Pointer;
  engine::Handle<engine::Object> WholeScreenTapZone;
  engine::Handle<engine::Layout> OldManRoot, TextRootBubbleRoot, TextBubbleBack, TextBubbleFairBack,
      TextBubbleTextBlock;
  engine::Handle<engine::Object> OldMan, OldManFull, OldManHands, OldManFair, OldManRobot;
  engine::Handle<engine::FigureGraphic> RobotFigure;
  engine::Handle<engine::Canvas> OldManCanvas;

  void InitStep(const TutorialStepDesc& step, const std::string& tutorialName, int stepIndex);
  // Closes what the event closes; true when no hole of the step is left.
  bool OnTutorialEvent(TutorialEventType type, const std::optional<std::string>& param);
  engine::Rect SpeechArea() const;  // of the speaker and his bubble, as large as it will be
  void Describe(engine::Fields& f) override;

 protected:
  void WhenEnabled() override;
  void WhenDisabled() override;

 private:
  struct OpenHole {
    int Index = 0;  // in the hole screen
    TutorialHoleInfo Info;
  };
  void MeetRobot();
  void ShowSpeaker(const OldmanInfo& speaker);
  void ShowBubble(const TextBubbleInfo& bubble, const std::string& tutorialName, int stepIndex);
  void Place();
  void StepAside();
  engine::Rect AreaOf(TutorialHoleTargetType target, const std::string& param, engine::Vector2 fallback);

  std::vector<OpenHole> _holes;
  std::optional<TutorialDragInfo> _drag;
  TutorialPointerInfo _pointer;
  bool _wasPlaced = false;  // targets that are missing then are reported
};

}  // namespace Verdalis
