#include "game/farm_views/MachineUpgradeButton.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct MachineUpgradeButtonTest : testing::Test {
  GameDriver play{"EntryPoint"};
  MachineUpgradeButtonTest() {
    play.Run(4);
    play.Tap("OpenFieldSoftButton");
  }
  std::string Text(const char* name) { return play.Find<engine::Label>(name).Text(); }
  static void Earn(int money) { Player<BalanceController>().CoreSoftBalanceController.AddSoft({0, 0}, money); }
};

TEST_F(MachineUpgradeButtonTest, ComesWithTheFirstMoneySellsTheNextLevelAndClosesAgain) {
  EXPECT_FALSE(play.Find("FieldUpgradeButton").IsActive());
  Earn(1000);
  play.Run(0.5F);
  EXPECT_EQ(Text("FieldUpgradeButton/SmallRoot/SmallButton/LevelText"), "1");
  EXPECT_TRUE(play.Find("FieldUpgradeButton/SmallRoot/SmallButton/SmallButtonArrow").IsActive());

  play.Tap("FieldUpgradeButton/SmallRoot/SmallButton");
  play.Step();
  EXPECT_EQ(Text("FieldUpgradeButton/FullRoot/CurLevelText"), "Level 1");
  play.Tap("FieldUpgradeButton/FullRoot/Offer/UpgradeButton");
  EXPECT_EQ(Text("FieldUpgradeButton/FullRoot/CurLevelText"), "Level 2");

  play.Tap({0, 1000});
  EXPECT_FALSE(play.Find("FieldUpgradeButton/FullRoot").IsActive());
}

}  // namespace
}  // namespace Verdalis
