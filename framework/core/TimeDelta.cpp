/*
 * Makes time spans from numbers and texts, calculates with them and writes them in several forms.
 * A span counts ticks of 100 nanoseconds. New spans and products go through FromMilliseconds,
 * which rounds to whole milliseconds and throws for what doesn't fit, while sums and differences
 * work on the ticks themselves. Print writes plain milliseconds, which Parse reads back besides
 * texts with units.
 */
#include "framework/core/TimeDelta.h"

#include <cctype>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace VQ::Utils {
namespace {

using engine::TimeSpan;

// The most whole milliseconds that 64 signed bits of ticks can hold, at 10,000 ticks each.
constexpr double LargestMilliseconds = 922'337'203'685'477;

TimeDelta FromMilliseconds(double milliseconds) {
  // Comparisons with NaN are false, so the range check below would let it through to the cast.
  if (std::isnan(milliseconds)) throw std::invalid_argument("A time span can't be made from what is not a number");
  // The cast cuts off the fraction, so half a millisecond is added away from zero: 2.5 becomes 3
  // and -2.5 becomes -3.
  milliseconds += milliseconds >= 0 ? 0.5 : -0.5;
  if (std::abs(milliseconds) > LargestMilliseconds) throw std::overflow_error("The time span is too long");
  return {{static_cast<int64_t>(milliseconds) * TimeSpan::PerMillisecond}};
}

double TotalSeconds(TimeDelta delta) { return static_cast<double>(delta.Span.Ticks) * 1e-7; }

// Each part keeps the sign of the whole.
struct Parts {
  int Days, Hours, Minutes, Seconds, Milliseconds;
  // Division and remainder cut toward zero, which gives each part its sign: -90 seconds are -1
  // minute and -30 seconds.
  explicit Parts(TimeDelta delta)
      : Days(static_cast<int>(delta.Span.Ticks / TimeSpan::PerDay)),
        Hours(delta.Span.Ticks / TimeSpan::PerHour % 24),
        Minutes(delta.Span.Ticks / TimeSpan::PerMinute % 60),
        Seconds(delta.Span.Ticks / TimeSpan::PerSecond % 60),
        Milliseconds(delta.Span.Ticks / TimeSpan::PerMillisecond % 1000) {}
};

std::string TwoDigits(int value) {
  std::string digits = std::to_string(std::abs(value));
  return (value < 0 ? "-" : "") + std::string(digits.size() < 2 ? 1 : 0, '0') + digits;
}

float TotalSeconds(float days, float hours, float minutes, float seconds) {
  return days * 24 * 60 * 60 + (hours * 60 * 60 + (minutes * 60 + seconds));
}

// The number in front of the first `unit`; 0 when there is none.
bool ParsePart(std::string_view text, char unit, float& value) {
  size_t end = text.find(unit);
  value = 0;
  if (end == std::string_view::npos) return true;
  // Walks back over digits and punctuation, but not over the symbols listed: for 'm', "1h30m"
  // gives 30. Each unit is searched for on its own, so their order in the text doesn't matter.
  size_t start = end;
  constexpr std::string_view symbols = "$+<=>^`|~";
  auto belongs = [&](unsigned char c) {
    return std::isdigit(c) || (std::ispunct(c) && symbols.find(static_cast<char>(c)) == symbols.npos);
  };
  while (start > 0 && belongs(text[start - 1])) --start;
  return engine::Parse(text.substr(start, end - start), value);
}

}  // namespace

TimeDelta TimeDelta::FromMsLong(int64_t milliseconds) { return FromMilliseconds(static_cast<double>(milliseconds)); }
TimeDelta TimeDelta::FromSec(float seconds) { return FromMilliseconds(static_cast<double>(seconds) * 1000); }
TimeDelta TimeDelta::FromValues(float days, float hours, float minutes, float seconds) {
  return FromSec(TotalSeconds(days, hours, minutes, seconds));
}

int64_t TimeDelta::MsLong() const { return Span.Ticks / TimeSpan::PerMillisecond; }
float TimeDelta::Sec() const { return static_cast<float>(TotalSeconds(*this)); }
float TimeDelta::Minutes() const { return static_cast<float>(static_cast<double>(Span.Ticks) * (1.0 / 6e8)); }
float TimeDelta::Hours() const { return static_cast<float>(static_cast<double>(Span.Ticks) * (1.0 / 3.6e10)); }

