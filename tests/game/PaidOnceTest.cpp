#include <random>

#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/RobotsController.h"
#include "tests/game/world_map/MapDriver.h"

namespace Verdalis {
namespace {

// Somebody goes to and fro between his farm and the map, leaves the game for a while, and ends it, in any order.
struct PaidOnce : testing::TestWithParam<int> {
  MapDriver play;
  std::mt19937 chance{static_cast<unsigned>(GetParam())};

  static constexpr GridCoords Place{0, 0};
  FarmScope& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope(); }
  void VisitFarm() {
    VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
    play.Run(5);
  }
  // Seconds for which the building has been paid since the last time. There is room for four hours in it.
  float PaidToBuilding() {
    MetaPlacedObjectState& building = *play.BuildingAt(Place);
    MetaField* field = play.Scope().MetaManager.GetMetaField(building.Id);
    return static_cast<float>(field->TryGetMoney()) * field->Period().Sec() +
           std::exchange(building.PassedPeriodTime, {}).Sec();
  }
  void Act() {
    const int seconds = std::uniform_int_distribution(100, 1000)(chance);
    switch (std::uniform_int_distribution(0, 3)(chance)) {
      case 0: return VisitFarm();
      case 1: return play.Visit();
      case 2: play.BeAway(seconds); return play.Run(1);
      default: play.Restart(seconds); return play.Run(6);
    }
  }
};

TEST_P(PaidOnce, BuildingsAndFieldsArePaidForEverySecond) {
  play.DragFromStorage(Place);
  VisitFarm();
  Farm().FarmManager.TryOpenFieldSoft(0);
  const auto robot = Player<RobotsController>().GenerateRobotState(1);
  robot->AbilityStates.clear();
  Player<RobotsController>().TryAddRobotState(robot);
  Farm().FarmManager.RobotsManager().TryAutomateField(robot->Name, 0);
  play.BeAway(1000);  // until the crop flows evenly
  play.Run(1);
  const auto earned = [&] { return static_cast<float>(Farm().FarmInfoProvider.CurSoft()); };
  const float before = earned();
  play.BeAway(10'000);
  play.Run(1);
  const float perSecond = (earned() - before) / 10'000;

  for (const double wrong : {1, -1}) {  // his clock was a year ahead for a moment
    play.Restart(wrong * 365 * 86400);
    play.Run(6);
  }
  const float start = earned();
  const engine::DateTime farmStart = engine::Clock::UtcNow();

  play.Visit();
  PaidToBuilding();
  engine::DateTime paidUntil = engine::Clock::UtcNow();
  for (int round = 0; round < 8; ++round) {
    for (int act = 0; act < 6; ++act) Act();
    play.Visit();
    const engine::DateTime now = engine::Clock::UtcNow();
    // Each restart may give or take a second: moments are saved in whole ones.
    EXPECT_NEAR(PaidToBuilding(), (now - std::exchange(paidUntil, now)).Seconds(), 6) << "round " << round;
  }
  VisitFarm();
  const double seconds = (engine::Clock::UtcNow() - farmStart).Seconds();
  EXPECT_NEAR((earned() - start) / perSecond, seconds, seconds / 50);
}
INSTANTIATE_TEST_SUITE_P(Players, PaidOnce, testing::Range(0, 3));

}  // namespace
}  // namespace Verdalis
