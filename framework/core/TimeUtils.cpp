/*
 * Converts between calendar moments and counts since 1970, and words a measured interval as text.
 * Both ways from a count go through one range check, so they refuse the same moments, while the
 * ways back from a moment check nothing. The report reads the interval once, so all its parts
 * belong to the same instant even while the watch runs.
 */
#include "framework/core/TimeUtils.h"

#include <cmath>
#include <cstdio>
#include <stdexcept>

namespace VQ::Utils {
namespace {

using engine::DateTime;
using engine::TimeSpan;

DateTime SinceOrigin(int64_t count, int64_t ticksEach) {
  static const int64_t end = DateTime::Of(10000, 1, 1).Ticks;
  int64_t ticks = 0;
  // The limits are shifted by the epoch instead of adding it to `ticks` first, so the sum below
  // can't overflow.
  if (__builtin_mul_overflow(count, ticksEach, &ticks) || ticks < -DateTime::UnixEpoch ||
      ticks >= end - DateTime::UnixEpoch)
    throw std::out_of_range("The moment is not on the calendar");
  return {DateTime::UnixEpoch + ticks};
}

}  // namespace

int TimeUtils::GetDateTimeDay(DateTime time) {
  auto ticks = static_cast<double>((time - GetOriginTime()).Ticks);
  // The narrowing to float causes the early change of day: around day 20000 floats lie 1/512 of a
  // day apart, some 169 seconds, and the last half of that rounds up.
  return static_cast<int>(std::floor(static_cast<float>(ticks / static_cast<double>(TimeSpan::PerDay))));
}

DateTime TimeUtils::ConvertFromUnixTimestamp(int64_t seconds) { return SinceOrigin(seconds, TimeSpan::PerSecond); }

DateTime TimeUtils::ConvertFromUnixMsTimestamp(int64_t milliseconds) {
  return SinceOrigin(milliseconds, TimeSpan::PerMillisecond);
}

int64_t TimeUtils::ConvertToUnixMsTimestamp(DateTime time) {
  // Ticks are never negative, so dividing before the subtraction rounds down on both sides of 1970.
  return time.Ticks / TimeSpan::PerMillisecond - DateTime::UnixEpoch / TimeSpan::PerMillisecond;
}

std::string Benchmark::GetReport() const {
  int64_t ticks = GetInterval().Ticks;
  // Whole units, less what the next larger unit already shows: 61.5 seconds give 1 for the minutes
  // and 61 % 60 = 1 for the seconds.
  auto part = [ticks](int64_t unit, int64_t count) { return static_cast<int>(ticks / unit % count); };
  std::string text = _name + ": ";
  if (ticks >= TimeSpan::PerDay) text += std::to_string(ticks / TimeSpan::PerDay) + ".";
  char time[32];
  std::snprintf(time, sizeof(time), "%02d:%02d:%02d", part(TimeSpan::PerHour, 24), part(TimeSpan::PerMinute, 60),
                part(TimeSpan::PerSecond, 60));
  text += time;
  if (int fraction = part(1, TimeSpan::PerSecond); fraction != 0) {
    std::snprintf(time, sizeof(time), ".%07d", fraction);
    text += time;
  }
  return text;
}

}  // namespace VQ::Utils
