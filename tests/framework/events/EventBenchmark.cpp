#include <benchmark/benchmark.h>

#include "framework/events/EventManager.h"
#include "game/events/FarmEvents.h"

namespace VQ {
namespace {

struct FieldUpgraded {
  int RegionIndex = 0, LevelIndex = 0, FieldIndex = 0, FieldUpgradeLevel = 0;
};

struct Subscriber : engine::Living {
  int64_t Sum = 0;
  [[gnu::noinline]] void OnUpgraded(FieldUpgraded event) { Sum += event.FieldIndex; }
};

void FireEvent(benchmark::State& state) {
  std::vector<Subscriber> subscribers(static_cast<size_t>(state.range(0)));
  for (Subscriber& each : subscribers) EventManager::Subscribe<FieldUpgraded>(&each, {&each, &Subscriber::OnUpgraded});
  for (auto _ : state) EventManager::Fire(FieldUpgraded{0, 1, 2, 3});
  EventManager::DropInstance();
}

// What it is measured against.
void CallFunctions(benchmark::State& state) {
  std::vector<Subscriber> subscribers(static_cast<size_t>(state.range(0)));
  std::vector<std::function<void(FieldUpgraded)>> functions;
  for (Subscriber& each : subscribers) functions.push_back([&each](FieldUpgraded event) { each.OnUpgraded(event); });
  for (auto _ : state)
    for (const auto& function : functions) function(FieldUpgraded{0, 1, 2, 3});
}

BENCHMARK(FireEvent)->Arg(1)->Arg(10)->Arg(100);
BENCHMARK(CallFunctions)->Arg(1)->Arg(10)->Arg(100);

}  // namespace
}  // namespace VQ
