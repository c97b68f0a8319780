#include "game/shell/context/VerdalisContext.h"

#include "game/ads/AdIntegrationsController.h"
#include "game/ads/AdvertisementController.h"
#include "game/ads/OwnAds.h"
#include "game/robots_quests/robots/RobotStateGenerator.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BundleController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialController.h"

namespace Verdalis {

void VerdalisContext::TryCreateGame() {
  GameState::TryCreate(
      {*Content.ConfigsLoader,
       Content.EngineContext,
       [](const RobotsController& robots) {
         auto& game = static_cast<GameState&>(robots.Owner());
         return std::make_unique<RobotStateGenerator>(robots, game.Get<SpriteSetupController>());
       },
       {{"sprites",
         [this](GameState& game) {
           return std::make_unique<SpriteSetupController>(game, *Content.BundlesLoader, game.Get<FarmController>(),
                                                          game.Get<GameplayController>());
         }},
        {"advertisement",
         [](GameState& game) { return std::make_unique<AdvertisementController>(game, std::make_unique<OwnAds>()); }},
        {"ad_integration",
         [this](GameState& game) { return std::make_unique<AdIntegrationsController>(game, *Content.ConfigsLoader); }},
        {"tutorials", [this](GameState& game) {
           return std::make_unique<TutorialController>(game, *Content.BundlesLoader, game.Get<DefsController>(),
                                                       game.Get<BundleController>());
         }}}});
  SoundHelper::Instance();
}

}  // namespace Verdalis
