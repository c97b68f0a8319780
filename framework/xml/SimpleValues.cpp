#include "framework/xml/SimpleValues.h"

namespace VQ {
namespace {

int ParseRoundFormat(std::string_view format) {
  int digits = 0;
  return !format.empty() && engine::Parse(format, digits) && digits >= 0 ? std::min(digits, 15)
                                                                         : FloatFormat::DefaultRound;
}

}  // namespace

float FloatFormat::ParseValue(std::string_view value, std::string_view format) {
  float number = 0;
  engine::Parse(value, number);
  return static_cast<float>(engine::RoundTo(number, ParseRoundFormat(format)));
}

std::string FloatFormat::SerializeValue(float value, std::string_view format) {
  return engine::Print(engine::RoundTo(value, ParseRoundFormat(format)));
}

float TimeDeltaFormat::GetRoundValue(float value) { return static_cast<float>(engine::RoundTo(value, DefaultRound)); }

bool ParseSimpleValue(std::string_view text, std::string_view format, void* value, const engine::ValueType& type) {
  if (*type.Type == typeid(float))
    *static_cast<float*>(value) = FloatFormat::ParseValue(text, format);
  else if (!type.Parse(text, value))
    type.Assign(value, type.Make().get());
  return true;
}

}  // namespace VQ
