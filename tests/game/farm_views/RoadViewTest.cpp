#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/state/GameplayController.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/ScrollRectController.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

// A level whose quests are done.
struct RoadViewTest : testing::Test {
  FarmDriver play;

  FarmScope& Farm() { return play.Scope(); }
  void FinishLevel(int index) {
    Player<GameplayController>().SetCurLevelId({0, index});
    play.Load("Farm_Earth");
    play.Run(2.5F);
    Farm().FarmManager.TryOpenFieldSoft(0);
    Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
    play.Run(2);
  }
  bool CanGoOn() { return play.Find<engine::Button>("Road/Hud/NextLevelButton").IsInteractable(); }
};

TEST_F(RoadViewTest, TheLevelCanStillBeEndedWhenItsWindowDidNotCome) {
  FinishLevel(0);
  ASSERT_TRUE(CanGoOn());
  play.Tap("Road/Hud/NextLevelButton");
  EXPECT_FALSE(CanGoOn());
  Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(false);  // there is only one of it
  play.Run(2);
  EXPECT_TRUE(CanGoOn());
}

TEST_F(RoadViewTest, ItsButtonLeadsToTheFairAndThenOn) {
  FinishLevel(3);
  const auto text = [this] { return play.Find<engine::Label>("Road/Hud/NextLevelButton/Title").Text(); };
  EXPECT_EQ(text(), Trans("Gameplay.RobotsFair.BeginFair"));
  Player<GameplayController>().TrySetFairPrizeTakenState();
  play.Step();
  EXPECT_EQ(text(), Trans("Gameplay.QuestUI.NextLevel"));
}

TEST_F(RoadViewTest, WhoComesBackToAFinishedLevelSeesTheWayOn) {
  FinishLevel(2);
  play.Load("Farm_Earth");
  play.Run(2.5F);
  const auto& way = *engine::Layout::Of(&play.Find("Road/Hud/NextLevelButton"));
  EXPECT_EQ(play.Find<ScrollRectController>("Farm/Main").WayTo(way.WorldRect()), 0);
  EXPECT_FALSE(play.Find("QuestGuide/Lead").IsActive());
}

}  // namespace
}  // namespace Verdalis
