#include <benchmark/benchmark.h>

#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

// Eight open fields, three conveyor lines and a robot everywhere.
struct BusyFarm : FarmTest {
  BusyFarm() {
    LevelInfo().Fields.resize(8);
    Farm.FarmInfo.Fields.resize(8, Farm.FarmInfo.Fields[0]);
    Farm.FarmInfo.ConveyorsInfo.Boosts[0].ConveyorsNum = 3;
    Start();
    Open({"A", "B", "C", "D", "E", "F", "G", "H"});
    AddRobot("Trudy");
    AddRobot("Cony");
    Progress().TrySetRobotOnTruck(Level, "Trudy");
    Progress().TrySetRobotOnConveyor(Level, "Cony");
    Enter();
  }
  void TestBody() override {}
};

void FarmFrame(benchmark::State& state) {
  BusyFarm farm;
  for (auto _ : state) farm.Frame(1 / 60.0F);
}

void FarmCatchUp(benchmark::State& state) {
  BusyFarm farm;
  for (auto _ : state) farm.BeAway(static_cast<float>(state.range(0)));
}

BENCHMARK(FarmFrame);
BENCHMARK(FarmCatchUp)->Arg(4)->Arg(4 * 3600);

}  // namespace
}  // namespace Verdalis
