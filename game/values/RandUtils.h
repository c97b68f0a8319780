// Chance as the game uses it: even picks and picks by weight. All of it comes from the engine's one source.
#pragma once

#include <numeric>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Random.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

class RandUtils {
 public:
  static int GetRandValue(int min, int max) { return engine::Random::Int(min, max); }          // without max
  static float GetRandValue(float min, float max) { return engine::Random::Float(min, max); }  // with both ends

  static size_t RandomIndex(size_t size) { return static_cast<size_t>(GetRandValue(0, static_cast<int>(size))); }

  static float GetTotalWeightOfCollection(const std::vector<float>& weights) {
    return std::accumulate(weights.begin(), weights.end(), 0.0F);
  }
  // `randValue` is drawn from 0 to the total, both included: a value between two weights belongs to the first. The
  // number of weights when it is above the total.
  static int GetRandomWeightedElementIndex(const std::vector<float>& weights, float randValue);

  // Of items with a whole `Chance`, held as they are or by pointers.
  template <class T>
  static int GetTotalWeightOfCollection(const std::vector<T>& items) {
    int total = 0;
    for (const T& item : items) total += ChanceOf(item);
    return total;
  }
  // `randValue` is drawn from 0 to the total without it, so that what has no chance is never taken. Null for an empty
  // list.
  template <class T>
  static const T* GetRandomWeightedElement(const std::vector<T>& items, int randValue) {
    int sum = 0;
    for (const T& item : items)
      if (randValue < (sum += ChanceOf(item))) return &item;
    return items.empty() ? nullptr : &items.back();
  }

  template <class T>
  static T GetRandomItem(const std::vector<T>& items, T fallbackValue = T()) {
    return items.empty() ? fallbackValue : items[RandomIndex(items.size())];
  }
  // In the order of drawing; all of them when more are asked for than there are.
  template <class T>
  static std::vector<T> GetRandomUniqueItems(std::vector<T> items, int itemsAmount) {
    std::vector<T> taken;
    while (static_cast<int>(taken.size()) < itemsAmount && !items.empty()) {
      auto place = items.begin() + static_cast<std::ptrdiff_t>(RandomIndex(items.size()));
      taken.push_back(std::move(*place));
      items.erase(place);
    }
    return taken;
  }
  static std::vector<int> GenerateRandomUniqueNumbersInRange(int amount, int minValue, int maxValue);
  template <class K, class V>
  static std::pair<K, V> GetRandomDictionaryPair(const engine::OrderedMap<K, V>& dictionary) {
    return dictionary.IsEmpty() ? std::pair<K, V>() : dictionary.At(RandomIndex(dictionary.Size()));
  }

 private:
  template <class T>
  static int ChanceOf(const T& item) {
    if constexpr (requires { item->Chance; })
      return item->Chance;
    else
      return item.Chance;
  }
};

class BigIntegerRandomGenerator {
 public:
  // The bounds may come in either order; the larger one is drawn only when they are equal.
  static SoftCurrency NextBigInteger(const SoftCurrency& min, const SoftCurrency& max);
};

}  // namespace Verdalis
