#include "game/shell/context/VerdalisContext.h"

#include "game/ads/AdIntegrationsController.h"
#include "game/ads/AdvertisementController.h"
#include "game/robots_quests/robots/RobotStateGenerator.h"
#include "game/state/GameState.h"

namespace Verdalis {
namespace {

struct NoParts final : IRobotParts {
  bool IsLoaded() const override { return false; }
  std::string GetRobotViewPartByType(RobotPartType) const override { return {}; }
};

}  // namespace

void VerdalisContext::TryCreateGame() {
  static const NoParts parts;
  GameState::TryCreate(
      {*Content.ConfigsLoader,
       Content.EngineContext,
       [](const RobotsController& robots) { return std::make_unique<RobotStateGenerator>(robots, parts); },
       {{"advertisement", [](GameState& game) { return std::make_unique<AdvertisementController>(game, nullptr); }},
        {"ad_integration", [this](GameState& game) {
           return std::make_unique<AdIntegrationsController>(game, *Content.ConfigsLoader);
         }}}});
}

}  // namespace Verdalis
