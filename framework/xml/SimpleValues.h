// How the plain values of a configuration stand in its attributes.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace VQ {

// Rounded to as many decimals as the format says, two without one.
struct FloatFormat {
  static constexpr int DefaultRound = 2;
  static float ParseValue(std::string_view value, std::string_view format);  // 0 for what is no number
  static std::string SerializeValue(float value, std::string_view format);
};

struct TimeDeltaFormat {
  static constexpr std::string_view Sec = "sec", Ms = "ms", Min = "min", Hr = "hr";
  static constexpr std::string_view Complex = "cmplx", ComplexSeconds = "cmplx_s";  // "1h 30m", "5400s"
  static constexpr int DefaultRound = 2;
  static float GetRoundValue(float value);
};

// Unreadable text gives the zero of the type.
void ParseSimpleValue(std::string_view text, std::string_view format, void* value, const engine::ValueType& type);

// The text that reads back as the value. None for moments before 1900, which stand for no date.
std::optional<std::string> SerializeSimpleValue(const void* value, std::string_view format,
                                                const engine::ValueType& type);

}  // namespace VQ
