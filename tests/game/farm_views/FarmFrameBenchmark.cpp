#include <benchmark/benchmark.h>

#include "engine/drawing/DisplayList.h"
#include "engine/drawing/GraphicsDevice.h"
#include "tests/game/FullFarm.h"

namespace Verdalis {
namespace {

// The last farm with all that it can hold: eight fields, three belts, and robots everywhere.
void AFrameOfAFullFarm(benchmark::State& state) {
  const auto width = static_cast<float>(state.range(0));  // zero: not drawn
  GameDriver play({}, {std::max(width, 540.0F), std::max(width, 540.0F) * 16 / 9});
  VerdalisContext::Instance().TryCreateGame();
  Player<GameplayController>().SetCurLevelId({2, 4});
  auto pictures = Player<SpriteSetupController>().OnSceneLoad();
  play.RunUntil([&] { return !pictures.IsPending(); });
  play.Load("Farm_Earth");
  play.Run(3);
  GrowFarm(play);
  engine::UpdatePicture();
  for (auto _ : state) {
    play.Step();
    if (width > 0) engine::UpdatePicture();
  }
}
BENCHMARK(AFrameOfAFullFarm)
    ->ArgName("width")
    ->Args({0})
    ->Args({540})
    ->Args({1080})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace Verdalis
