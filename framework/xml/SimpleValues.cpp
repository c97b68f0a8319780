/*
 * Turns plain values into attribute texts and back. ParseSimpleValue and SerializeSimpleValue
 * choose a path by the type: floats and time spans have their own readers and writers, dates their
 * own writer, enums a strict reader, and the rest goes to the type's Parse and Print. The format
 * means something else on each path: a number of decimals for a float, a unit for a time span, a
 * letter pattern for a written date.
 */
#include "framework/xml/SimpleValues.h"

#include "framework/core/BaseEnumFactory.h"
#include "framework/core/TimeDelta.h"

namespace VQ {
namespace {

// "3" gives 3 and "20" is cut to 15; "-1" or a text that is no number gives DefaultRound.
int ParseRoundFormat(std::string_view format) {
  int digits = 0;
  return engine::Parse(format, digits) && digits >= 0 ? std::min(digits, 15) : FloatFormat::DefaultRound;
}

// Failure is not reported: the 0 set beforehand stands for it, and callers can't tell it from a
// written 0.
float ParseFloat(std::string_view text) {
  float number = 0;
  engine::Parse(text, number);
  return number;
}

TimeDelta ParseTimeDelta(std::string_view text, std::string_view format) {
  using Format = TimeDeltaFormat;
  TimeDelta delta;
  // One parser reads both notations, so the two formats differ only in printing.
  if (format == Format::Complex || format == Format::ComplexSeconds) {
    TimeDelta::TryParse(text, delta);
    return delta;
  }
  // Rounding comes before the unit is applied: "1.239" in minutes is 1.24 minutes.
  float number = Format::GetRoundValue(ParseFloat(text));
  if (format.empty() || format == Format::Sec) return TimeDelta::FromSec(number);
  // Cuts off what the rounding left: "1.99" gives 1 ms, but "1.999" was already rounded to 2 and
  // gives 2 ms.
  if (format == Format::Ms) return TimeDelta::FromMsLong(std::llrint(std::trunc(number)));
  // Whatever format is not named above counts as hours.
  return format == Format::Min ? TimeDelta::FromMin(number) : TimeDelta::FromHours(number);
}

// A span of 5400 seconds prints as 5400 for "sec", 90 for "min" and 1.5 for "hr".
std::string PrintTimeDelta(TimeDelta delta, std::string_view format) {
  using Format = TimeDeltaFormat;
  if (format == Format::Complex) return TimeDelta::ToComplexString(delta);
  if (format == Format::ComplexSeconds) return TimeDelta::ToSecondsString(delta);
  if (format == Format::Ms) return engine::Print(delta.MsLong());
  if (format.empty() || format == Format::Sec) return engine::Print(Format::GetRoundValue(delta.Sec()));
  return engine::Print(Format::GetRoundValue(format == Format::Min ? delta.Minutes() : delta.Hours()));
}

// The pattern's letters yyyy, MM, dd, HH and mm.
std::string PrintDate(engine::DateTime date, std::string_view format) {
  std::string text(format.empty() ? "yyyy-MM-dd HH-mm" : format);
  for (auto [letters, number] : {std::pair("yyyy", date.Year()),
                                 {"MM", date.Month()},
                                 {"dd", date.Day()},
                                 {"HH", date.Hour()},
                                 {"mm", date.Minute()}}) {
    std::string digits = engine::Print(number);
    // Pads with zeros to the length of the letters: month 3 becomes "03". The min keeps the
    // unsigned subtraction from wrapping when the number is longer than its letters.
    digits.insert(0, std::strlen(letters) - std::min(digits.size(), std::strlen(letters)), '0');
    text = engine::Replace(std::move(text), letters, digits);
  }
  return text;
}

// Only the exact name or a plain number: a slip in a configuration is to be found, not to be guessed at.
bool ParseMember(std::string_view text, void* value, const engine::ValueType& type) {
  std::string_view trimmed = engine::Trim(text);
  // Skips leading signs, then wants nothing but digits. This only sifts, since type.Parse below
  // still has to accept the text.
  bool isNumber = !trimmed.empty() &&
                  trimmed.find_first_not_of("0123456789", trimmed.find_first_not_of("+-")) == std::string_view::npos;
  if ((type.Members()->Find(trimmed, false) || isNumber) && type.Parse(trimmed, value)) return true;
  Log::TraceException(EnumParseException(text, type.Name, nullptr), true);
  return false;
}

}  // namespace

float FloatFormat::ParseValue(std::string_view value, std::string_view format) {
  return static_cast<float>(engine::RoundTo(ParseFloat(value), ParseRoundFormat(format)));
}

std::string FloatFormat::SerializeValue(float value, std::string_view format) {
  return engine::Print(engine::RoundTo(value, ParseRoundFormat(format)));
}

float TimeDeltaFormat::GetRoundValue(float value) { return static_cast<float>(engine::RoundTo(value, DefaultRound)); }

void ParseSimpleValue(std::string_view text, std::string_view format, void* value, const engine::ValueType& type) {
  bool parsed = true;
  // Types are told apart by address, which relies on ValueTypeOf giving the same object for a type
  // each time.
  if (&type == &engine::ValueTypeOf<float>()) {
    *static_cast<float*>(value) = FloatFormat::ParseValue(text, format);
  } else if (&type == &engine::ValueTypeOf<TimeDelta>()) {
    try {
      *static_cast<TimeDelta*>(value) = ParseTimeDelta(text, format);
    } catch (const std::overflow_error&) {
      // A span too large for TimeDelta ends as the zero of the type, like unreadable text.
      parsed = false;
    }
  } else {
    parsed = type.Shape == engine::ValueShape::Enum ? ParseMember(text, value, type) : type.Parse(text, value);
  }
  // Overwrites the old value with a freshly made one, so a failed read does not leave the former
  // content in place.
  if (!parsed) type.Assign(value, type.Make().get());
}

std::optional<std::string> SerializeSimpleValue(const void* value, std::string_view format,
                                                const engine::ValueType& type) {
  if (&type == &engine::ValueTypeOf<float>())
    return FloatFormat::SerializeValue(*static_cast<const float*>(value), format);
  if (&type == &engine::ValueTypeOf<TimeDelta>()) return PrintTimeDelta(*static_cast<const TimeDelta*>(value), format);
  if (&type == &engine::ValueTypeOf<engine::DateTime>()) {
    auto date = *static_cast<const engine::DateTime*>(value);
    if (date.Year() < 1900) return {};
    return PrintDate(date, format);
  }
  return type.Print(value);
}

}  // namespace VQ
