#pragma once

#include <limits>
#include <utility>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils::Extensions {

// Numbers from texts that people or other programs wrote; 0 for what is none. The machine's language doesn't matter.
class ParsingExtensions {
 public:
  static bool TrySafeParseToInt(std::string_view text, int32_t& result) { return TryParse(text, result); }
  static bool TrySafeParseToLong(std::string_view text, int64_t& result) { return TryParse(text, result); }
  // Also "NaN", "Infinity" and "-Infinity".
  static bool TrySafeParseToFloat(std::string_view text, float& result) {
    using Limits = std::numeric_limits<float>;
    for (auto [name, value] : {std::pair<std::string_view, float>{"NaN", Limits::quiet_NaN()},
                               {"Infinity", Limits::infinity()},
                               {"-Infinity", -Limits::infinity()}})
      if (engine::Trim(text) == name) {
        result = value;
        return true;
      }
    return TryParse(text, result);
  }

 private:
  template <class T>
  static bool TryParse(std::string_view text, T& result) {
    result = 0;
    return engine::Parse(text, result);
  }
};

}  // namespace VQ::Utils::Extensions
