#pragma once

#include "framework/core/CustomTimer.h"

namespace Verdalis {

// Times what a machine is doing just now.
class StepTimer final : public VQ::CustomTimer {
 public:
  using CustomTimer::CustomTimer;

  // What is over when a step ends counts for the next one, which may be shorter still.
  float Progress() const { return Interval() == 0 ? 1 : std::min(Timer() / Interval(), 1.0F); }
  // The step goes on where it is, in its new time.
  void Stretch(float newInterval) {
    Reset(Interval() == 0 ? newInterval : Timer() * (newInterval / Interval()), newInterval);
  }
};

}  // namespace Verdalis
