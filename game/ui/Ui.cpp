#include "game/ui/Ui.h"

#include "game/ui/kit/Animations.h"
#include "game/ui/kit/AspectUtility.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"
#include "game/ui/kit/ButtonClickSound.h"
#include "game/ui/kit/ButtonStateBasedSprite.h"
#include "game/ui/kit/CameraRelativePosition.h"
#include "game/ui/kit/CollectManager.h"
#include "game/ui/kit/DeselectionActionRunner.h"
#include "game/ui/kit/DevInfo.h"
#include "game/ui/kit/FarmQuestIconBlock.h"
#include "game/ui/kit/FarmVersionText.h"
#include "game/ui/kit/InfiniteScrollView.h"
#include "game/ui/kit/LocaleText.h"
#include "game/ui/kit/ProgressBar.h"
#include "game/ui/kit/QuestBubbleView.h"
#include "game/ui/kit/ScrollMoveConstraint.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/ui/kit/SinMove.h"
#include "game/ui/kit/Switcher.h"
#include "game/ui/kit/TextBasedSize.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/ui/tutorial/TutorialStepView.h"
#include "game/ui/tutorial/TutorialWatchers.h"
#include "game/ui/windows/WindowBackground.h"
#include "game/ui/windows/WindowController.h"

namespace Verdalis {

void RegisterUi() {
  engine::Types::Add<
      AlphaBasedObjectMover, AspectUtility, BalanceUpdateAnimation, BalanceUpdateAnimationFloat, BoosterButtonTrigger,
      ButtonClickSound, ButtonStateBasedSprite, CameraRelativePosition, CollectItem, CollectManager,
      DebugTutorialTrigger, DeselectionActionRunner, DevInfoHider, DragHand, Drift, FarmQuestIconBlock, FarmVersionText,
      FieldAnimationRunner, Glow, HidesUnderBars, HoleScreen, HoleScreenGraphic, InfiniteScrollView, JumpShake,
      LocaleText, LocalMoveAnim, MoveFadeCanvasGroup, MoveFadeText, Pointer, PopIn, ProgressBar, Pulse, PulseFadeImage,
      QuestBubbleView, Rotation, ScrollMoveConstraint, ScrollRectController, SinMove, SliderProgressBar, StaysInView,
      Switcher, TextBasedSize, TutorialDesc, TutorialEventsWatcher, TutorialFieldNotification, TutorialManager,
      TutorialStepView, TutorialTapCanvas, TutorialTarget, TutorialTargetStateDependentObject, TutorialTargetWithDrag,
      TutorialTriggerWatcher, WindowBackground, WindowController, WindowDebugText>();
}

}  // namespace Verdalis
