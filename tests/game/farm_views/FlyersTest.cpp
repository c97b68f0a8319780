#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/DroneController.h"
#include "game/farm_views/SparrowRunner.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/GameplayController.h"
#include "game/windows/rewards/FlyerWindows.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

struct FlyersTest : testing::Test, engine::Living {
  FarmDriver play{"EntryPoint"};
  int flownOff = 0, landPoints = 0;

  // The farm of a level on which they come.
  FlyersTest() {
    play.Run(6);
    VQ::Hear<Events::SparrowFlyEnded>(this, &FlyersTest::OnFlownOff);
    VQ::Hear<Events::SparrowLandPointEnabled>(this, &FlyersTest::OnLandPoint);
    Player<GameplayController>().SetCurLevelId({1, 2});
    VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
    play.Run(6);
  }
  void OnFlownOff() { ++flownOff; }
  void OnLandPoint() { ++landPoints; }
  FarmScope& Farm() { return play.Scope(); }
  bool IsDroneWindowOpen() { return VerdalisContext::Instance().WindowManager.Current<DroneRewardWindow>(); }
};

TEST_F(FlyersTest, TheDroneBringsMoneyOnceAsSoonAsItIsTapped) {
  engine::Random::Script([] { return 0.99; });  // no balloon
  play.Tap("OpenFieldSoftButton");
  const engine::Object& drone = play.Find("Flyers/Drone");
  ASSERT_TRUE(play.RunUntil([&] { return drone.IsActive() && std::abs(drone.Position().X) < 300; }, 60));
  engine::Random::Script(nullptr);
  const SoftCurrency before = Farm().FarmInfoProvider.CurSoft(), income = Farm().DroneManager.GetDroneWorkSoftRaw();
  play.Tap("Flyers/Drone/Picture");
  play.Run(1);
  ASSERT_TRUE(IsDroneWindowOpen());
  EXPECT_EQ(Farm().FarmInfoProvider.CurSoft(), before + income);
  play.PressBack();  // which would lose the offer of a film
  play.Run(1);
  ASSERT_TRUE(IsDroneWindowOpen());
  play.Tap("CollectButton");
  play.Run(1);
  EXPECT_FALSE(IsDroneWindowOpen());
  EXPECT_EQ(Farm().FarmInfoProvider.CurSoft(), before + income);
  EXPECT_FALSE(drone.IsActive());
}

TEST_F(FlyersTest, ADroneFliesOnWhenNobodyNeedsItsMoneyAnyMore) {
  engine::Random::Script([] { return 0.99; });  // no balloon
  play.Tap("OpenFieldSoftButton");
  const engine::Object& drone = play.Find("Flyers/Drone");
  ASSERT_TRUE(play.RunUntil([&] { return drone.IsActive() && std::abs(drone.Position().X) < 300; }, 60));
  engine::Random::Script(nullptr);
  Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  const float before = drone.Position().X;
  play.Find<DroneController>("Flyers").Drone->Click();
  play.Run(0.5F);
  EXPECT_FALSE(IsDroneWindowOpen());
  EXPECT_TRUE(drone.IsActive());
  EXPECT_NE(drone.Position().X, before);
}

TEST_F(FlyersTest, ASparrowSitsDownAndGivesItsRewardOnce) {
  auto& state = Player<SparrowController>().SparrowState;
  const auto sits = [&] { return state.CurState == SparrowState::State::Sitting; };
  engine::Clock::SetTimeScale(8);
  EXPECT_EQ(landPoints, 3);
  ASSERT_TRUE(play.RunUntil(sits, 700));
  engine::Clock::SetTimeScale(1);
  const auto money = [&] { return Farm().FarmInfoProvider.CurSoft() + Farm().FarmInfoProvider.CurMeta(); };
  const SoftCurrency before = money();
  play.Tap("Sparrow/Bird/Hud/Touch");
  play.Step();
  const SoftCurrency after = money();
  EXPECT_GT(after, before);
  EXPECT_FALSE(sits());
  play.Tap("Sparrow/Bird/Hud/Touch");
  EXPECT_EQ(money(), after);
  play.Run(1);
  EXPECT_EQ(flownOff, 0) << "it is still to be seen";
  play.Run(2);
  EXPECT_EQ(flownOff, 1);
  EXPECT_FALSE(play.Find("Sparrow/Bird").IsActive());
}

TEST_F(FlyersTest, ASparrowThatHasGivenItsRewardIsNotThereAgainAfterALookElsewhere) {
  auto& state = Player<SparrowController>().SparrowState;
  state = {SparrowState::State::Sitting, 0};
  play.Load("Farm_Earth");
  play.Run(3);
  play.Tap("Sparrow/Bird/Hud/Touch");
  play.Run(0.5F);
  play.Load("Farm_Earth");
  play.Run(3);
  EXPECT_EQ(state.CurState, SparrowState::State::Spawning);
}

TEST_F(FlyersTest, AClockThatWasSetBackDoesNotKeepTheSparrowAway) {
  auto& state = Player<SparrowController>().SparrowState;
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  ASSERT_TRUE(play.RunUntil([] { return engine::Scenes::Active()->Name() != "Farm_Earth"; }));
  state = {SparrowState::State::Spawning, 0.5F};
  play.SetTime(engine::DateTime::Of(2020, 1, 1));
  play.Run(6);
  EXPECT_GE(state.Progress, 0.4F);
}

}  // namespace
}  // namespace Verdalis
