#include "game/ui/NumberTexts.h"

#include <charconv>
#include <cmath>

#include "engine/base/Numbers.h"

namespace Verdalis {

std::string PrintFixed(float value, int digits) {
  const double unit = std::pow(10.0, digits);
  const double rounded = std::round(engine::RoundTo(engine::ToDouble(value) * unit, 6)) / unit;
  char text[64];
  const auto end = std::to_chars(text, text + sizeof text, rounded + 0.0, std::chars_format::fixed, digits);
  return {text, end.ptr};
}

}  // namespace Verdalis
