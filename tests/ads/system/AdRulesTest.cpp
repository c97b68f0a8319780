#include "tests/ads/system/AdSystemTest.h"

namespace Tovarel::AdSystem {
namespace {

struct AdRulesTest : AdSystemTest {
  AdRulesTest() {
    Configure();
    Start();
  }
  void WatchOwn() {
    ASSERT_TRUE(System->TryShowRewardedVideo("drone", true));
    Windows.Close(CloseReason::Completed);
  }
};

TEST_F(AdRulesTest, OurOwnAdsTakeTheirTurnAmongThoseOfOthers) {
  for (const bool isOurTurn : {false, false, true}) {
    EXPECT_EQ(System->ShouldShowNextRewardedVideo(), isOurTurn);
    if (!isOurTurn) System->TrackThirdPartyRewardedWatched("drone");
  }
  WatchOwn();
  for (const bool isOurTurn : {false, false, false, false, true}) {
    EXPECT_EQ(System->ShouldShowNextRewardedVideo(), isOurTurn);
    if (!isOurTurn) System->TrackThirdPartyRewardedWatched("drone");
  }
  WatchOwn();
  EXPECT_FALSE(System->ShouldShowNextRewardedVideo());
  IsOnline = false;
  EXPECT_TRUE(System->ShouldShowNextRewardedVideo());
  EXPECT_FALSE(System->IsRewardedVideoReady());
  EXPECT_TRUE(System->IsInterstitialReady());
  IsOn = false;
  EXPECT_FALSE(System->ShouldShowNextRewardedVideo());
  EXPECT_FALSE(System->IsInterstitialReady());
}

TEST_F(AdRulesTest, ADayAndAWeekHaveTheirLimits) {
  int total = 0;
  for (const int expected : {5, 5, 5, 5, 0, 5}) {  // Wednesday to Monday, twenty in a week
    int count = 0;
    for (; System->IsRewardedVideoReady(); ++count) WatchOwn();
    EXPECT_EQ(count, expected);
    EXPECT_EQ(System->TotalAdRewardedWatchedCount(), total += count);
    Now = Now + engine::TimeSpan{engine::TimeSpan::PerDay};
  }
}

TEST_F(AdRulesTest, WhoPaysHasRulesOfHisOwn) {
  Spent = 50;
  WatchOwn();
  EXPECT_FALSE(System->IsRewardedVideoReady());
  Spent = 50.01F;
  EXPECT_TRUE(System->IsRewardedVideoReady());
  EXPECT_TRUE(System->ShouldShowNextRewardedVideo());
  EXPECT_EQ(System->CollectDebugInfo().PlayerPayingType, "whale");
}

TEST_F(AdRulesTest, TheLeastWatchedIsNextAndWhatHasNoFileIsLeftOut) {
  std::string shown;
  for (int i = 0; i < 4; ++i) {
    ASSERT_TRUE(System->TryShowRewardedVideo("drone", true));
    shown += Windows.Open[0]->Unit.Url.empty() ? 'b' : 'a';
    Windows.Close(CloseReason::Completed);
  }
  EXPECT_EQ(shown, "abab");
  const DebugContainer info = System->CollectDebugInfo();
  ASSERT_EQ(info.AdUnits.size(), 5);
  EXPECT_TRUE(info.AdUnits[2].ShouldBeNext);
  EXPECT_EQ(info.AdUnits[3].WatchCount, 2);
  EXPECT_EQ(info.Limits[1].CurrentWeekWatched, 4);
}

TEST_F(AdRulesTest, TheHistoryComesBackAndNothingDestroysIt) {
  WatchOwn();
  System->TrackThirdPartyRewardedWatched("balloon");
  System->MigrateUserProperties(0, 0, 7);
  const std::string saved = Saved;
  EXPECT_THAT(saved, testing::StartsWith(R"({"CurrentDay":1715731200,"InterstitialHistory":{"CurrentDayEntries":[],)"));
  Start();
  System->LoadGlobalState(saved);
  System->LoadGlobalState("");
  System->LoadGlobalState("{\"CurrentDay\":");
  EXPECT_EQ(TakeErrors().size(), 1);
  EXPECT_EQ(System->TotalAdWatchedCount(), 9);
  Now = Now + engine::TimeSpan{engine::TimeSpan::PerDay};
  EXPECT_TRUE(System->IsRewardedVideoReady());
  EXPECT_EQ(System->TotalAdWatchedCount(), 9);
}

TEST_F(AdRulesTest, WithoutAGameTheDeviceKeepsTheHistory) {
  Settings.SaveCallback = nullptr;
  Start();
  System->TrackThirdPartyRewardedWatched("balloon");
  Start();
  EXPECT_EQ(System->TotalAdWatchedCount(), 1);
}

TEST_F(AdRulesTest, DevelopersHearOfWrongAdsAtTheStart) {
  Configure(R"({"Interstitials":[{"Id":"a","Image":"picture.png"},{"Id":"a","Image":"picture.png"},
                                 {"Id":"b","Image":"gone.png"}]})");
  Start();
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  Settings.ValidateEmbeddedResourcesInEditor = true;
  Start();
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("duplicated interstitial id 'a' found"),
                                                 testing::HasSubstr("gone.png")));
  EXPECT_FALSE(System->IsInterstitialReady());
}

TEST_F(AdRulesTest, AnEmptyConfigurationHasItsRulesButNoAds) {
  Configure("{}");
  Start();
  EXPECT_FALSE(System->IsRewardedVideoReady());
  for (int i = 0; i < 2; ++i) System->TrackThirdPartyRewardedWatched("drone");
  EXPECT_TRUE(System->ShouldShowNextRewardedVideo());
}

}  // namespace
}  // namespace Tovarel::AdSystem
