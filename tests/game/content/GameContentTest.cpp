#include "engine/files/Files.h"
#include "engine/objects/ContentFile.h"
#include "framework/core/ProjectContext.h"
#include "framework/xml/XmlUtils.h"
#include "game/Game.h"
#include "game/configs/AbTestConfig.h"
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
#include "game/content/GameContent.h"
#include "game/content/NetUtils.h"
#include "game/state/GameState.h"
#include "tests/framework/FrameworkTest.h"
#include "tests/game/state/TestConfigs.h"
#include "tests/game/state/TestRobots.h"
#include "tests/support/HttpServer.h"
#include "tests/support/Zip.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct GameContentTest : VQ::FrameworkTest {
  GameContentTest() {
    RegisterGame();
    VQ::ProjectContextResolver::Register([] { return VQ::ProjectContext{.Version = {0, 22, 0, 4}}; });
  }
  ~GameContentTest() override { GameState::DropInstance(); }

  static void StartGame(VQ::IConfigsLoader& configs) {
    GameState::TryCreate({configs, VQ::EngineContext::Instance(),
                          [](const RobotsController&) { return std::make_unique<TestGenerator>(); }});
  }
};

template <class... Config>
std::vector<std::string_view> Missing(VQ::IConfigsLoader& loader) {
  std::vector<std::string_view> missing;
  ((loader.GetLatest<Config>() ? void() : missing.push_back(engine::TypeName<Config>())), ...);
  return missing;
}

TEST_F(GameContentTest, WhatIsShippedIsEnoughForAGame) {
  GameContent content(VQ::EngineContext::Instance());
  EXPECT_THAT((Missing<BundleConfig, AnalyticsConfig, DefsConfig, ShopConfig, SalesConfig, SparrowConfig, RobotsConfig,
                       DroneConfig, FarmConfig, AbTestConfig, MetaConfig>(*content.ConfigsLoader)),
              IsEmpty());
  EXPECT_TRUE(content.ConfigsLoader->GetLatest<SoundConfig>("Common"));
  EXPECT_TRUE(content.ConfigsLoader->GetLatest<LocaleConfig>("English"));
  EXPECT_FALSE(content.ConfigsLoader->CanStartDownloadNewConfigs());
  EXPECT_EQ(content.ConfigsLoader->DownloadNewestConfigs().State(), engine::PromiseState::Resolved);

  StartGame(*content.ConfigsLoader);
  EXPECT_TRUE(GameState::Instance().SaveNow());
}

TEST_F(GameContentTest, EveryPackageOfTheCatalogueOpensAndHasItsScenes) {
  GameContent content(VQ::EngineContext::Instance());
  StartGame(*content.ConfigsLoader);
  auto packages = content.ConfigsLoader->GetLatest<BundleConfig>()->Bundles;
  packages.Set("HD", {});  // the loader itself needs what is in there
  for (const auto& [name, info] : packages) {
    auto opened = content.BundlesLoader->DownloadBundle(name);
    EXPECT_TRUE(StepUntil([&] { return !opened.IsPending(); }));
    ASSERT_EQ(opened.State(), engine::PromiseState::Resolved) << opened.Error()->Message();
    for (const std::string& scene : info.Scenes)
      EXPECT_TRUE(opened.Result()->LoadAsset<engine::SceneFile>(scene)) << scene << " in " << name;
  }
}

TEST_F(GameContentTest, AServerIsAskedForEachPackAndItsFarmIsTheGames) {
  const std::string folder = "/tovarel-verdalis-prod/configs/0.22.0/ANDROID/";
  std::string farm = VQ::XmlUtils::LoadXmlDocumentFromAssets("Configs/Balance/FarmConfig")->OuterXml();
  farm = engine::Replace(farm, "<version value=\"1\"/>", "<version value=\"new\"/>");
  std::vector<std::string> asked;
  HttpServer server([&](const ServedRequest& request) {
    asked.push_back(request.Path);
    if (request.Path != folder + "balance.zip") return ServedAnswer{.Status = 404};
    return ServedAnswer{.Body = MakeZip({{"FarmConfig.xml", farm}})};
  });
  VQ::ProjectContextResolver::DeviceStorage()->SetString("content_server", server.Url(""));
  {
    GameContent content(VQ::EngineContext::Instance());
    EXPECT_TRUE(content.ConfigsLoader->CanStartDownloadNewConfigs());
    engine::Promise<> refreshed = content.ConfigsLoader->DownloadNewestConfigs();
    EXPECT_TRUE(StepUntil([&] { return !refreshed.IsPending(); }));
  }
  EXPECT_THAT(asked, testing::UnorderedElementsAre(folder + "main.zip", folder + "locales.zip", folder + "balance.zip",
                                                   folder + "abtests.zip", folder + "ad.zip", folder + "meta.zip"));
  GameContent restarted(VQ::EngineContext::Instance());
  EXPECT_EQ(restarted.ConfigsLoader->GetLatest<FarmConfig>()->VersionInfo.Value, "new");
}

TEST_F(GameContentTest, PackagesHaveTheirPlaces) {
  TestConfigs configs;
  auto& bundles = configs.Edit<BundleConfig>().Bundles;
  bundles.Set("fields", {"fields", {"embedded"}, {}});
  bundles.Set("map", {"map", {"Embedded"}, {}});
  configs.Edit<FarmConfig>().FarmInfo.Regions.emplace_back().Levels.emplace_back().LevelId = {0, 0};
  configs.Edit<LocaleConfig>("English");
  StartGame(configs);

  BundleInfoProvider provider;
  using enum VQ::BundlesSource;
  EXPECT_EQ(provider.GetBundleSource("fields"), Client);
  EXPECT_EQ(provider.GetBundleSource("map"), CDN);
  EXPECT_EQ(provider.GetBundleSource("unknown"), CDN);
  EXPECT_THAT(provider.GetBundlesForTag({"embedded"}), ElementsAre("fields"));

  const std::string folder = engine::Files::ContentFolder() / "bundles/";
  EXPECT_EQ(provider.GetBundleUrl(VQ::BundlesType::HD, Client, "fields"), folder + "HD/fields");
  EXPECT_EQ(provider.GetBundleUrl(VQ::BundlesType::HD, Client, "sound_common"), folder + "sound_common");
  EXPECT_EQ(provider.GetBundleUrl(VQ::BundlesType::HD, CDN, "fields"), "bundles/0.22.0.4/ANDROID/HD/fields");
  EXPECT_EQ(provider.GetBundlesInfoUrl(VQ::BundlesType::HD), "bundles/0.22.0.4/ANDROID/HD/bundles.xml");
  EXPECT_EQ(NetUtils::GetAdSystemResourcesURL("https://farm"), "https://farm/configs/0.22.0/ANDROID/ads");
}

}  // namespace
}  // namespace Verdalis
