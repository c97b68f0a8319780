#include "game/farm_views/TutorialObjects.h"

#include "engine/controls/ControlTweens.h"
#include "game/farm_views/DraggableObjectManager.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/ui/tutorial/TutorialController.h"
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
  if (!IsAbout(event.TutorialName)) return;
  Pages->SetActive(true);
  OnEnd();
}

bool PaddockDragTutorialObject::IsAbout(std::string_view tutorialName) const {
  return TutorialManager::IsOneOf(TutorialManager::DropAreaTutorials, tutorialName);
}

void PaddockDragTutorialObject::OnStep(int step) {
  constexpr int ToThePaddock = 0, BackToTheFields = 4;
  if (step == ToThePaddock) VQ::EventManager::Fire(TutorialOpenPaddockStart{});
  if (step != BackToTheFields) return;
  constexpr float Seconds = 0.6F;
  engine::ScrollVerticallyTo(*Pages->Get<engine::ScrollArea>(), 1, Seconds);
  Pages->GoToPage(0, Seconds);  // whose end is that of the lesson
}

bool PaddockUpgradeTutorialObject::IsAbout(std::string_view tutorialName) const {
  return TutorialManager::IsOneOf(TutorialManager::RobotUpgradeTutorials, tutorialName);
}

void PaddockUpgradeTutorialObject::Describe(engine::Fields& f) {
  FarmBasicsTutorialObject::Describe(f);
  FIELDS(f, TutorialArea)
}

void PaddockUpgradeTutorialObject::WhenFirstFrame() {
  FarmBasicsTutorialObject::WhenFirstFrame();
  TutorialArea->SetEnabled(false);
  if (Player<TutorialController>().IsTutorialStateFinished(TutorialManager::ShopUnlockingTutorial) &&
      !FarmStarter::Of(Owner()).Scope().FarmInfoProvider.IsShopUnlocked())
    Player<GameplayController>().SetIsShopAvailable(true);
}

void PaddockUpgradeTutorialObject::OnEnd() {
  TutorialArea->SetEnabled(false);
  Player<GameplayController>().SetIsShopAvailable(true);
  VerdalisContext::Instance().WindowManager.TryToHideByBackButton();
  Pages->GoToPage(0);
}

bool RobotFairTutorialObject::IsAbout(std::string_view tutorialName) const {
  return tutorialName == TutorialManager::RobotFairOpenTutorial;
}

void RobotFairTutorialObject::OnStep(int step) {
  if (step != 0) return;
  Pages->GoToPage(0);
  engine::ScrollVerticallyTo(*Pages->Get<engine::ScrollArea>(), 0, 0.8F).OnComplete([] {
    VQ::EventManager::Fire(Events::MainRectScrollSideEnded{"bottom"});
  });
}

void TutorialFieldDropAreaHider::Describe(engine::Fields& f) { FIELDS(f, DropArea) }

void TutorialFieldDropAreaHider::Refresh() {
  DropArea->SetEnabled(DropArea->FieldIndex == 0 || !TutorialManager::IsOneActive(TutorialManager::DropAreaTutorials));
}

}  // namespace Verdalis
