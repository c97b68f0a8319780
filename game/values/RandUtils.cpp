#include "game/values/RandUtils.h"

namespace Verdalis {

int RandUtils::GetRandomWeightedElementIndex(const std::vector<float>& weights, float randValue) {
  float sum = 0;
  int index = 0;
  for (float weight : weights) {
    if (randValue <= (sum += weight)) break;
    ++index;
  }
  return index;
}

std::vector<int> RandUtils::GenerateRandomUniqueNumbersInRange(int amount, int minValue, int maxValue) {
  std::vector<int> numbers(static_cast<size_t>(std::max(maxValue - minValue, 0)));
  std::iota(numbers.begin(), numbers.end(), minValue);
  return GetRandomUniqueItems(std::move(numbers), amount);
}

SoftCurrency BigIntegerRandomGenerator::NextBigInteger(const SoftCurrency& min, const SoftCurrency& max) {
  const SoftCurrency& low = SoftCurrency::Min(min, max);
  SoftCurrency distance = SoftCurrency::Max(min, max) - low;
  // A share of the distance, with enough digits that every amount has the same chance.
  constexpr int step = 1 << 16;
  SoftCurrency share, whole = 1;
  do {
    share = share * step + engine::Random::Int(0, step);
    whole = whole * step;
  } while (whole < distance * step);
  return low + distance * share / whole;
}

}  // namespace Verdalis
