#include "game/shell/starters/SceneScope.h"

#include "game/ads/AdIntegrationsController.h"
#include "game/state/GameState.h"

namespace Verdalis {

SceneScope::SceneScope()
    : AdIntegrationsManager(Player<AdIntegrationsController>(), Player<GameplayController>()),
      FarmInfoProvider(GameState::Instance()),
      ShopManager(GameState::Instance()) {}

}  // namespace Verdalis
