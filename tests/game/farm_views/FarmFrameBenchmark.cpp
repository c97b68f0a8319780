#include "tests/game/Precompiled.h"  // before all others
// The benchmarks share the engine's precompiled header.
#include <benchmark/benchmark.h>

#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/RobotsController.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

// The last farm with all that it can hold: eight fields, three belts, and robots everywhere.
struct FullFarm {
  GameDriver play;

  FullFarm() {
    VerdalisContext::Instance().TryCreateGame();
    auto& progress = Player<GameplayController>();
    const LevelId level{2, 4};
    progress.SetCurLevelId(level);
    auto pictures = Player<SpriteSetupController>().OnSceneLoad(true);
    play.RunUntil([&] { return !pictures.IsPending(); });
    play.Load("Farm_Earth");
    play.Run(3);
    FarmScope& farm = FarmStarter::Of(play.Find("Farm")).Scope();
    farm.FarmManager.TryOpenFieldSoft(0);
    while (farm.FarmInfoProvider.GetOpenFieldsNum() < 8) {
      farm.FarmManager.FarmQuestsManager().CompleteAllActiveQuests();
      farm.FarmManager.FarmQuestsManager().EndAllCompletedQuests();
      play.Step();
    }
    for (int field = 0; field < 10; ++field) {
      const auto robot = Player<RobotsController>().GenerateRobotState(3);
      Player<RobotsController>().TryAddRobotState(robot);
      if (field == 8) progress.TrySetRobotOnTruck(level, robot->Name);
      if (field == 9) progress.TrySetRobotOnConveyor(level, robot->Name);
      if (field >= 8) continue;
      farm.FarmManager.RobotsManager().TryAutomateField(robot->Name, field);
      progress.TryUpgradeFieldToLevel(level, field, 60);
    }
    progress.TryUpgradeConveyorsToLevel(level, 30);
    play.Run(10);
  }
};

void AFrameOfAFullFarm(benchmark::State& state) {
  FullFarm farm;
  for (auto _ : state) farm.play.Step();
}
BENCHMARK(AFrameOfAFullFarm)->Unit(benchmark::kMillisecond);

void APictureOfAFullFarm(benchmark::State& state) {
  FullFarm farm;
  farm.play.Shot();
  for (auto _ : state) farm.play.Shot();
}
BENCHMARK(APictureOfAFullFarm)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace
}  // namespace Verdalis
