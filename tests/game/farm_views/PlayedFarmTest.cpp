#include "game/ui/tutorial/TutorialManager.h"
#include "tests/game/PlayerOnScreen.h"

namespace Verdalis {
namespace {

// The first level of a new player, by hand, from where the mayor has left him to where she waits for him.
struct PlayedFarm : testing::TestWithParam<engine::Vector2> {
  GameDriver play{"", GetParam()};
  PlayerOnScreen player{play};
};
INSTANTIATE_TEST_SUITE_P(Screens, PlayedFarm,
                         testing::Values(engine::Vector2{540, 960}, engine::Vector2{720, 960},
                                         engine::Vector2{432, 960}));

TEST_P(PlayedFarm, LeadsFromTheFirstTapToTheMap) {
  VerdalisContext::Instance().TryCreateGame();
  Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::MetaIntroTutorial));
  play.Load("EntryPoint");
  play.Run(7);
  const auto isOnMap = [] { return engine::Scenes::Active()->Name().ends_with("WorldMap"); };
  for (int second = 0; second < 25 * 60 && !isOnMap(); ++second) {
    player.Act();
    for (int frame = 0; frame < 20; ++frame) play.Step(0.05F);
  }
  EXPECT_TRUE(isOnMap());
  EXPECT_THAT(play.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Verdalis
