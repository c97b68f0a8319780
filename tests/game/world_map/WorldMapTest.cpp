#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/windows/StartLevelWindow.h"
#include "game/world_map/MapScope.h"
#include "game/world_map/MapWindows.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

// A player who comes to the map for the first time, after three levels.
struct WorldMapTest : testing::Test {
  GameDriver play{"EntryPoint"};

  WorldMapTest() {
    play.Run(6);
    Player<GameplayController>().SetCurLevelId({0, 3});
    Visit();
    play.Tap("ChestImage");
    play.Run(6);
    play.Tap("ContinueButton");
    play.Run(1);
  }
  void Visit() {
    VerdalisContext::Instance().LoadingService.LoadScene("WorldMap");
    play.Run(5);
  }
  MetaManager& Map() { return MetaStarter::Of(play.Find("Map")).Scope().MetaManager; }
  static SoftCurrency Tokens() { return Player<BalanceController>().MetaBalanceController.MetaSoft(); }
  void PlaceTwo() {
    play.Tap("Stored/Building 0");
    play.Tap("Stored/Building 0");
    play.Run(0.2F);
  }
};

TEST_F(WorldMapTest, LevelsBringTokensAndBuildingsOnce) {
  EXPECT_EQ(Tokens(), 400);
  EXPECT_EQ(Player<MetaController>().GetStoredObjectAmount("bakery", 0), 6);
  Visit();
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows());
}

TEST_F(WorldMapTest, ABuildingThatIsCarriedToItsLikeIsMerged) {
  PlaceTwo();
  ASSERT_TRUE(Map().FieldAt({0, 0}) && Map().FieldAt({1, 0}));
  play.Press("Cells/Cell 0 0/Hud/Touch");
  play.Run(0.3F);
  play.Move("Cells/Cell 1 0/Hud/Touch");
  play.Release();
  play.Run(1);
  ASSERT_TRUE(VerdalisContext::Instance().WindowManager.Current<MergeWindow>());
  const SoftCurrency before = Tokens();
  play.Tap("BuyFieldButton");
  play.Run(1);
  EXPECT_FALSE(Map().FieldAt({0, 0}));
  EXPECT_EQ(Map().FieldAt({1, 0})->State().Level, 1);
  EXPECT_EQ(Tokens(), before - 10);
}

TEST_F(WorldMapTest, BuildingsEarnWhileThePlayerIsAwayAndAreEmptiedWithATap) {
  PlaceTwo();
  play.Step();
  engine::Clock::Advance(600);
  Visit();
  const SoftCurrency stored = Map().FieldAt({0, 0})->State().Storage, before = Tokens();
  EXPECT_GE(stored, 19);
  EXPECT_LE(stored, 21);
  play.Tap("Cells/Cell 0 0/Hud/Touch");
  EXPECT_EQ(Tokens(), before + stored);
}

TEST_F(WorldMapTest, LandIsBoughtOnceItsNeighbourIsOpen) {
  EXPECT_FALSE(Map().CanOpenZone({5, 2}));
  play.Tap("Cells/Cell 1 -1/Hud/Touch");
  play.Run(1);
  play.Tap("BuyZoneButton");
  play.Run(1);
  EXPECT_TRUE(Map().IsOpenGround({1, -1}));
  EXPECT_EQ(Tokens(), 340);
  play.Tap("Cells/Cell 1 -1/Hud/Touch");  // its chest
  play.Run(2);
  play.Tap("ChestImage");
  play.Run(5);
  play.Tap("ContinueButton");
  play.Run(1);
  EXPECT_EQ(Player<BalanceController>().HardBalanceController.Hard(), 5);
}

TEST_F(WorldMapTest, TheNextLevelStartsFromTheMap) {
  play.Tap("StartLevelButton");
  play.Run(1);
  VerdalisContext::Instance().WindowManager.Current<StartLevelWindow>()->StartLevelButton->Click();
  play.Run(5);
  EXPECT_EQ(engine::Scenes::Active()->Name(), "Farm_Earth");
}

}  // namespace
}  // namespace Verdalis
