/*
 * Sets up the game, passes links on to it and takes it down again. RegisterGame gives the resolver
 * its maker of the project context before the framework registers, and starts views only after all
 * registrations.
 */
#include "game/Game.h"

#include "ads/Ads.h"
#include "framework/Framework.h"
#include "framework/deep_links/DeepLinkProvider.h"
#include "game/dev_menus/DebugGuiController.h"
#include "game/farm_views/FarmViews.h"
#include "game/shell/context/Configs.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/Sprites.h"
#include "game/shell/starters/Starters.h"
#include "game/state/GameState.h"
#include "game/ui/Ui.h"
#include "game/windows/Windows.h"
#include "game/world_map/MapViews.h"

namespace Verdalis {

void RegisterGame() {
  VQ::ProjectContextResolver::Register(&VerdalisContext::MakeProjectContext);
  VQ::RegisterFramework();
  Tovarel::RegisterAds();
  RegisterStarters();
  RegisterSprites();
  RegisterUi();
  RegisterWindows();
  RegisterFarmViews();
  RegisterMapViews();
  StartViews();
  if (Configs::Current().EnableDevInfo) StartDevMenus();
}

void FollowLink(const std::string& value) {
  // The game must exist before Fire, so that its listeners can hear the link.
  VerdalisContext::Instance().TryCreateGame();  // nobody keeps a link that comes earlier
  VQ::DeepLinkSupport::DeepLinkAppsFlyerRuntimeProvider::LinkReceived().Fire(value);
}

// The player's state goes first and the framework, set up before the game's own parts, last.
void EndGame() {
  GameState::DropInstance();
  VerdalisContext::DropInstance();
  VQ::ResetFramework();
}

}  // namespace Verdalis
