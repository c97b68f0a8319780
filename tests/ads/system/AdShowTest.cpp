#include "tests/ads/system/AdSystemTest.h"

namespace Tovarel::AdSystem {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct AdShowTest : AdSystemTest {
  AdShowTest() {
    Configure();
    Start();
  }
  bool Show() {
    return System->TryShowRewardedVideo("drone", true, [] { return VQ::Json{{"Click", 9}, {"floor", 2}}; });
  }
  float CloseDelay() {
    return Windows.Open.at(0)->Handler->GetCloseAdButtonShowTimer(Windows.Open[0]->Unit).value_or(-1);
  }
};

TEST_F(AdShowTest, AFilmIsRewardedOnceAndReported) {
  ASSERT_TRUE(Show());
  EXPECT_FALSE(System->IsRewardedVideoReady());
  EXPECT_FALSE(Show());  // one at a time
  EXPECT_EQ(TakeErrors().size(), 1);
  EXPECT_EQ(CloseDelay(), -1);  // the film's own length
  std::string opened;
  engine::Device::Current().Open = [&](const std::string& address) { return opened = address, true; };
  Windows.Open[0]->Handler->OpenAdUrl(Windows.Open[0]->Unit);
  EXPECT_EQ(opened, "https://a");
  Windows.Close(CloseReason::Completed);
  EXPECT_THAT(Closed, ElementsAre("rewarded"));
  EXPECT_TRUE(Windows.Open.empty());
  EXPECT_THAT(Events,
              ElementsAre(R"(ad_rewarded_video{"daily_watch_count":1,"ad_type":"RewardedVideo","ad_placement":"drone",)"
                          R"("creative_id":"a","creative_type":"Video","ad_module":true,"Click":1,)"
                          R"("loading_error":false,"ad_module_version":"1","daily_count":1,"weekly_count":1,)"
                          R"("floor":2})"));
  EXPECT_EQ(*Properties.Find("ad_rewarded_watched"), "1");
  EXPECT_EQ(*Properties.Find("ad_module_user_paying"), "not_paying");
}

struct AdShowAgainTest : AdShowTest {
  int Left = 1;
  void OnRewardedVideoClosed(bool isRewarded) override {
    AdShowTest::OnRewardedVideoClosed(isRewarded);
    if (Left-- > 0) {
      EXPECT_TRUE(Show());
    }
  }
};

TEST_F(AdShowAgainTest, TheAnswerMayAskForTheNextAd) {
  ASSERT_TRUE(Show());
  Windows.Close(CloseReason::Completed);
  EXPECT_EQ(Windows.Open.size(), 1);
  Windows.Close(CloseReason::Completed);
  EXPECT_THAT(Closed, ElementsAre("rewarded", "rewarded"));
}

// What is shown one after the other: "own" in a window of ours, else on the network, and how each ends.
TEST_F(AdShowTest, EveryWayEndsInOneAnswer) {
  using enum CloseReason;
  struct Step {
    std::string Shown;
    CloseReason End;
  };
  struct {
    bool IsRewarded, HasNetwork;
    std::vector<Step> Steps;
    std::string Answer;
  } cases[] = {
      {true, false, {{"film", Cancelled}}, "not rewarded"},
      {true, false, {{"film", Error_VideoError}, {"picture", Completed}}, "rewarded"},
      {true, false, {{"film", Error_VideoTimeout}, {"picture", Error_InvalidPrefab}}, "not rewarded"},
      {true, true, {{"rewarded drone", Completed}}, "rewarded"},
      {true, true, {{"rewarded drone", Cancelled}}, "not rewarded"},
      {true, true, {{"rewarded drone", NotAvailable}, {"film", Completed}}, "rewarded"},
      {true,
       true,
       {{"rewarded drone", Error_ErrorResponse},
        {"film", Error_VideoError},
        {"interstitial drone", NotSupported},
        {"picture", Completed}},
       "rewarded"},
      {true,
       true,
       {{"rewarded drone", Unknown}, {"film", Error_VideoError}, {"interstitial drone", Completed}},
       "rewarded"},
      {false, false, {{"film", Cancelled}}, "interstitial"},
      {false, false, {{"film", Error_VideoError}, {"picture", Completed}}, "interstitial"},
      {false, true, {{"interstitial drone", Completed}}, "interstitial"},
  };
  for (const auto& each : cases) {
    Configure();  // what was seen is forgotten
    Start();
    Network->IsOn = each.HasNetwork;
    ASSERT_TRUE(each.IsRewarded ? Show() : System->TryShowInterstitial("drone", true));
    for (const Step& step : each.Steps) {
      EXPECT_THAT(Closed, testing::IsEmpty());
      if (Windows.Open.empty()) {
        EXPECT_EQ(Network->Asked.back(), step.Shown);
        Network->Finish(step.End);
      } else {
        const AdUnit unit = Windows.Open[0]->Unit;
        EXPECT_EQ(unit.Image ? "picture" : "film", step.Shown);
        EXPECT_EQ(CloseDelay(), !unit.Image ? (each.IsRewarded ? -1 : 4) : each.IsRewarded ? 9 : 4);
        EXPECT_EQ(Windows.Open[0]->Handler->IsClosableByBackButton(unit), !each.IsRewarded);
        Windows.Close(step.End);
      }
    }
    EXPECT_THAT(TakeClosed(), ElementsAre(each.Answer)) << each.Steps[0].Shown;
    EXPECT_TRUE(Windows.Open.empty());
  }
}

TEST_F(AdShowTest, WhatCantBeginIsRefusedWithoutAnEvent) {
  Windows.HasTemplate = false;
  EXPECT_FALSE(Show());
  Windows.HasTemplate = true;
  IsOnline = false;
  EXPECT_FALSE(Show());
  IsOn = false;
  EXPECT_FALSE(System->TryShowInterstitial("drone", true));
  EXPECT_THAT(Closed, testing::IsEmpty());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("is not ready")));
}

