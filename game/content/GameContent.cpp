#include "game/content/GameContent.h"

#include "framework/content/CdnConfigPackLoader.h"
#include "framework/content/ConfigsLoader.h"
#include "framework/content/DependentAssetBundleLoader.h"
#include "framework/device/DiskUtils.h"
#include "game/configs/AbTestConfig.h"
#include "game/configs/AdConfig.h"
#include "game/configs/AnalyticsConfig.h"
#include "game/configs/DefsConfig.h"
#include "game/configs/DroneConfig.h"
#include "game/configs/FarmConfig.h"
#include "game/configs/LocaleConfig.h"
#include "game/configs/MetaConfig.h"
#include "game/configs/RobotsConfig.h"
#include "game/configs/SalesConfig.h"
#include "game/configs/ShopConfig.h"
#include "game/configs/SoundConfig.h"
#include "game/configs/SparrowConfig.h"
#include "game/content/BundleInfoProvider.h"
#include "game/content/NetUtils.h"

namespace Verdalis {
namespace {

VQ::CdnSettings<CdnMode> CreateCdnSettings() {
  VQ::CdnSettings<CdnMode>::BaseCdnMap servers;
  std::string address = VQ::ProjectContextResolver::DeviceStorage()->GetString("content_server");
  if (!address.empty())
    servers = {{CdnMode::Dev, {address + "/tovarel-verdalis-int"}},
               {CdnMode::Prod, {address + "/tovarel-verdalis-prod"}}};
  return {std::move(servers), CdnMode::Prod, false};
}

template <class... Configs>
void Register(VQ::ConfigsSettings<ConfigPack>& settings, ConfigPack pack) {
  (settings.RegisterConfig<Configs>(pack), ...);
}

std::unique_ptr<VQ::IConfigsLoader> CreateConfigsLoader(GameContent& content) {
  using enum ConfigPack;
  VQ::ConfigsSettings<ConfigPack> settings{.EnableConfigs = !content.CdnSettings.OriginCdn().empty(),
                                           .Packs = {Main, Locales, Balance, AbTests, Ad, Meta},
                                           .RequestPeriod = VQ::TimeDelta::FromMin(5)};
  Register<BundleConfig, AnalyticsConfig, DefsConfig, ShopConfig, SalesConfig, SparrowConfig, RobotsConfig, SoundConfig,
           DroneConfig>(settings, Main);
  Register<LocaleConfig>(settings, Locales);
  Register<FarmConfig>(settings, Balance);
  Register<AbTestConfig>(settings, AbTests);
  Register<AdConfig>(settings, Ad);
  Register<MetaConfig>(settings, Meta);

  auto utils = std::make_shared<const VQ::ConfigsUtils<ConfigPack>>(std::move(settings), &NetUtils::GetConfigsPackLink);
  return std::make_unique<VQ::ConfigsLoader<ConfigPack>>(
      VQ::ProjectContextResolver::Version(), content.EngineContext, utils,
      std::make_unique<VQ::CdnConfigPackLoader<ConfigPack>>(utils, content.CdnRequest));
}

std::unique_ptr<VQ::IBundlesLoader<BundleTag>> CreateBundlesLoader(GameContent& content) {
  VQ::AssetBundleLoaderSettings settings{
      .PublicKey = VQ::ProjectContextResolver::DeviceStorage()->GetString("content_server_key")};
  return std::make_unique<VQ::DependentAssetBundleLoader<BundleTag>>(
      std::move(settings), std::make_shared<BundleInfoProvider>(), content.CdnUtility, content.CdnRequest,
      content.EngineContext, std::make_unique<VQ::BundlesHolder>(content.EngineContext, false), content.SpaceResolver,
      VQ::ProjectContextResolver::Version());
}

}  // namespace

GameContent::GameContent(VQ::EngineContext& context)
    : EngineContext(context),
      CdnSettings(CreateCdnSettings()),
      ConfigsLoader(CreateConfigsLoader(*this)),
      SpaceResolver(&VQ::DiskUtils::CheckAvailableSpace, 21 << 20),
      BundlesLoader(CreateBundlesLoader(*this)) {}

}  // namespace Verdalis
