#include "ads/common/AdWindow.h"
#include "engine/device/Device.h"
#include "game/farm_views/DroneController.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/GameState.h"
#include "game/windows/rewards/FlyerWindows.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct OwnAdsTest : testing::Test {
  GameDriver play{"EntryPoint"};
  OwnAdsTest() {
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
    play.Run(7);
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
  }
  ~OwnAdsTest() override {  // with a network the time is asked for, perhaps in vain
    for (const std::string& each : play.TakeErrors()) EXPECT_THAT(each, testing::HasSubstr("ntp"));
  }
  FarmScope& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope(); }
  static auto* Ad() { return engine::Scenes::Find<Tovarel::AdCommon::AdWindow>(); }
};

TEST_F(OwnAdsTest, AFilmIsSeenToItsEndAndRewardedOnce) {
  Farm().WindowsHelper.ShowDroneRewardWindow(play.Find<DroneController>("Flyers"));
  play.Run(1);
  const SoftCurrency withAd = Farm().DroneManager.GetDroneWorkSoftAd();
  play.Tap("AdButton");
  play.Run(3);
  ASSERT_TRUE(Ad());
  EXPECT_TRUE(Ad()->VideoPlayer->Screen->Sprite);
  EXPECT_FALSE(Ad()->CloseAdButton->Owner().IsActive());
  play.PressBack();
  EXPECT_TRUE(play.RunUntil([] { return Ad()->CloseAdButton->Owner().IsActive(); }, 30));
  EXPECT_EQ(Farm().FarmInfoProvider.CurSoft(), 0);
  play.Tap("CloseAdButton");
  play.Run(2);
  EXPECT_FALSE(Ad());
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows());
  EXPECT_EQ(Farm().FarmInfoProvider.CurSoft(), withAd);
}

TEST_F(OwnAdsTest, OneFilmAtATime) {
  std::vector<bool> answers;
  Player<AdvertisementController>().ShowVideoAd("test", [&](bool isRewarded) { answers.push_back(isRewarded); });
  play.Run(1);
  ASSERT_TRUE(Ad());
  Player<AdvertisementController>().ShowVideoAd("test", [&](bool isRewarded) { answers.push_back(isRewarded); });
  EXPECT_THAT(answers, testing::ElementsAre(false));                   // one film at a time
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");  // the film goes on meanwhile
  EXPECT_TRUE(play.RunUntil([] { return Ad()->CloseAdButton->Owner().IsActive(); }, 30));
  play.Tap("CloseAdButton");
  EXPECT_THAT(answers, testing::ElementsAre(false, true));
}

}  // namespace
}  // namespace Verdalis
