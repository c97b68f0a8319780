#include "game/farm/FarmManager.h"
#include "game/farm/Field.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/GameState.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialHands.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

// The program as the player starts it.
struct ShippedTutorialsTest : testing::Test {
  ShippedTutorialsTest() {
    RegisterGame();
    play.Load("EntryPoint");
    EXPECT_TRUE(play.RunUntil([] { return engine::Scenes::Active()->Name() == "Farm_Earth"; }));
  }
  ~ShippedTutorialsTest() override {
    engine::Scenes::DestroyAll();
    EndGame();
  }

  // Taps wherever the finger on the screen does, and knows nothing else.
  bool FollowTheFinger(float atMostSeconds) {
    for (float seconds = 0; seconds < atMostSeconds; seconds += 0.5F) {
      const auto* finger = play.Find("Tutorials/StepView/Hands/Tap").Get<Pointer>();
      if (finger->IsActiveAndEnabled()) play.Tap(*finger);
      play.Run(0.5F);
      if (!TutorialManager::IsTutorialActive()) return true;
    }
    return false;
  }

  Driver play;
};

TEST_F(ShippedTutorialsTest, WhoFollowsTheFingerHasAFarmThatEarnsAndAFirstReward) {
  ASSERT_TRUE(play.RunUntil([] { return TutorialManager::IsTutorialActive(); }));
  EXPECT_EQ(TutorialManager::CurTutorialName(), TutorialManager::FarmBasicTutorial);
  EXPECT_TRUE(FollowTheFinger(60));

  const FarmInfoProvider& info = FarmStarter::Of(play.Find("Farm")).Scope().FarmInfoProvider;
  EXPECT_TRUE(info.IsFieldOpen(0));
  EXPECT_GT(info.GetCurFieldUpgradeLevel(0, false), 0);
  EXPECT_EQ(info.GetEndedQuestsNum(), 1);
}

}  // namespace
}  // namespace Verdalis
