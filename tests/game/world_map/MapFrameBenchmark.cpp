#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/drawing/GraphicsDevice.h"
#include "tests/game/world_map/MapDriver.h"
#include "tests/game/world_map/Town.h"

namespace Verdalis {
namespace {

// As a window shows it. One pixel that is read back waits for all the others to be drawn.
void Draw() {
  SDL_Renderer* device = engine::GraphicsDevice::Get();
  SDL_SetRenderTarget(device, engine::GraphicsDevice::GetSheet(0, engine::Screen::Width(), engine::Screen::Height()));
  engine::DrawWorld(device, engine::Screen::Size());
  const SDL_Rect corner{0, 0, 1, 1};
  uint32_t pixel = 0;
  SDL_RenderReadPixels(device, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof(pixel));
  SDL_SetRenderTarget(device, nullptr);
}

// All land is bought and built upon; 27 buildings have a cell each.
void AFrameOfAFullMap(benchmark::State& state) {
  MapDriver play;
  BuildTown(24, static_cast<size_t>(state.range(0)));
  play.Run(2);
  Draw();
  for (auto _ : state) {
    play.Step();
    if (state.range(1)) Draw();
  }
}
BENCHMARK(AFrameOfAFullMap)
    ->ArgNames({"buildings", "drawn"})
    ->ArgsProduct({{27, 60}, {0, 1}})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace Verdalis