TimeDelta TimeDelta::operator+(TimeDelta other) const {
  TimeDelta sum;
  if (__builtin_add_overflow(Span.Ticks, other.Span.Ticks, &sum.Span.Ticks))
    throw std::overflow_error("The time span is too long");
  return sum;
}

TimeDelta TimeDelta::operator-(TimeDelta other) const {
  TimeDelta difference;
  if (__builtin_sub_overflow(Span.Ticks, other.Span.Ticks, &difference.Span.Ticks))
    throw std::overflow_error("The time span is too long");
  return difference;
}

TimeDelta TimeDelta::operator*(float factor) const {
  // The product is cut, not rounded: 3 ms times 0.5 is 1 ms. A float has 24 bits of precision, so
  // above 16,777,216 ms, some 4.7 hours, single milliseconds can get lost.
  return FromMilliseconds(std::trunc(static_cast<double>(static_cast<float>(MsLong()) * factor)));
}

std::string TimeDelta::Pretty() const {
  Parts parts(*this);
  // Days are counted into the hours: 25 hours are "25:00:00".
  return TwoDigits(parts.Days * 24 + parts.Hours) + ":" + TwoDigits(parts.Minutes) + ":" + TwoDigits(parts.Seconds);
}

std::string TimeDelta::PrettyWithDays() const {
  Parts parts(*this);
  return std::to_string(parts.Days) + ":" + TwoDigits(parts.Hours) + ":" + TwoDigits(parts.Minutes) + ":" +
         TwoDigits(parts.Seconds);
}

std::string TimeDelta::PrettyAuto() const { return Parts(*this).Days >= 1 ? PrettyWithDays() : Pretty(); }
std::string TimeDelta::ToString() const { return "(" + Print(*this) + ")"; }

std::string TimeDelta::ToComplexString(TimeDelta delta) {
  // Parts of zero are left out below, so a zero span would end as an empty text. 90,061,500 ms
  // become "1d 1h 1m 1.5s".
  if (delta.IsZero()) return "0s";
  Parts parts(delta);
  std::string text;
  for (auto [value, unit] : {std::pair(parts.Days, "d "), {parts.Hours, "h "}, {parts.Minutes, "m "}})
    if (value >= 1) text += std::to_string(value) + unit;
  float seconds = static_cast<float>(parts.Milliseconds) * 0.001f + static_cast<float>(parts.Seconds);
  if (seconds > 0) text += engine::Print(seconds) + "s";
  return std::string(engine::Trim(text));
}

std::string TimeDelta::ToSecondsString(TimeDelta delta) {
  return delta.IsZero() ? "0s" : engine::Print(TotalSeconds(delta)) + "s";
}

bool TimeDelta::TryParse(std::string_view text, TimeDelta& result) {
  // After a failure the result is Zero, whereas Parse below leaves its target untouched.
  result = Zero;
  float days, hours, minutes, seconds;
  if (text.empty() || !ParsePart(text, 'd', days) || !ParsePart(text, 'h', hours) || !ParsePart(text, 'm', minutes) ||
      !ParsePart(text, 's', seconds))
    return false;
  float total = TotalSeconds(days, hours, minutes, seconds);
  // The text comes from outside: one that is too long is no span.
  if (!(std::abs(static_cast<double>(total)) * 1000 < LargestMilliseconds)) return false;
  // Can't throw here: the check above keeps to the limit of FromMilliseconds, and a NaN total
  // fails its less-than too.
  result = FromSec(total);
  return true;
}

bool Parse(std::string_view text, TimeDelta& delta) {
  int64_t milliseconds = 0;
  TimeDelta parsed;
  // A bare whole number counts as milliseconds; only what isn't one is read with units.
  if (engine::Parse(text, milliseconds)) {
    // FromMilliseconds adds its 0.5 before it checks the limit, so the limit itself would throw.
    // Stopping 1 below it makes that a plain false.
    if (std::abs(static_cast<double>(milliseconds)) > LargestMilliseconds - 1) return false;
    parsed = TimeDelta::FromMsLong(milliseconds);
  } else if (!TimeDelta::TryParse(text, parsed)) {
    return false;
  }
  delta = parsed;
  return true;
}

std::string Print(TimeDelta delta) { return std::to_string(delta.MsLong()); }

}  // namespace VQ::Utils
