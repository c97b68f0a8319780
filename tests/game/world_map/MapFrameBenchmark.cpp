#include <benchmark/benchmark.h>

#include "engine/drawing/DisplayList.h"
#include "engine/drawing/GraphicsDevice.h"
#include "tests/game/world_map/MapDriver.h"
#include "tests/game/world_map/Town.h"

namespace Verdalis {
namespace {

// All land is bought and built upon; 27 buildings have a cell each.
void AFrameOfAFullMap(benchmark::State& state) {
  const auto width = static_cast<float>(state.range(1));  // zero: not drawn
  MapDriver play(3, {std::max(width, 540.0F), std::max(width, 540.0F) * 16 / 9});
  BuildTown(24, static_cast<size_t>(state.range(0)));
  play.Run(2);
  engine::UpdatePicture();
  for (auto _ : state) {
    play.Step();
    if (width > 0) engine::UpdatePicture();
  }
}
BENCHMARK(AFrameOfAFullMap)
    ->ArgNames({"buildings", "width"})
    ->ArgsProduct({{27, 60}, {0, 540, 1080}})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace Verdalis
