#include "game/shell/starters/PlayedStarter.h"

#include "engine/controls/Input.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/DeepLinkController.h"
#include "game/state/GameState.h"
#include "game/state/IRewardCollector.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void PlayedStarter::WhenUpdated() {
  BaseStarter::WhenUpdated();
  if (!std::exchange(_hearsLinks, true)) {
    auto& links = Player<DeepLinkController>();
    links.OnDeepLinkReward.Subscribe(this, {this, &PlayedStarter::OnDeepLinkReward});
    links.HandlePendingDeepLink();
  }
  if (!engine::Input::IsBackPressed()) return;
  SharedWindowHelper& windows = PlayedScope().Windows();
  if (windows.IsAnyWindowActive())
    windows.TryHideWindow();
  else if (!VerdalisContext::Instance().LoadingService.IsActive())
    GoBack();
}

void PlayedStarter::GoBack() { PlayedScope().Windows().ShowQuitWindow(); }

void PlayedStarter::OnDeepLinkReward(const RewardInfo& reward) {
  PlayedScope().RewardCollector().CollectReward(reward, "deep_link");
  Player<DeepLinkController>().ApplyDeepLinkReward();
}

}  // namespace Verdalis
