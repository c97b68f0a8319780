#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// A span of time in ticks of 100 nanoseconds.
struct TimeSpan {
  static constexpr int64_t PerMillisecond = 10'000;
  static constexpr int64_t PerSecond = 10'000'000;
  static constexpr int64_t PerMinute = 60 * PerSecond;
  static constexpr int64_t PerHour = 60 * PerMinute;
  static constexpr int64_t PerDay = 24 * PerHour;

  int64_t Ticks = 0;

  static TimeSpan FromSeconds(double seconds) { return {static_cast<int64_t>(seconds * PerSecond)}; }
  double Seconds() const { return static_cast<double>(Ticks) / PerSecond; }
  auto operator<=>(const TimeSpan&) const = default;
  TimeSpan operator+(TimeSpan other) const { return {Ticks + other.Ticks}; }
  TimeSpan operator-(TimeSpan other) const { return {Ticks - other.Ticks}; }
};

// A moment on the calendar in ticks since the start of the year 1. It knows no time zone.
struct DateTime {
  static constexpr int64_t UnixEpoch = 621'355'968'000'000'000;

  int64_t Ticks = 0;

  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static DateTime FromUnixSeconds(int64_t seconds) { return {UnixEpoch + seconds * TimeSpan::PerSecond}; }
  int64_t UnixSeconds() const;  // rounded down

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const;
  int Minute() const;
  int Second() const;
  DateTime Date() const { return {Ticks - Ticks % TimeSpan::PerDay}; }

  auto operator<=>(const DateTime&) const = default;
  TimeSpan operator-(DateTime other) const { return {Ticks - other.Ticks}; }
  DateTime operator+(TimeSpan span) const { return {Ticks + span.Ticks}; }
  DateTime operator-(TimeSpan span) const { return {Ticks - span.Ticks}; }
};

// "yyyy-MM-dd HH-mm" or "yyyy-MM-dd", exactly; printed with seconds: "yyyy-MM-dd HH:mm:ss".
bool Parse(std::string_view text, DateTime& value);
std::string Print(DateTime value);

}  // namespace engine
