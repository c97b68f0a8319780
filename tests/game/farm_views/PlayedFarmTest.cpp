#include "tests/game/PlayerOnScreen.h"

namespace Verdalis {
namespace {

// The first level of a new player, by hand.
struct PlayedFarm : testing::TestWithParam<engine::Vector2> {
  GameDriver play{"", GetParam()};
  PlayerOnScreen player{play};
};
INSTANTIATE_TEST_SUITE_P(Screens, PlayedFarm,
                         testing::Values(engine::Vector2{540, 960}, engine::Vector2{720, 960},
                                         engine::Vector2{432, 960}, engine::Vector2{1280, 800}));

TEST_P(PlayedFarm, LeadsFromTheFirstTapToTheNextLevel) {
  play.Load("EntryPoint");
  play.Run(7);
  const auto next = [this] { return player.Read("StartLevelButton/Title"); };  // on the map
  for (int second = 0; second < 25 * 60 && next() != "Level 2"; ++second) {
    player.Act();
    for (int frame = 0; frame < 20; ++frame) play.Step(0.05F);
  }
  EXPECT_EQ(next(), "Level 2");
}

}  // namespace
}  // namespace Verdalis
