#include <benchmark/benchmark.h>

#include "tests/game/farm/FarmLevel.h"

namespace Verdalis {
namespace {

// Eight open fields, three conveyor lines and a robot everywhere.
struct BusyFarm : FarmLevel {
  BusyFarm() : FarmLevel(8) {
    Gameplay.TryUpgradeConveyorsToLevel(First, 20);
    Open({"A", "B", "C", "D", "E", "F", "G", "H"});
    Add("Trudy");
    Add("Cony");
    Gameplay.TrySetRobotOnTruck(First, "Trudy");
    Gameplay.TrySetRobotOnConveyor(First, "Cony");
  }
  void TestBody() override {}
};

void FarmFrame(benchmark::State& state) {
  BusyFarm farm;
  for (auto _ : state) farm.Tick(1 / 60.0F);
}

void FarmCatchUp(benchmark::State& state) {
  BusyFarm farm;
  for (auto _ : state) farm.CatchUp(static_cast<float>(state.range(0)));
}

BENCHMARK(FarmFrame);
BENCHMARK(FarmCatchUp)->Arg(4)->Arg(4 * 3600);

}  // namespace
}  // namespace Verdalis
