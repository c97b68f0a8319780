/*
 * Answers every question about time from one shared state, in one of two modes. While running,
 * times are read from the machine's clocks; once stopped, they come from stored values that move
 * only by `Advance`, which `BeginFrame` also calls. The look-back is subtracted in both modes.
 */
#include "engine/base/Clock.h"

#include <ctime>

namespace engine::Clock {
namespace {

// Puts the start a millisecond before first use, so that time since the start begins at 0.001, not
// 0.
constexpr double FirstMoment = 0.001;

double Machine(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

struct State {
  float Scale = 1, Frame = 0;
  uint64_t Number = 0;
  bool Stopped = false;
  double Start = Machine(CLOCK_BOOTTIME) - FirstMoment;
  double SinceStart = FirstMoment;
  double Behind = 0;
  DateTime Utc;
  TimeSpan LocalOffset;
};

State& Now() {
  static State state;
  return state;
}

}  // namespace

float FrameSeconds() { return Now().Frame * Now().Scale; }
float UnscaledFrameSeconds() { return Now().Frame; }
uint64_t FrameNumber() { return Now().Number; }
double SinceStart() {
  return (Now().Stopped ? Now().SinceStart : Machine(CLOCK_BOOTTIME) - Now().Start) - Now().Behind;
}

DateTime UtcNow() {
  TimeSpan behind = TimeSpan::FromSeconds(Now().Behind);
  if (Now().Stopped) return Now().Utc - behind;
  timespec time{};
  clock_gettime(CLOCK_REALTIME, &time);
  // Ticks are 100 ns long: 1500 ns add 15.
  return DateTime{DateTime::FromUnixSeconds(time.tv_sec).Ticks + time.tv_nsec / 100} - behind;
}

DateTime LocalNow() {
  if (Now().Stopped) return UtcNow() + Now().LocalOffset;
  std::time_t seconds = std::time(nullptr);
  std::tm local{};
  localtime_r(&seconds, &local);
  return UtcNow() + TimeSpan{local.tm_gmtoff * TimeSpan::PerSecond};
}

void SetTimeScale(float scale) { Now().Scale = scale; }

void BeginFrame(float unscaledSeconds) {
  Now().Frame = unscaledSeconds;
  ++Now().Number;
  if (Now().Stopped) Advance(static_cast<double>(unscaledSeconds));
}

void Stop(DateTime utcNow, TimeSpan localOffset) {
  // Read before the flag is set; afterwards `SinceStart` would return the old stored value.
  Now().SinceStart = SinceStart();
  Now().Stopped = true;
  Now().Utc = utcNow;
  Now().LocalOffset = localOffset;
}

void Advance(double seconds) {
  Now().SinceStart += seconds;
  Now().Utc = Now().Utc + TimeSpan::FromSeconds(seconds);
}

void Run() {
  // Moves the start so that time goes on from where it stood: stopped at 12 with the machine at
  // 500, it becomes 488. The flag must still be set here.
  Now().Start = Machine(CLOCK_BOOTTIME) - SinceStart();
  Now().Stopped = false;
}

void LookBack(double seconds) { Now().Behind = seconds; }

}  // namespace engine::Clock
