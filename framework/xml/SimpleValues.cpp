#include "framework/xml/SimpleValues.h"

#include "framework/core/BaseEnumFactory.h"
#include "framework/core/TimeDelta.h"

namespace VQ {
namespace {

int ParseRoundFormat(std::string_view format) {
  int digits = 0;
  return engine::Parse(format, digits) && digits >= 0 ? std::min(digits, 15) : FloatFormat::DefaultRound;
}

float ParseFloat(std::string_view text) {
  float number = 0;
  engine::Parse(text, number);
  return number;
}

TimeDelta ParseTimeDelta(std::string_view text, std::string_view format) {
  using Format = TimeDeltaFormat;
  TimeDelta delta;
  if (format == Format::Complex || format == Format::ComplexSeconds) {
    TimeDelta::TryParse(text, delta);
    return delta;
  }
  float number = Format::GetRoundValue(ParseFloat(text));
  if (format.empty() || format == Format::Sec) return TimeDelta::FromSec(number);
  if (format == Format::Ms) return TimeDelta::FromSec(std::trunc(number) / 1000);
  return format == Format::Min ? TimeDelta::FromMin(number) : TimeDelta::FromHours(number);
}

// Only the exact name or a plain number: a slip in a configuration is to be found, not to be guessed at.
bool ParseMember(std::string_view text, void* value, const engine::ValueType& type) {
  std::string_view trimmed = engine::Trim(text);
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
  if (&type == &engine::ValueTypeOf<float>()) {
    *static_cast<float*>(value) = FloatFormat::ParseValue(text, format);
  } else if (&type == &engine::ValueTypeOf<TimeDelta>()) {
    try {
      *static_cast<TimeDelta*>(value) = ParseTimeDelta(text, format);
    } catch (const std::overflow_error&) {
      parsed = false;
    }
  } else {
    parsed = type.Shape == engine::ValueShape::Enum ? ParseMember(text, value, type) : type.Parse(text, value);
  }
  if (!parsed) type.Assign(value, type.Make().get());
}

}  // namespace VQ
