#include "game/Game.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialHands.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/windows/BoosterView.h"
#include "game/windows/rewards/MetaRewardWindow.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MapScope.h"
#include "tests/game/PlayerOnScreen.h"

namespace Verdalis {
namespace {

// A new game, played by who does what the screen shows him.
struct NewGameTest : testing::Test {
  NewGameTest() { RegisterGame(); }
  ~NewGameTest() override {
    engine::Scenes::DestroyAll();
    EndGame();
  }

  bool Arrives(std::string_view scene) {
    return play.RunUntil([&] {
      return !VerdalisContext::Instance().LoadingService.IsActive() && engine::Scenes::Active()->Name() == scene;
    });
  }
  engine::Object& Tutorial(const char* part) { return play.Find(std::string("Tutorials/StepView/") + part); }

  void FollowTheTutorial(std::string_view name) {
    ASSERT_TRUE(play.RunUntil([&] { return TutorialManager::CurTutorialName() == name; }, 15)) << name;
    for (int i = 0; i < 60 && TutorialManager::CurTutorialName() == name; ++i) {
      if (Tutorial("Hands/Tap").IsActive())
        play.Tap(Tutorial("Hands/Tap"));
      else if (Tutorial("Hands/Drag").IsActive())
        PlayerOnScreen(play).DragAsTheHandDoes();
      else if (Tutorial("TapArea").IsActive())
        play.Tap(Tutorial("TapArea"));
      play.Run(0.7F);
    }
    EXPECT_NE(TutorialManager::CurTutorialName(), name);
  }

  static void BeOnTheSecondLevel() {
    VerdalisContext::Instance().TryCreateGame();
    Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::MetaIntroTutorial));
    Player<MetaController>().SetStartAnimationShown();
    Player<GameplayController>().SetCurLevelId({0, 1});
  }

  void TakeReward() {
    ASSERT_TRUE(play.RunUntil([] { return VerdalisContext::Instance().WindowManager.Current<RewardWindow>(); }));
    play.Run(2);
    play.Tap("ChestImage");
    play.Run(6);
    play.Tap("ContinueButton");
    play.Run(1);
  }

  void TakeBuildings() {
    ASSERT_TRUE(play.RunUntil([] { return VerdalisContext::Instance().WindowManager.Current<MetaRewardWindow>(); }));
    play.Run(1);
    play.Tap("CollectButton");
    play.Run(1);
  }

  // The first levels take eight minutes and more: a booster ends them. The farm earns until the end, and no tutorial
  // begins between the windows.
  void SkipLevel() {
    auto& farm = FarmStarter::Of(play.Find("Farm")).Scope();
    Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
    farm.WindowsHelper.ConfirmBooster(BoosterType::LevelSkip, {});
    play.Run(1);
    play.Tap("ConfirmBoosterButton");
    play.Run(1);
    play.Tap("TakeRewardButton");
    farm.FarmManager.AddMoney(SoftCurrency(1));
    EXPECT_FALSE(TutorialManager::IsTutorialActive());
    TakeReward();
    ASSERT_TRUE(Arrives("WorldMap"));
  }
  void StartLevel() {
    play.Tap("StartLevelButton");
    play.Run(1);
    play.Tap("Window/StartLevelButton");
    ASSERT_TRUE(Arrives("Farm_Earth"));
    play.Run(3);
  }
  void FollowAnyTutorial() {
    if (TutorialManager::IsTutorialActive()) FollowTheTutorial(std::string(TutorialManager::CurTutorialName()));
  }

  Driver play;
};

TEST_F(NewGameTest, LeadsFromTheBusToTheFarmAndBackToATownThatGrows) {
  play.Load("EntryPoint");
  ASSERT_TRUE(Arrives("WorldMap"));
  play.Run(2);
  EXPECT_FALSE(play.Find("Hud/UI").IsActive());
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  EXPECT_TRUE(play.Find("Hud/UI").IsActive());
  EXPECT_FALSE(play.Find("Storage/EmptyHint").IsActive());  // one speaks at a time
  FollowTheTutorial("Meta_intro");
  play.Run(1);
  play.Tap("Window/StartLevelButton");
  ASSERT_TRUE(Arrives("Farm_Earth"));
  FollowTheTutorial("Farm_basics");
  SkipLevel();

  TakeBuildings();
  FollowTheTutorial("Merge_Drag_Field");
  FollowTheTutorial("Merge_Merge_Field");
  const auto& buildings = Player<MetaController>().PlacedObjectStates();
  ASSERT_EQ(buildings.size(), 1);
  EXPECT_EQ(buildings[0]->Level, 1);

  StartLevel();
  FollowAnyTutorial();
  play.Tap("OpenFieldSoftButton");
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::DropAreaTutorials[1]);  // his robots may work here
  TutorialManager::Instance()->FinishTutorial();
  SkipLevel();
  TakeBuildings();
  play.Run(1);
  play.Tap(IsoGrid::GridToCart({1, -1}));
  play.Run(1);
  play.Tap("BuyZoneButton");
  play.Run(1);
  play.Tap(IsoGrid::GridToCart({1, -1}));
  play.Run(3);
  EXPECT_TRUE(MetaStarter::Of(play.Find("Valley")).Scope().MetaManager.IsOpenGround({1, -1}));
  StartLevel();
  EXPECT_EQ(Player<GameplayController>().CurLevelId(), LevelId(0, 2));
}

