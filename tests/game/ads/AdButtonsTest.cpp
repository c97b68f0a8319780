#include "ads/common/AdWindow.h"
#include "engine/controls/Input.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/frames/Frames.h"
#include "game/ads/AdvertisementController.h"
#include "game/ads/WatchAdButton.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/DroneController.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameplayController.h"
#include "game/state/LocaleController.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"
#include "tests/game/GameDriver.h"
#include "tests/game/world_map/MapDriver.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;

struct AdButtonsTest : testing::Test {
  GameDriver play{"EntryPoint"};
  bool IsOnline = true;
  std::vector<bool> Answers;
  int Paid = 0;

  AdButtonsTest() {
    engine::Device::Current().Reachability = [this] {
      return IsOnline ? engine::Reachability::LocalNetwork : engine::Reachability::NotReachable;
    };
    play.Run(7);
    Player<GameplayController>().SetCurLevelId({0, 1});  // the first one has no ads in its rewards
    VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
    play.Run(7);
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
  }
  ~AdButtonsTest() override { engine::Files::Script(nullptr); }
  FarmScope& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope(); }
  static auto* Ad() { return engine::Scenes::Find<Tovarel::AdCommon::AdWindow>(); }
  static auto& Ads() { return Player<AdvertisementController>(); }
  void Ask() {
    Ads().ShowVideoAd(
        "test", [this] { ++Paid; }, [this](bool isRewarded) { Answers.push_back(isRewarded); });
  }
  void WatchToTheEnd() {
    ASSERT_TRUE(play.RunUntil([] { return Ad() && Ad()->CloseAdButton->Owner().IsActive(); }, 20));
    play.Tap("CloseAdButton");
    play.Run(1);
    EXPECT_FALSE(Ad());
  }
  int Worth() {
    int worth = Player<BalanceController>().HardBalanceController.Hard();
    for (const BoosterType type : {BoosterType::TimeSkip, BoosterType::InstantTruck})
      worth += Player<BoostersController>().GetBoosterAmount(type);
    return worth + static_cast<int>(static_cast<float>(Farm().FarmInfoProvider.CurSoft()));
  }
};

// Where films are offered, and what each promises.
struct FilmOffersTest : AdButtonsTest {
  struct Offer {
    std::function<void()> Open;
    std::function<int()> Promised = [] { return 1; };
  };
  std::vector<Offer> Offers() {
    auto& flyers = play.Find<DroneController>("Flyers");
    return {{[&] { Farm().WindowsHelper.ShowDroneRewardWindow(flyers); },
             [&] { return static_cast<int>(static_cast<float>(Farm().DroneManager.GetDroneWorkSoftAd())); }},
            {[&] { Farm().WindowsHelper.ShowBalloonRewardWindow(flyers); }},
            {[&] {
               RewardInfo gems;
               gems.Hard = 15;
               Farm().WindowsHelper.TryShowRewardWindow(gems, "quest");
               play.Run(2);
               play.Tap("ChestImage");
               play.Run(5);
             },
             [] { return 30; }},
            {[&] {
              const auto robot = Player<RobotsController>().GenerateRobotState(1);
              Player<RobotsController>().TryAddRobotState(robot);
              Farm().FarmManager.RobotsManager().TryAutomateField(robot->Name, 0);
              engine::Frames::SetPaused(true);
              engine::Clock::Advance(7200);
              engine::Frames::SetPaused(false);
            }}};
  }
};

TEST_F(FilmOffersTest, EachGivesWhatItPromises) {
  int count = 0;
  for (const Offer& each : Offers()) {
    const int before = Worth();
    each.Open();
    play.Run(2);
    const int promised = each.Promised();
    WatchAdButton* button = engine::Scenes::Find<WatchAdButton>();
    ASSERT_TRUE(button) << count;
    play.Tap(*button);
    WatchToTheEnd();
    play.Run(3);  // who thanks for it goes by himself
    if (VerdalisContext::Instance().WindowManager.HasWindows()) play.Tap("ContinueButton");
    play.Run(2);
    EXPECT_GE(Worth(), before + promised) << count;
    EXPECT_EQ(*Ads().GetLevelAdWatchCounts().Find("ad_watched"), ++count);
    EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows()) << count;
  }
}

