#pragma once

#include "game/values/SoftCurrency.h"

namespace Verdalis {

// How fast a machine is loaded and unloaded.
struct LoadingRate {
  SoftCurrency PerSecond;

  LoadingRate() = default;
  // A small storage is loaded by one a second: by less than that it would never be full.
  LoadingRate(const SoftCurrency& storageSize, float secondsForAll)
      : PerSecond(storageSize.IsZero() ? storageSize
                                       : SoftCurrency::Max(SoftCurrency::Divide(storageSize, secondsForAll), 1)) {}

  float SecondsFor(const SoftCurrency& load) const {
    return load.IsZero() ? 0 : SoftCurrency::DivideFloat(load, PerSecond);
  }
};

}  // namespace Verdalis
