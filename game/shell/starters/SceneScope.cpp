#include "game/shell/starters/SceneScope.h"

#include "game/ads/AdIntegrationsController.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"

namespace Verdalis {

SceneScope::SceneScope()
    : Controllers(GameState::Instance().KeepControllers()),
      AdIntegrationsManager(Player<AdIntegrationsController>(), Player<GameplayController>()),
      FarmInfoProvider(GameState::Instance(), &Player<SpriteSetupController>()),
      ShopManager(GameState::Instance()) {}

}  // namespace Verdalis
