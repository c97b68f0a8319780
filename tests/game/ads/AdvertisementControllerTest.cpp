#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "framework/xml/XmlRecord.h"
#include "game/ads/AdLimitsState.h"
#include "game/ads/AdvertisementController.h"
#include "game/ads/IronSourceAdProvider.h"
#include "game/events/ApplicationEvents.h"
#include "game/events/FarmEvents.h"
#include "tests/game/ads/FakeAdSystem.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

struct FakeMediation final : IMediation {
  std::vector<std::string>& Happened;
  bool HasFilm = false, HasPicture = false;
  explicit FakeMediation(std::vector<std::string>& happened) : Happened(happened) {}

  void Init(const MediationSegment& segment) override { Happened.push_back("init " + engine::Print(segment.Level)); }
  void SetPaused(bool) override {}
  bool IsRewardedVideoAvailable() const override { return HasFilm; }
  void ShowRewardedVideo(const std::string& placementName) override { Happened.push_back("show " + placementName); }
  bool IsInterstitialReady() const override { return HasPicture; }
  void LoadInterstitial() override { Happened.emplace_back("load"); }
  void ShowInterstitial(const std::string& placementName) override { Happened.push_back("show " + placementName); }
  bool IsOfferWallAvailable() const override { return true; }
  void ShowOfferWall() override {}
  void GetOfferWallCredits() override { Happened.emplace_back("credits?"); }
};

struct AdsTest : StateTest {
  FakeAdSystem System{Happened};
  std::shared_ptr<FakeMediation> Outside = std::make_shared<FakeMediation>(Happened);
  std::optional<AdvertisementController> Ads;
  std::vector<bool> Answers;

  AdsTest() {
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
    VQ::Hear<Events::AdWatched>(this, &AdsTest::OnAdWatched);
    Start(true);
  }
  void Start(bool hasAdSystem, std::string_view save = "<advertisement/>") {
    Configs.Edit<DefsConfig>().FeatureFlags.Set("ad_system", hasAdSystem);
    Defs.Init();
    if (Ads) Ads->Reset();
    Ads.emplace(
        *this, Defs, System,
        std::make_unique<AdSystemAdProviderWrapper>(
            System, std::make_unique<IronSourceAdProvider>(Outside, [] { return MediationSegment{.Level = 4}; }),
            [this] { return Ads->IsAdSystemEnabled(); }));
    Ads->Init();
    LoadInto(*Ads, save);
    Ads->PostLoad();
    Ads->PostProcess();
  }
  void OnAdWatched(const Events::AdWatched& event) { Happened.push_back("watched " + event.Source); }
  void Show(const std::string& place = "drone") {
    Ads->ShowVideoAd(
        place, [this] { Happened.emplace_back("reward"); },
        [this](bool isRewarded) {
          if (!isRewarded) Happened.emplace_back("no reward");
          Answers.push_back(isRewarded);
        });
  }
};

TEST_F(AdsTest, OurOwnAdsAndThoseOfOthersTakeTurns) {
  struct {
    bool HasSystem, HasOutside, HasOwn, IsOwnDue;
    std::vector<std::string> Happens;
  } cases[] = {
      {true, true, true, false, {"show drone", "track drone"}},
      {true, true, true, true, {"own drone"}},
      {true, false, true, false, {"own drone"}},
      {true, true, false, true, {"show drone", "track drone"}},
      {true, false, false, true, {"no reward", "track drone"}},
      {false, false, true, true, {"no reward", "track drone"}},
      {false, true, true, true, {"show drone", "track drone"}},
  };
  for (const auto& each : cases) {
    Outside->HasFilm = each.HasOutside;
    System.IsReady = each.HasOwn;
    System.IsDue = each.IsOwnDue;
    Start(each.HasSystem);
    WhatHappened();
    EXPECT_EQ(Ads->CanShowVideoAd(), each.Happens[0] != "no reward");
    Show();
    EXPECT_EQ(WhatHappened(), each.Happens);
  }
}

