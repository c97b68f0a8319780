#include "game/farm_views/TutorialObjects.h"

#include "game/state/GameState.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

using namespace Events::Tutorials;

void FarmBasicsTutorialObject::WhenFirstFrame() {
  VQ::Hear<TutorialChangedStep>(this, &FarmBasicsTutorialObject::OnStep);
  VQ::Hear<TutorialFinished>(this, &FarmBasicsTutorialObject::OnFinished);
}

void FarmBasicsTutorialObject::OnStep(const TutorialChangedStep& event) {
  if (event.TutorialName != TutorialManager::FarmBasicTutorial || event.StepNum != 0) return;
  _isHorizontal = ScrollRect->Horizontal;
  ScrollRect->Horizontal = ScrollRect->Vertical = false;
}

void FarmBasicsTutorialObject::OnFinished(const TutorialFinished& event) {
  const std::string next(TutorialManager::PaddockScrollTutorial);
  if (event.TutorialName != TutorialManager::FarmBasicTutorial ||
      !Player<TutorialController>().IsTutorialFinished(next, next))
    return;
  ScrollRect->Horizontal = _isHorizontal;
  ScrollRect->Vertical = true;
}

}  // namespace Verdalis
