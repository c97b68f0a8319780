#include "engine/base/Lists.h"
#include "game/state/RobotsController.h"
#include "tests/game/farm/PlayedLevel.h"

namespace Verdalis {
namespace {

// By the rules that are shipped.
struct DismantledRobotTest : PlayedLevel {
  RobotsController& Robots = Player<RobotsController>();

  struct Life {
    int FairWins = 0;
    int LearnsAt = 0;  // the level on which he gets the ability to leave more; 0: never
    int Stars = 0;     // of that ability
  };
  // Raises a robot from nothing to the top. Tells the price of each level and what the robot leaves with it.
  void Raise(const Life& life, const std::function<void(int level, int price, int leaves)>& tell) {
    const AbilityRangesInfo* goodParts = engine::FindItem(
        Robots.RobotAbilitiesList(), AbilityNames::IncreaseMetaOnRobotDestroyAbility, &AbilityRangesInfo::Name);
    ASSERT_TRUE(goodParts);
    const auto robot = std::make_shared<RobotState>("Rox");
    robot->FairWins = life.FairWins;
    ASSERT_TRUE(Robots.TryAddRobotState(robot));
    while (Robots.CanUpgradeRobot("Rox")) {
      const int price = Robots.GetUpgradeMetaPrice("Rox", 1);
      ASSERT_TRUE(Robots.TryUpgradeRobot("Rox", price));
      if (robot->Level == life.LearnsAt)
        Robots.TryAddAbility(*robot, AbilityStateFactory::CreateState(AbilityInfo(*goodParts, life.Stars - 1, 0)));
      tell(robot->Level, price, Info->RobotInfoProvider.GetRobotDecompileMeta("Rox"));
    }
    Robots.TryToRemoveRobot("Rox");
  }
};

TEST_F(DismantledRobotTest, NeverLeavesMoreForALevelThanItCosts) {
  for (const int wins : {0, Robots.MaxRobotWins()})
    for (int stars = 1; stars <= Robots.MaxAbilityStarLevel(); ++stars)
      for (int learnsAt = Robots.RobotAbilityLevels().front(); learnsAt <= Robots.GetRobotMaxLevel(); ++learnsAt) {
        int before = 0;
        Raise({wins, learnsAt, stars}, [&](int level, int price, int leaves) {
          const int gain = leaves - std::exchange(before, leaves);
          if (level == 1) return;  // so he came, for nothing
          EXPECT_LE(gain, price) << "level " << level << ", learned at " << learnsAt << ", stars: " << stars
                                 << ", wins: " << wins;
        });
      }
}

TEST_F(DismantledRobotTest, LeavesAFairPartOfWhatHeHasCost) {
  int paid = 0, left = 0;
  Raise({}, [&](int, int price, int leaves) {
    paid += price;
    left = leaves;
  });
  EXPECT_GE(left, paid / 5);
}

}  // namespace
}  // namespace Verdalis
