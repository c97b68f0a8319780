#include "game/shell/starters/PlayedStarter.h"

#include "engine/controls/Input.h"
#include "game/ads/AdPlaces.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DeepLinkController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/Reports.h"
#include "game/state/ShopController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

// Tells the reports where players leave their first session.
void PlayedStarter::WhenPaused(bool isPaused) {
  if (isPaused && GameState::Instance().IsFirstSession()) Reports().LogEvent(Events::Analytics::OnAppPauseEvent());
}

void PlayedStarter::WhenFocused(bool inFocus) {
  if (inFocus && GameState::Instance().IsFirstSession()) Reports().LogEvent(Events::Analytics::OnAppFocusEvent());
}

void PlayedStarter::WhenUpdated() {
  BaseStarter::WhenUpdated();
  if (!_hearsLinks && Player<GameplayController>().MigrationRewardCollected()) {
    _hearsLinks = true;
    auto& links = Player<DeepLinkController>();
    links.OnDeepLinkReward.Subscribe(this, {this, &PlayedStarter::OnDeepLinkReward});
    links.HandlePendingDeepLink();
  }
  auto& purchases = Player<ShopController>().UntoldResults();
  if (!purchases.empty() && PlayedScope().Windows().TryTellPurchase(purchases.front()))
    purchases.erase(purchases.begin());
  BeginNext();
  if (!engine::Input::IsBackPressed() || !Attention::IsFree()) return;
  SharedWindowHelper& windows = PlayedScope().Windows();
  if (windows.IsAnyWindowActive())
    windows.TryHideWindow();
  else
    GoBack();
}

// What the player has earned, then what explains, then what offers.
void PlayedStarter::BeginNext() {
  WindowManager& windows = VerdalisContext::Instance().WindowManager;
  TutorialManager* tutorials = TutorialManager::Instance();
  windows.BeginNext(WindowTurn::Earned) || (tutorials && tutorials->TryStartPendingTutorial()) ||
      windows.BeginNext(WindowTurn::Offered);
}

void PlayedStarter::GoBack() { PlayedScope().Windows().ShowQuitWindow(); }

// If the scene ends before its turn comes, the next one is told of it again.
void PlayedStarter::OnDeepLinkReward(const RewardInfo& reward) {
  PlayedScope().Windows().TryShowEnqueueRewardWindow(
      reward, AdPlaces::DeepLink, [](const RewardInfo&) { Player<DeepLinkController>().ApplyDeepLinkReward(); },
      Player<DeepLinkController>().NextRewardId());
}

}  // namespace Verdalis
