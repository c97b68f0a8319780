#include "game/shell/context/VerdalisContext.h"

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
  GameState::TryCreate({*Content.ConfigsLoader, Content.EngineContext, [](const RobotsController& robots) {
                          return std::make_unique<RobotStateGenerator>(robots, parts);
                        }});
}

}  // namespace Verdalis
