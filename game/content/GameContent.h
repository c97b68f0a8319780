#pragma once

#include "framework/content/CdnSettings.h"
#include "framework/content/DiskSpaceResolver.h"
#include "framework/content/IBundlesLoader.h"
#include "framework/content/IConfigsLoader.h"
#include "framework/scenes/EngineContext.h"
#include "game/configs/BundleConfig.h"

namespace Verdalis {

ENUM(CdnMode, Dev, Prod)

// All sources of configurations and packages. The program makes one before the player's game, and keeps it to its end:
//
//   GameContent content(VQ::EngineContext::Instance());
//   GameState::TryCreate({*content.ConfigsLoader, content.EngineContext, …});
//
// What comes with the game is enough to play. "content_server" in the device's storage is the address of a server that
// may have newer content, and "content_server_key" the public key that it must show when it sends packages.
struct GameContent {
  explicit GameContent(VQ::EngineContext& context);

  VQ::EngineContext& EngineContext;
  VQ::CdnSettings<CdnMode> CdnSettings;
  VQ::CdnUtility<CdnMode> CdnUtility{CdnSettings};
  VQ::WebRequestManager RequestManager;
  VQ::CdnRequest CdnRequest{CdnUtility, RequestManager};
  const std::unique_ptr<VQ::IConfigsLoader> ConfigsLoader;
  const VQ::DiskSpaceResolver SpaceResolver;
  const std::unique_ptr<VQ::IBundlesLoader<BundleTag>> BundlesLoader;
};

}  // namespace Verdalis