TEST_F(AdShowTest, TheEndOfTheSystemEndsTheShowAndItCanBeginAnew) {
  ASSERT_TRUE(Show());
  System->Destroy();
  EXPECT_THAT(TakeClosed(), ElementsAre("not rewarded"));
  EXPECT_TRUE(Windows.Open.empty());
  System->Init();
  Network->IsOn = true;
  ASSERT_TRUE(Show());
  System->Destroy();
  EXPECT_THAT(TakeClosed(), ElementsAre("not rewarded"));
  Network->Finish(CloseReason::Completed);  // nobody waits for it any more
  System->Init();
  Network->IsOn = false;
  EXPECT_TRUE(Show());
  EXPECT_THAT(Closed, testing::IsEmpty());
}

TEST_F(AdShowTest, AReportThatFailsCostsNobodyHisReward) {
  Settings.AmplitudeLogEventCallback = [](const std::string&, const VQ::Json&) { throw engine::Exception("No!"); };
  Start();
  ASSERT_TRUE(Show());
  Windows.Close(CloseReason::Completed);
  EXPECT_THAT(Closed, ElementsAre("rewarded"));
  EXPECT_EQ(TakeErrors().size(), 1);
}

TEST_F(AdShowTest, AdsOfOthersAreReportedWithWhatIsKnownOfThem) {
  std::vector<std::string> milestones;
  Settings.AppsFlyerLogEventCallback = [&](const std::string& name, const VQ::Json&) { milestones.push_back(name); };
  Start();
  for (int i = 0; i < 6; ++i) {
    System->TrackThirdPartyRewardedWatched("drone");
    System->SendThirdPartyRewardedWatchEvents("drone", {{"ad_type", "?"}, {"country", "DE"}});
  }
  EXPECT_THAT(milestones, ElementsAre("ad_rewarded_video_1", "ad_rewarded_video_5"));
  EXPECT_EQ(Events.back(),
            R"(ad_rewarded_video{"daily_watch_count":6,"ad_type":"RewardedVideo","ad_placement":"drone",)"
            R"("ad_module":false,"country":"DE"})");
  IsOnline = false;
  ASSERT_TRUE(System->TryShowInterstitial("pause", true));
  Windows.Close(CloseReason::Completed);
  EXPECT_THAT(Events.back(), testing::StartsWith("ad_interstitial_offline{"));
  EXPECT_EQ(System->TotalAdInterstitialWatchedCount(), 0);
}

}  // namespace
}  // namespace Tovarel::AdSystem
