#include "game/farm_views/TutorialObjects.h"

#include "engine/controls/ControlTweens.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

using namespace Events::Tutorials;

void FarmBasicsTutorialObject::WhenFirstFrame() {
  VQ::Hear<TutorialChangedStep>(this, &FarmBasicsTutorialObject::OnChangedStep);
  VQ::Hear<TutorialFinished>(this, &FarmBasicsTutorialObject::OnFinished);
}

bool FarmBasicsTutorialObject::IsAbout(std::string_view tutorialName) const {
  return tutorialName == TutorialManager::FarmBasicTutorial;
}

void FarmBasicsTutorialObject::OnChangedStep(const TutorialChangedStep& event) {
  if (!IsAbout(event.TutorialName)) return;
  Pages->SetActive(false);
  OnStep(event.StepNum);
}

void FarmBasicsTutorialObject::OnFinished(const TutorialFinished& event) {
  if (IsAbout(event.TutorialName)) Pages->SetActive(true);
}

bool PaddockDragTutorialObject::IsAbout(std::string_view tutorialName) const {
  return TutorialManager::IsOneOf(TutorialManager::DropAreaTutorials, tutorialName);
}

void PaddockDragTutorialObject::OnStep(int step) {
  constexpr int BackToTheFields = 4;
  if (step != BackToTheFields) return;
  Pages->GoToPage(0);
  engine::ScrollVerticallyTo(*Pages->Get<engine::ScrollArea>(), 1, 0.6F).OnComplete([] {
    VQ::EventManager::Fire(Events::MainRectScrollSideEnded{"left"});
  });
}

}  // namespace Verdalis
