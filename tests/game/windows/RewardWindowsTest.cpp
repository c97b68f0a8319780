#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/windows/ConfirmBoostWindow.h"
#include "game/windows/rewards/LevelCompleteWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct RewardWindowsTest : testing::Test {
  GameDriver play{"EntryPoint"};
  RewardWindowsTest() { play.Run(6); }
  FarmScope& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope(); }
  void OpenAndClose() {
    play.Run(2);
    play.Tap("ChestImage");
    play.Run(6);
    play.Tap("ContinueButton");
    play.Run(1);
  }
  template <class T>
  static bool IsOpen() {
    return VerdalisContext::Instance().WindowManager.Current<T>() != nullptr;
  }
  static int Hard() { return Player<BalanceController>().HardBalanceController.Hard(); }
  static int Count(BoosterType type) { return Player<BoostersController>().GetBoosterAmount(type); }
};

TEST_F(RewardWindowsTest, ALevelEndsWithItsChestAndThenComesTheMap) {
  play.Tap("OpenFieldSoftButton");
  Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
  Farm().WindowsHelper.ConfirmBooster(Farm().FarmManager.BoostersManager(), BoosterType::LevelSkip, {});
  play.Run(1);
  ASSERT_TRUE(IsOpen<ConfirmBoostWindow>());
  play.Tap("ConfirmBoosterButton");
  play.Run(1);
  EXPECT_EQ(Count(BoosterType::LevelSkip), 0);

  ASSERT_TRUE(IsOpen<LevelCompleteWindow>());
  const auto reward = Farm().FarmInfoProvider.GetCurLevelCompleteReward();
  const int hard = Hard();
  play.Tap("TakeRewardButton");
  OpenAndClose();
  play.Run(5);
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(0, 1));
  EXPECT_EQ(Hard(), hard + reward->Hard);
  EXPECT_EQ(engine::Scenes::Active()->Name(), "WorldMap");
}

TEST_F(RewardWindowsTest, ARewardIsGivenOnceWhenItsWindowCloses) {
  RewardInfo reward;
  reward.Hard = 7;
  reward.Boosters.push_back({BoosterType::Income, 2});
  const int hard = Hard();
  int told = 0;
  ASSERT_TRUE(Farm().WindowsHelper.TryShowRewardWindow(reward, "test", [&](const RewardInfo&) { ++told; }));
  EXPECT_EQ(Hard(), hard);
  OpenAndClose();
  EXPECT_FALSE(IsOpen<RewardWindow>());
  EXPECT_EQ(Hard(), hard + 7);
  EXPECT_EQ(Count(BoosterType::Income), 2);
  EXPECT_EQ(told, 1);

  ASSERT_TRUE(Farm().WindowsHelper.TryShowRewardWindowViewOnly(reward));
  OpenAndClose();
  EXPECT_EQ(Hard(), hard + 7);
}

}  // namespace
}  // namespace Verdalis
