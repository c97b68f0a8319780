#include "tests/game/Precompiled.h"  // before all others
// The benchmarks share the engine's precompiled header.
#include <benchmark/benchmark.h>

#include "tests/game/world_map/MapDriver.h"

namespace Verdalis {
namespace {

// All land is bought and built upon, with as many buildings as told.
struct FullMap {
  MapDriver play;

  explicit FullMap(int64_t count) {
    auto& meta = Player<MetaController>();
    const std::vector<ZoneState> zones = meta.ZoneStates();
    for (const ZoneState& each : zones)
      if (each.CurStatus == ZoneStatus::Closed) {
        meta.OpenZone(each.ZoneCoords);
        meta.SetZoneRewardCollected(each.ZoneCoords);
      }
    constexpr const char* kinds[] = {"bakery", "mill", "dairy", "florist", "juicery"};
    for (int i = 0; i < count; ++i) {
      const auto building = meta.PrepareNewPlacedObjectState(kinds[i % 5], i % 6);
      meta.StoreObject(building->Type, building->Level, 1);
      meta.TryPlaceStored(building, zones[static_cast<size_t>(i) % zones.size()].ZoneCoords, false);
    }
    play.Run(2);
  }
};

void AFrameOfAFullMap(benchmark::State& state) {
  FullMap map(state.range(0));
  for (auto _ : state) map.play.Step();
}
BENCHMARK(AFrameOfAFullMap)->Arg(27)->Arg(60)->Unit(benchmark::kMillisecond);

void APictureOfAFullMap(benchmark::State& state) {
  FullMap map(state.range(0));
  map.play.Shot();
  for (auto _ : state) map.play.Shot();
}
BENCHMARK(APictureOfAFullMap)->Arg(27)->Arg(60)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace
}  // namespace Verdalis