TEST_F(AdsTest, EveryShowHasOneAnswer) {
  System.IsReady = true;
  Show();
  Show("balloon");  // meanwhile
  System.OnRewardedVideoClosedEvent.Fire(false);
  System.OnRewardedVideoClosedEvent.Fire(true);
  EXPECT_THAT(Answers, ElementsAre(false, false));
  System.Refuses = true;
  Show();
  System.Refuses = false;
  Show();
  Ads->Reset();
  System.OnRewardedVideoClosedEvent.Fire(true);
  EXPECT_THAT(Answers, ElementsAre(false, false, false, false));
  EXPECT_EQ(TakeErrors().size(), 1);  // of the refusal

  Start(true);
  WhatHappened();
  Show();
  System.OnRewardedVideoWatchedEvent.Fire();
  EXPECT_THAT(WhatHappened(), ElementsAre("own drone", "reward")) << "before it is closed";
  EXPECT_THAT(Answers, ElementsAre(false, false, false, false));
  Ads->Reset();
  EXPECT_THAT(Answers, ElementsAre(false, false, false, false, true)) << "whatever ends it then";
  EXPECT_THAT(WhatHappened(), testing::Not(testing::Contains("reward")));
  Answers.pop_back();

  Start(true);
  Show();
  auto& own = static_cast<AdSystemAdProviderWrapper&>(Ads->ActiveProvider()).AdSystemProvider();
  own.ConsumeInterstitial(true);  // another kind
  own.ConsumeRewardAd(true);
  own.ConsumeRewardAd(true);
  System.OnRewardedVideoClosedEvent.Fire(false);
  EXPECT_THAT(Answers, ElementsAre(false, false, false, false, true));

  Answers.clear();
  System.IsReady = false;
  Outside->HasFilm = true;
  Start(true);
  WhatHappened();
  Outside->ImpressionReported.Fire({.Revenue = 0.25});
  Show();
  Outside->RewardedVideoRewarded.Fire("their name");
  Outside->RewardedVideoClosed.Fire();
  EXPECT_THAT(WhatHappened(),
              ElementsAre("show drone", "track drone", "reward", "watched their name", "report their name0.25"));
  Show();
  Outside->RewardedVideoClosed.Fire();
  Show();
  Outside->RewardedVideoShowFailed.Fire({7, "no"});
  Show();
  Ads->Reset();
  Outside->RewardedVideoRewarded.Fire("drone");
  EXPECT_THAT(Answers, ElementsAre(true, false, false, false));
  EXPECT_EQ(TakeErrors().size(), 1U);  // of the failure
}

TEST_F(AdsTest, WhatWasWatchedIsCountedAndKept) {
  System.IsReady = true;
  for (const char* place : {"drone", "drone", "deep_link"}) {
    Show(place);
    System.OnRewardedVideoClosedEvent.Fire(true);
  }
  EXPECT_EQ(*Ads->GetLevelAdWatchCounts().Find("ad_watched_drone"), 2);
  EXPECT_EQ(*Ads->GetLevelAdWatchCounts().Find("ad_watched"), 2);  // a link is no place of the game
  Ads->SaveAdSystemState("{}");
  EXPECT_EQ(SavedBy(*Ads),
            R"(<save af_campaign="" ad_system_state="{}" is_user_properties_migrated="true">)"
            R"(<ad_counts name="drone" value="2"/><ad_counts name="deep_link" value="1"/>)"
            R"(<level_ad_counts name="drone" value="2"/><level_ad_counts name="deep_link" value="1"/></save>)");
  const std::string save = SavedBy(*Ads);
  VQ::EventManager::Fire(Events::CurLevelChanged{});
  EXPECT_EQ(*Ads->GetLevelAdWatchCounts().Find("ad_watched"), 0);
  WhatHappened();
  Start(false, save);
  EXPECT_THAT(WhatHappened(), IsSupersetOf({"history {}", "ad_watched_drone=2", "ad_watched=2"}));
}

