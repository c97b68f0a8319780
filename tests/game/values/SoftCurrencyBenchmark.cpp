#include <benchmark/benchmark.h>

#include "game/values/SoftCurrency.h"

namespace Verdalis {
namespace {

SoftCurrency Amount(int64_t digits) {
  SoftCurrency amount;
  Parse(std::string(static_cast<size_t>(digits), '7'), amount);
  return amount;
}

void AddSoftCurrency(benchmark::State& state) {
  SoftCurrency a = Amount(state.range(0)), b = Amount(state.range(0) - 1);
  for (auto _ : state) benchmark::DoNotOptimize(a + b);
}
BENCHMARK(AddSoftCurrency)->Arg(20)->Arg(200);

void MultiplySoftCurrencyByFloat(benchmark::State& state) {
  SoftCurrency a = Amount(state.range(0));
  for (auto _ : state) benchmark::DoNotOptimize(SoftCurrency::Multiply(a, 1.15f));
}
BENCHMARK(MultiplySoftCurrencyByFloat)->Arg(20)->Arg(200);

}  // namespace
}  // namespace Verdalis
