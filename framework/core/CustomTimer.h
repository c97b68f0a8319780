#pragma once

#include "engine/base/Clock.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// Counts up to its interval again and again. Its owner advances it once a frame; it fires at most once a call and keeps
// the surplus.
class CustomTimer {
 public:
  explicit CustomTimer(float interval) : _interval(interval) {}
  explicit CustomTimer(engine::TimeSpan interval) : CustomTimer(static_cast<float>(interval.Seconds())) {}

  float Timer() const { return static_cast<float>(_timer); }
  float Interval() const { return _interval; }

  void Reset() { _timer = 0; }
  void Reset(float newInterval) { Reset(0, newInterval); }
  void Reset(float newTimer, float newInterval) {
    _timer = static_cast<double>(newTimer);
    _interval = newInterval;
  }
  void Reset(float newTimer, engine::TimeSpan newInterval) {
    Reset(newTimer, static_cast<float>(newInterval.Seconds()));
  }

  bool Tick(float delta) {
    _timer += static_cast<double>(delta);
    bool fires = Timer() > _interval;
    if (fires) _timer -= static_cast<double>(_interval);
    return fires;
  }
  bool DeltaTick() { return Tick(engine::Clock::FrameSeconds()); }
  bool UnscaledDeltaTick() { return Tick(engine::Clock::UnscaledFrameSeconds()); }

 private:
  double _timer = 0;  // frames are short: after hours a float would no longer grow by one
  float _interval;
};

}  // namespace VQ::Utils
