#include "game/farm_views/FieldUpgradeButton.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct FieldUpgradeButtonTest : testing::Test {
  GameDriver play{"Farm_Earth"};
  std::string Text(const char* name) { return play.Find<engine::Label>(name).Text(); }
  void Earn(int money) { Player<BalanceController>().CoreSoftBalanceController.AddSoft({0, 0}, money); }
};

TEST_F(FieldUpgradeButtonTest, OffersTheNextLevelAndSellsIt) {
  Player<GameplayController>().TryOpenField({0, 0}, 0);
  play.Step();
  EXPECT_EQ(Text("LevelText"), "1");
  EXPECT_FALSE(play.Find("UpgradeButton/Arrow").IsActiveSelf());

  play.Tap("SmallButton");
  Earn(1000);
  play.Step();
  EXPECT_EQ(Text("CurLevelText"), "Level 1");
  EXPECT_TRUE(play.Find("UpgradeButton/Arrow").IsActiveSelf());

  play.Tap("UpgradeButton");
  EXPECT_EQ(Text("CurLevelText"), "Level 2");
}

}  // namespace
}  // namespace Verdalis
