#pragma once

#include "game/farm/AdIntegrationsManager.h"
#include "game/windows/shop/ShopManager.h"

namespace Verdalis {

class IRewardCollector;
class SharedWindowHelper;

// What lives as long as a scene that is played: its managers, in the order of their making. The scene's starter owns
// it. A window holds it from its opening to its end, so that a reward which comes late is still granted; what may
// outlive the window (the answer of an ad, a purchase, a delay) holds it weakly.
struct SceneScope : engine::Living, std::enable_shared_from_this<SceneScope> {
  const std::shared_ptr<const void> Controllers;  // that the managers refer to: a window may outlive its scene
  Verdalis::AdIntegrationsManager AdIntegrationsManager;
  Verdalis::FarmInfoProvider FarmInfoProvider;
  Verdalis::ShopManager ShopManager;

  SceneScope();
  virtual IRewardCollector& RewardCollector() = 0;
  virtual SharedWindowHelper& Windows() = 0;
};

}  // namespace Verdalis
