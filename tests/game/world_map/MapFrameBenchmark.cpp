#include <benchmark/benchmark.h>

#include "tests/game/world_map/MapDriver.h"
#include "tests/game/world_map/Town.h"

namespace Verdalis {
namespace {

// All land is bought and built upon; 27 buildings have a cell each. Seen: in a window, as the player has it.
void AFrameOfAFullMap(benchmark::State& state) {
  MapDriver play;
  BuildTown(24, static_cast<size_t>(state.range(0)));
  play.Shot();  // from here on no window needs a display
  if (state.range(1)) engine::Screen::OpenWindow("Benchmark");
  play.Run(2);
  for (auto _ : state) play.Step();
}
BENCHMARK(AFrameOfAFullMap)
    ->ArgNames({"buildings", "seen"})
    ->ArgsProduct({{27, 60}, {0, 1}})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace Verdalis
