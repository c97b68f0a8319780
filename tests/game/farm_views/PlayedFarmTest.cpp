#include "tests/game/PlayerOnScreen.h"

namespace Verdalis {
namespace {

// The first level of a new player, by hand, and on a phone two more with the map between them and the first fair.
struct PlayedFarm : testing::TestWithParam<engine::Vector2> {
  GameDriver play{"", GetParam()};
  PlayerOnScreen player{play};
};
INSTANTIATE_TEST_SUITE_P(Screens, PlayedFarm,
                         testing::Values(engine::Vector2{540, 960}, engine::Vector2{720, 960},
                                         engine::Vector2{432, 960}, engine::Vector2{1280, 800}),
                         [](const auto& screen) { return engine::Format("{0}x{1}", screen.param.X, screen.param.Y); });

TEST_P(PlayedFarm, LeadsFromTheFirstTapToTheNextLevels) {
  const std::string goal = GetParam() == engine::Vector2{540, 960} ? "Level 4" : "Level 2";
  play.Load("EntryPoint");
  play.Run(7);
  const auto next = [this] { return player.Read("StartLevelButton/Title"); };  // on the map
  for (int second = 0; second < 75 * 60 && next() != goal; ++second) {
    player.Act();
    for (int frame = 0; frame < 20; ++frame) play.Step(0.05F);
  }
  EXPECT_EQ(next(), goal);
}

}  // namespace
}  // namespace Verdalis