TEST_F(NewGameTest, WhoHasSeenTheArrivalSkipsIt) {
  play.Load("EntryPoint");
  ASSERT_TRUE(Arrives("WorldMap"));
  play.Run(1);
  play.Tap("SkipButton");
  play.Step();
  EXPECT_TRUE(Player<MetaController>().IsStartAnimationShown());
  EXPECT_TRUE(play.Find("Hud/UI").IsActive());
  EXPECT_FALSE(play.Find("Valley/BusTransform").IsActive());
}

TEST_F(NewGameTest, ATutorialWaitsForTheFingerThatMovesTheMap) {
  play.Load("EntryPoint");
  ASSERT_TRUE(Arrives("WorldMap"));
  play.Run(6);
  play.Press({-700, 300});
  play.Move({-600, 300});
  play.Run(3);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  play.Move({-500, 300});
  play.Release();
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  FollowTheTutorial("Meta_intro");
  play.PressBack();  // not yet
  play.Run(1);
  const engine::Object& camera = play.Find("Camera");
  const float before = camera.Position().X;
  play.Drag({-600, 500}, {-900, 500});
  EXPECT_GT(camera.Position().X, before + 200);
}

// Somebody with an older game is on his second level, and has never seen the map.
TEST_F(NewGameTest, AFarmerIsShownTheWayToTheMapAndWhatToTakeAlong) {
  BeOnTheSecondLevel();
  Player<GameplayController>().SetCurLevelHadFirstRun(true);
  play.Load("EntryPoint");
  FollowTheTutorial("Farm_ToMeta");
  ASSERT_TRUE(Arrives("WorldMap"));
  TakeBuildings();
  FollowTheTutorial("Merge_Drag_Field");
  FollowTheTutorial("Merge_Merge_Field");
  Player<GameplayController>().StopLevel();
  Player<BoostersController>().TryAddBooster(BoosterType::Income, 1);
  play.Tap("StartLevelButton");
  play.Run(0.2F);
  play.Press({0, 0});  // while the window is still coming
  play.Run(1);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  play.Release();
  play.Run(1);
  play.Tap(Tutorial("TapArea"));
  const auto& income = play.Find<BoosterView>("Boosters/Income");
  for (const bool isChosen : {false, true}) {
    play.Tap(income);
    EXPECT_EQ(income.IsBoosterEnable(), isChosen);
  }
  FollowTheTutorial("Meta_Pregame_Boosters");
  EXPECT_TRUE(Arrives("Farm_Earth"));
  EXPECT_TRUE(Player<BoostersController>().IsBoosterActive(BoosterType::Income));
}

// Who has built before he was asked to merges there. In his storage something else comes first.
TEST_F(NewGameTest, TwoOfAKindAreMergedWhereverTheOneStands) {
  constexpr GridCoords place{1, 0};
  BeOnTheSecondLevel();
  Player<TutorialController>().SetTutorialCompleted("Merge_Drag_Field");
  auto& meta = Player<MetaController>();
  meta.StoreObject("mill", 0, 1);
  meta.TryPlacePurchasable(meta.PrepareNewPlacedObjectState("bakery", 0), place, false);
  play.Load("EntryPoint");
  ASSERT_TRUE(Arrives("WorldMap"));
  TakeBuildings();
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  play.Press(IsoGrid::GridToCart(place));
  play.Run(1);
  EXPECT_FALSE(MetaStarter::Of(play.Find("Valley")).Scope().MetaBuildManager.IsPlacing());  // it is spoken of
  play.Release();

  auto& tokens = Player<BalanceController>().MetaBalanceController;
  const SoftCurrency all = tokens.MetaSoft();
  tokens.TrySubMetaSoft(all, "merge");
  PlayerOnScreen(play).DragAsTheHandDoes();
  play.Run(2);
  EXPECT_FALSE(TutorialManager::IsTutorialActive());
  EXPECT_TRUE(play.Find("UnavailableRoot/Missing").IsActive());
  tokens.AddMetaSoft(all);
  play.Step();
  play.Tap("BuyFieldButton");
  play.Run(1);
  ASSERT_EQ(meta.PlacedObjectStates().size(), 1);
  EXPECT_EQ(meta.PlacedObjectStates()[0]->Level, 1);
  EXPECT_EQ(meta.PlacedObjectStates()[0]->Coords, place);
}

}  // namespace
}  // namespace Verdalis
