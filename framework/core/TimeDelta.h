#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Time.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// How long something takes or lasts: durations of the configuration, countdowns, offline time.
// Made from a number it is a whole count of milliseconds, rounded half away from zero. Numbers that are too large, and
// sums that are, throw std::overflow_error; what is no number throws std::invalid_argument.
struct TimeDelta {
  engine::TimeSpan Span;

  static const TimeDelta Zero;
  static TimeDelta FromMsLong(int64_t milliseconds);
  static TimeDelta FromSec(float seconds);
  static TimeDelta FromMin(float minutes) { return FromSec(minutes * 60); }
  static TimeDelta FromHours(float hours) { return FromSec(hours * 60 * 60); }
  static TimeDelta FromValues(float days, float hours, float minutes, float seconds);
  static constexpr TimeDelta FromSpan(engine::TimeSpan span) { return {span}; }

  int64_t MsLong() const;  // without the fraction
  float Sec() const;
  float Minutes() const;
  float Hours() const;
  bool IsZero() const { return Span.Ticks == 0; }

  auto operator<=>(const TimeDelta&) const = default;
  TimeDelta operator+(TimeDelta other) const;
  TimeDelta operator-(TimeDelta other) const;
  TimeDelta operator*(float factor) const;  // exact to seven digits

  // Countdowns: "26:03:04", "1:02:03:04", and the one that fits.
  std::string Pretty() const;
  std::string PrettyWithDays() const;
  std::string PrettyAuto() const;
  std::string ToString() const;  // "(93784500)", in milliseconds

  // "1d 2h 3m 4.5s"; an absent part counts as 0, and so does a text without any.
  static std::string ToComplexString(TimeDelta delta);
  static bool TryParse(std::string_view text, TimeDelta& result);  // zero when it fails
  static std::string ToSecondsString(TimeDelta delta);             // "93784.5s"
};
inline constexpr TimeDelta TimeDelta::Zero{};

// As saved: whole milliseconds. The complex form is read too.
bool Parse(std::string_view text, TimeDelta& delta);
std::string Print(TimeDelta delta);

}  // namespace VQ::Utils
