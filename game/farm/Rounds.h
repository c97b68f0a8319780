#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Verdalis {

// How many rounds end in that time, and what is left then. A round ends when its time has passed, not when it is
// reached, which is how the timers of a single step count.
struct Rounds {
  int64_t Count = 0;
  float Rest = 0;

  Rounds(float passed, float duration, int64_t most = INT32_MAX) {
    if (duration > 0)
      Count =
          static_cast<int64_t>(std::clamp(std::ceil(double{passed} / duration) - 1, 0.0, static_cast<double>(most)));
    Rest = static_cast<float>(passed - static_cast<double>(Count) * duration);
  }
};

}  // namespace Verdalis
