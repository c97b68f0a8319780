#include "ads/examples/AdNetworkExampleSceneHandler.h"
#include "tests/ads/network/LocalAdServer.h"

namespace Tovarel {
namespace {

using engine::Label;
using testing::Contains;

struct ExampleScreensTest : ZephrinAdNetwork::LocalAdServerTest {
  std::shared_ptr<const engine::PackageOpening> Opening;
  ExampleScreensTest() {
    Opening = engine::Packages::Open(engine::Files::ContentFolder() / "examples");
    play.RunUntil([&] { return !Opening->Done.IsPending(); });
  }
};

TEST_F(ExampleScreensTest, TheNetworkSellsToWhoeverChoosesAPlatform) {
  play.Load("AdNetworkExample");
  auto& screen = play.Find<ZephrinAdNetwork::Examples::AdNetworkExampleSceneHandler>("Screen");
  screen.Servers = {.Europe = Address, .Content = Address, .Analytics = Address, .AnalyticsKey = "key"};
  play.Tap("Platform Android");
  play.Step();
  EXPECT_EQ(play.Find<Label>("IsReadyToUseText").Text(), "IsReadyToUse = True");
  // Both wait on the device: a film that has yet to come would lose against the test's fast clock.
  ASSERT_TRUE(StepUntil([&] { return CountReports("ad_cached") == 2; }));
  play.Tap("TestModeSwitchButton");
  EXPECT_THAT(LastBid, testing::HasSubstr("\"test\": 1"));
  play.Tap("RewardedAdButton");
  Watch();
  EXPECT_THAT(TakeLines(),
              Contains(Says("AdNetwork.ShowRewardedAd() finished with close reason 'Completed' (with reward? True)")));
  play.Tap("InterstitialAdButton");
  play.Run(0.5F);
  play.PressBack();
  EXPECT_THAT(TakeLines(), Contains(Says("AdNetwork.ShowInterstitialAd() finished with close reason 'Cancelled'")));
  ASSERT_TRUE(StepUntil([&] { return Count("POST /ex1") >= 4; }));
  EXPECT_THAT(LastBid, testing::HasSubstr("\"test\": 0"));
  for (const char* button : {"RegisterIapButton", "RegisterDlcButton", "DebugModeSwitchButton"}) play.Tap(button);
  play.Step();
  EXPECT_EQ(play.Find<Label>("IsDebugModeEnabledText").Text(), "DebugMode = True");
  EXPECT_TRUE(StepUntil([&] { return CountReports("RegisteredIAP") == 1 && CountReports("RegisteredDLC") == 1; }));
}

TEST_F(ExampleScreensTest, TheOwnAdsAreSeenAndCounted) {
  play.Load("AdSystemExample");
  EXPECT_EQ(play.Find<Label>("ConfigTypeText").Text(), "Config type = 'local'");
  play.Tap("RewardedVideoButton");
  Watch();
  play.Tap("InterstitialButton");
  Watch();
  play.Step();
  EXPECT_EQ(play.Find<Label>("TotalAdRewardedWatchedCountText").Text(), "TotalAdRewardedWatchedCount = 1");
  EXPECT_EQ(play.Find<Label>("TotalAdInterstitialWatchedCountText").Text(), "TotalAdInterstitialWatchedCount = 1");
}

}  // namespace
}  // namespace Tovarel