// The game is killed while the film can be closed, and while it can't yet.
TEST_F(FilmOffersTest, AFilmIsPaidAtItsEndAndNotWhenItIsClosed) {
  for (size_t i = 0; i < Offers().size(); ++i) {
    for (const bool hasEnded : {false, true}) {
      SCOPED_TRACE(engine::Format("{0}, {1}", i, hasEnded));
      const Offer offer = Offers()[i];
      offer.Open();
      play.Run(2);
      const int before = Worth(), promised = offer.Promised();
      play.Tap(*engine::Scenes::Find<WatchAdButton>());
      ASSERT_TRUE(play.RunUntil([] { return Ad() && Ad()->VideoPlayer->Length() > 0; }, 20));
      if (hasEnded) {
        ASSERT_TRUE(play.RunUntil([] { return Ad()->CloseAdButton->Owner().IsActive(); }, 20));
      }
      play.Step();
      const int paid = Worth() - before;
      EXPECT_EQ(paid > promised / 3, hasEnded) << paid << " of " << promised;
      play.Crash();
      play.Run(7);
      const int earned = i == 3 ? 50 : 1;  // by the robot meanwhile
      EXPECT_NEAR(Worth() - before, paid, earned + paid / 10);
      while (VerdalisContext::Instance().WindowManager.CurrentWindow())
        VerdalisContext::Instance().WindowManager.CurrentWindow()->Kill();
      play.Run(1);
    }
  }
}

TEST(AdButtonOfTheMap, AMergeBecomesCheaper) {
  MapDriver map;
  auto& meta = Player<MetaController>();
  meta.StoreObject("bakery", 2, 2);
  for (int i = 0; i < 2; ++i) {
    map.Scope().MetaBuildManager.TryPlaceStorageItem("bakery", 2, IsoGrid::GridToCart({0, 0}));
    map.Scope().MetaBuildManager.TryFinishPlacing(true);
  }
  auto& tokens = Player<BalanceController>().MetaBalanceController;
  tokens.TrySubMetaSoft(tokens.MetaSoft(), "merge");
  map.Scope().WindowsHelper.ShowMergeWindow();
  engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  map.Run(1);
  map.Tap("AdButton");
  EXPECT_TRUE(map.RunUntil([] { return AdButtonsTest::Ad()->CloseAdButton->Owner().IsActive(); }, 20));
  EXPECT_TRUE(meta.GetMetaDiscountState("bakery", 2)) << "also for who never closes it";
  map.Tap("CloseAdButton");
}

TEST_F(AdButtonsTest, AnAdSpeaksThePlayersLanguage) {
  Player<LocaleController>().SetCurrentLocale(engine::Language::German);
  Ask();
  play.Run(6);
  EXPECT_THAT(play.Find<engine::Label>("GameDescriptionText").Text(), testing::StartsWith("Roboter"));
  WatchToTheEnd();
}

TEST_F(AdButtonsTest, WhateverHappensThereIsOneAnswer) {
  IsOnline = false;
  EXPECT_FALSE(Ads().CanShowVideoAd());
  Ask();
  EXPECT_THAT(std::exchange(Answers, {}), ElementsAre(false));

  IsOnline = true;
  Ask();
  Ask();  // one at a time
  EXPECT_THAT(Answers, ElementsAre(false));
  play.Run(1);
  play.PressBack();  // neither leaves the film nor reaches the game below
  play.Run(1);
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows());
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");  // it goes on meanwhile
  WatchToTheEnd();
  EXPECT_THAT(std::exchange(Answers, {}), ElementsAre(false, true));

  engine::Files::Script(
      [](engine::FileAct, const std::filesystem::path& path) { return path.extension() == ".ogv" ? EIO : 0; });
  Ask();
  play.Run(1);
  EXPECT_TRUE(Ad()->StaticImage->Owner().IsActive());  // it stands in for the film
  WatchToTheEnd();
  EXPECT_THAT(std::exchange(Answers, {}), ElementsAre(true));
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("OnVideoErrorReceived")));
  engine::Files::Script(nullptr);

  Ask();
  play.Run(1);
  EXPECT_TRUE(GameState::Instance().SaveNow());
  EXPECT_TRUE(GameState::Instance().Reload());
  EXPECT_THAT(std::exchange(Answers, {}), ElementsAre(false));
  play.Load("EntryPoint");
  TakeErrors();  // of the farm, whose game has gone before it
  play.Run(7);
  EXPECT_FALSE(Ad());
  Ask();
  WatchToTheEnd();
  EXPECT_THAT(Answers, ElementsAre(true));
  EXPECT_EQ(Paid, 3) << "once for each that was seen to its end";
}

}  // namespace
}  // namespace Verdalis
