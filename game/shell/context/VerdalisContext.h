#pragma once

#include "framework/core/ProjectContext.h"
#include "framework/core/Singleton.h"
#include "game/ads/AdSystemInitializer.h"
#include "game/content/GameContent.h"
#include "game/services/GameAnalytics.h"
#include "game/shell/loading/LoadingService.h"
#include "game/ui/windows/WindowManager.h"

namespace Verdalis {

// The services that live as long as the program, in the order of their making.
class VerdalisContext final : public VQ::SingleInstance<VerdalisContext> {
 public:
  GameContent Content{VQ::EngineContext::Instance()};
  Verdalis::GameAnalytics GameAnalytics{Content.RequestManager, Configs::Current()};
  Verdalis::WindowManager WindowManager;
  Verdalis::LoadingService LoadingService{Content, WindowManager};
  AdSystemInitializer Ads{Configs::Current(), Content.CdnSettings.OriginCdn()};

  VerdalisContext();
  // What the foundation learns of this game.
  static VQ::ProjectContext MakeProjectContext();

  // The player's game, loaded when the first scene asks for it.
  void TryCreateGame();
};

}  // namespace Verdalis