TEST_F(AdsTest, TheHistoryBeginsWithWhatWasCountedBefore) {
  const std::string_view save = R"(<a><ad_counts name="drone" value="3"/></a>)";
  WhatHappened();
  Start(true, save);
  EXPECT_THAT(WhatHappened(), ElementsAre("init 4", "history ", "migrate 3", "save"));
  Start(true, SavedBy(*Ads));
  EXPECT_THAT(WhatHappened(), ElementsAre("init 4", "history "));
  IsFirst = true;
  Start(true);
  EXPECT_THAT(WhatHappened(), ElementsAre("init 4", "history "));  // a save would end the first session
}

TEST_F(AdsTest, WithoutTheAdSystemTheGameReportsItself) {
  Start(false, R"(<a><ad_counts name="quest" value="3"/></a>)");
  WhatHappened();
  VQ::EventManager::Fire(Events::AdWatched{AdType::RewardAd, "drone", nullptr});
  EXPECT_THAT(WhatHappened(), testing::Not(testing::Contains("ad_watched_4{}")));
  VQ::EventManager::Fire(Events::AdWatched{AdType::RewardAd, "drone", nullptr});
  EXPECT_THAT(WhatHappened(), IsSupersetOf({"ad_watched_drone=2", "ad_watched=5", "ad_watched_5{}",
                                            R"(ad_rewarded_video{"ad_placement":"drone","ad_type":"RewardAd"})"}));
  VQ::EventManager::Fire(Events::AdWatched{AdType::RewardAd, "", nullptr});
  EXPECT_EQ(TakeErrors().size(), 1);
}

TEST_F(AdsTest, APictureOfTheMediationWaitsForTheEndOfAFilm) {
  BaseAdProvider& mediation = static_cast<AdSystemAdProviderWrapper&>(Ads->ActiveProvider()).ThirdPartyProvider();
  WhatHappened();
  Outside->RewardedVideoStarted.Fire();
  mediation.ShowAd(AdType::Interstitial, "pause", {}, [this](bool success) { Answers.push_back(success); });
  EXPECT_THAT(WhatHappened(), IsEmpty());
  Outside->RewardedVideoClosed.Fire();
  Outside->HasPicture = true;
  Outside->InterstitialReady.Fire();
  Outside->InterstitialClosed.Fire();
  EXPECT_THAT(WhatHappened(), ElementsAre("load", "show pause", "watched pause"));
  EXPECT_THAT(Answers, ElementsAre(true));
}

TEST_F(AdsTest, LimitsAreKeptByPlace) {
  AdLimitsState limits, loaded;
  limits.GetOrCreateBasicAdLimitState("drone").Uses = 2;
  limits.GetOrCreateTimerAdLimitState("merge").Start(engine::DateTime::Of(2024, 5, 15), VQ::TimeDelta::FromMin(5), 3);
  VQ::XmlDocument document;
  VQ::SaveRecord(document.AddChild("ads"), limits);
  VQ::LoadRecord(document.FirstChild(), loaded);
  EXPECT_EQ(loaded.GetOrCreateBasicAdLimitState("drone").Uses, 2);
  EXPECT_EQ(loaded.GetOrCreateTimerAdLimitState("merge").Duration, VQ::TimeDelta::FromMin(5));
  EXPECT_EQ(loaded.GetOrCreateBasicAdLimitState("merge").Uses, std::numeric_limits<int>::min());
}

TEST_F(AdsTest, AnOfferWallBringsCredits) {
  AdCallbacksContainer<int> credits;
  AdCallbacksContainer<bool> closed;
  int sum = 0;
  credits.AddCallback([&](int each) { sum += each; }, true);
  closed.AddCallback([&](bool success) { Answers.push_back(success); }, false);
  IronSourceOfferWallListener wall(*Outside, credits, closed);
  WhatHappened();
  Frame(301);
  Outside->OfferWallClosed.Fire();
  Outside->OfferWallCredited.Fire({{"credits", "20"}});
  Outside->OfferWallCredited.Fire({{"credits", 3}});
  EXPECT_THAT(WhatHappened(), ElementsAre("credits?", "credits?"));
  EXPECT_EQ(sum, 23);
  EXPECT_THAT(Answers, ElementsAre(true));
}

}  // namespace
}  // namespace Verdalis
