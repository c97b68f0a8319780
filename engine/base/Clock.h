#pragma once

#include "engine/base/Time.h"

namespace engine {

// The one source of time. In a window it follows the machine; after `Stop` only frames and `Advance` move it, so that
// tests and headless runs decide what time it is.
namespace Clock {

float FrameSeconds();          // of the running frame, times the time scale
float UnscaledFrameSeconds();  // as the clock on the wall sees it
uint64_t FrameNumber();
double SinceStart();  // never 0, goes on during a pause and while the machine sleeps
DateTime UtcNow();
DateTime LocalNow();

void SetTimeScale(float scale);

void BeginFrame(float unscaledSeconds);  // the frame loop's
void Stop(DateTime utcNow, TimeSpan localOffset = {});
void Advance(double seconds);   // a stopped clock only
void Run();                     // follow the machine again
void LookBack(double seconds);  // shows the past by that much until told 0, for those who hear late of a moment

}  // namespace Clock

class Stopwatch {
 public:
  double Seconds() const { return Clock::SinceStart() - _start; }
  void Restart() { _start = Clock::SinceStart(); }

 private:
  double _start = Clock::SinceStart();
};

}  // namespace engine
