/*
 * Times one frame in which 1000 movers each run a position tween; the tweens loop without end, so
 * the load stays equal over the iterations.
 */
#include <benchmark/benchmark.h>

#include "engine/frames/Frames.h"
#include "engine/frames/Tween.h"
#include "engine/objects/Component.h"

namespace engine {
namespace {

struct Mover : Component {
  Vector3 Position;
};

void FrameWithTweens(benchmark::State& state) {
  Frames::Reset();
  StartTweens();
  // Sized once, as the tweens keep references to its elements.
  std::vector<Mover> movers(static_cast<size_t>(state.range()));
  for (Mover& mover : movers)
    TweenTo(
        mover, [&] { return mover.Position; }, [&](Vector3 to) { mover.Position = to; }, {100, 50, 0}, 1)
        .SetLoops(-1);
  for (auto _ : state) Frames::Step(1.0F / 60);
  Frames::Reset();
}
BENCHMARK(FrameWithTweens)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
