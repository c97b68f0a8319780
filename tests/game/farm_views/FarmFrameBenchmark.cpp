#include <benchmark/benchmark.h>

#include "tests/game/FullFarm.h"

namespace Verdalis {
namespace {

// The last farm with all that it can hold: eight fields, three belts, and robots everywhere.
struct FullFarm {
  GameDriver play;

  FullFarm() {
    VerdalisContext::Instance().TryCreateGame();
    Player<GameplayController>().SetCurLevelId({2, 4});
    auto pictures = Player<SpriteSetupController>().OnSceneLoad(true);
    play.RunUntil([&] { return !pictures.IsPending(); });
    play.Load("Farm_Earth");
    play.Run(3);
    GrowFarm(play);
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
