#pragma once

#include "framework/core/TimeDelta.h"

namespace engine {
class Fields;
}

namespace Verdalis {

// One of the timers that count the time spent in the game.
struct TimeBlockState {
  engine::DateTime StartTime;
  VQ::TimeDelta SpendInApp;
  engine::DateTime LastInAppTimerUpdateTime;  // not saved: the time while the game was closed doesn't count
  void Describe(engine::Fields& f);
};

// A part of an absence and what the income in it is multiplied by. Those who credit it cut it up in place.
struct BoostedTimeDelta {
  int Multiplier = 1;
  VQ::TimeDelta Time;
};

}  // namespace Verdalis
