#include "ads/common/AdVideoPlayer.h"
#include "engine/files/SettingsStore.h"
#include "game/ads/WatchAdButton.h"
#include "game/farm_views/DroneController.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "tests/ads/network/LocalAdServer.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;

struct NetworkAdTest : testing::Test, Tovarel::ZephrinAdNetwork::LocalAdServer {
  GameDriver play;

  NetworkAdTest() {
    PutContent(play.Folder() / "content");
    const auto rules = play.Folder() / "content/resources/Configs/Main/DefsConfig.xml";
    const std::string text = engine::Files::Read(rules);
    std::filesystem::remove(rules);
    engine::Files::Write(rules,
                         engine::Replace(text, "<features>", R"(<features><feature name="ad_network" value="true"/>)"));
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  }

  void Begin() {
    play.Begin("Farm_Earth");
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
  }
  // What the drone brings with an ad, as a part of what it promises.
  float TakeDrone() {
    FarmScope& farm = FarmStarter::Of(play.Find("Farm")).Scope();
    const auto money = [&] { return static_cast<float>(farm.FarmInfoProvider.CurSoft()); };
    const float before = money();
    farm.WindowsHelper.ShowDroneRewardWindow(play.Find<DroneController>("Flyers"));
    play.Run(2);
    const float promised = static_cast<float>(farm.DroneManager.GetDroneWorkSoftAd());
    play.Tap(*engine::Scenes::Find<WatchAdButton>());
    EXPECT_TRUE(StepUntil([&] { return engine::Scenes::Find<Tovarel::AdCommon::AdVideoPlayer>()->Length() > 0; }));
    EXPECT_TRUE(play.RunUntil([&] { return play.Find("CloseAdButton").IsActive(); }, 60));
    EXPECT_NEAR((money() - before) / promised, 1, 0.1) << "before it is closed";
    play.Tap("CloseAdButton");
    play.Run(3);
    return (money() - before) / promised;
  }
};

TEST_F(NetworkAdTest, PaysItsRewardOnce) {
  for (const char* name : {"europe", "content", "analytics"})
    engine::SettingsStore::SetText(std::string("ad_network_") + name, Address);
  engine::SettingsStore::SetText("ad_network_analytics_key", "key");
  engine::SettingsStore::SetText("ad_network_platform", "Android");
  Begin();
  ASSERT_TRUE(StepUntil([&] { return CountReports("ad_cached") == 2; }));
  EXPECT_NEAR(TakeDrone(), 1, 0.1);
  EXPECT_TRUE(StepUntil([&] { return CountReports("ad_watched") == 1 && Count("GET /render") == 1; }));
}

TEST_F(NetworkAdTest, WithoutSettingsNobodyIsAskedAndTheGameHasAFilmOfItsOwn) {
  Begin();
  EXPECT_NEAR(TakeDrone(), 1, 0.1);
  EXPECT_THAT(Asked, IsEmpty());
}

}  // namespace
}  // namespace Verdalis
