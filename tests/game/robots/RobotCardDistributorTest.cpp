#include "game/robots/RobotCardDistributor.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

TEST_F(FarmTest, CardsAreSpreadOverTheKindsThatNeedThem) {
  RobotRules.Levels.resize(3, {.Meta = 10});
  RobotRules.Levels.resize(9, {.Meta = 1000});
  for (const char* name : {"Rox", "Boy", "Tik"}) {
    AddRobot(name);
    RobotRules.Robots[name].Levels.resize(name[0] == 'T' ? 3 : 9);  // the last step of Tik costs 10
  }
  RobotCardDistributor distributor(Player<FarmController>(), Progress(), Player<RobotsController>());
  auto spread = [&](auto... arguments) {
    int sum = 0;
    auto cards = distributor.DistributeCards(arguments...);
    for (const auto& [name, count] : cards) sum += count;
    return std::pair(cards.Size(), sum);
  };
  using None = std::vector<std::string>;
  for (double chance : {0.0, 0.5, 1.0}) {
    engine::Random::Script([=] { return chance; });
    EXPECT_EQ(spread(100), std::pair(size_t{3}, 100));
    EXPECT_LE(*distributor.DistributeCards(100).Find("Tik"), 10 + (chance == 1 ? 100 : 0));
    EXPECT_EQ(spread(7, 1, None()), std::pair(size_t{1}, 7));
    EXPECT_EQ(spread(7, 2, None()), std::pair(size_t{2}, 7));
    EXPECT_EQ(spread(0, 2, None()), std::pair(size_t{0}, 0));
  }
  EXPECT_TRUE(distributor.DistributeCards(1, 2, {"carrot", "pumpkin"}).Has("pumpkin"));
  engine::Random::Script([] { return 0.0; });
  EXPECT_TRUE(distributor.DistributeCards(1, 3, {"carrot", "pumpkin"}).Has("wheat"));
}

}  // namespace
}  // namespace Verdalis
