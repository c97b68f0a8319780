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
  // Under a tutorial's tint nobody could answer whether to leave, nor open again what a step points at.
  if (!engine::Input::IsBackPressed() || TutorialManager::IsTutorialActive()) return;
  SharedWindowHelper& windows = PlayedScope().Windows();
  if (windows.IsAnyWindowActive())
    windows.TryHideWindow();
  else if (!VerdalisContext::Instance().LoadingService.IsActive())
    GoBack();
}

void PlayedStarter::GoBack() { PlayedScope().Windows().ShowQuitWindow(); }

// If its window can't be shown now, the next scene is told of it again.
void PlayedStarter::OnDeepLinkReward(const RewardInfo& reward) {
  PlayedScope().Windows().TryShowRewardWindow(
      reward, AdPlaces::DeepLink, [](const RewardInfo&) { Player<DeepLinkController>().ApplyDeepLinkReward(); });
}

}  // namespace Verdalis
