// Texts for messages and logs. Positions and lengths count UTF-16 units.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Numbers.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils::Text {

// Short, printable excerpts: "[70-170]: '...text...'".
namespace StringFormatter {

std::string GetPartAround(std::string_view text, int centerIndex, int scopeSize = 50);
std::string GetPartAtStart(std::string_view text, int length = 100);  // the unit at `length` included
// From `from` to `to`, both included, as far as the text goes. "internal_error" when it starts behind the text.
std::string GetSpan(std::string_view text, int from, int to);

}  // namespace StringFormatter

namespace StringComparator {

struct Result {
  bool Equal = true;
  std::string Message;  // the first difference

  static Result AsEqual() { return {}; }
  static Result AsNotEqual(std::string message);  // writes it to the console too
};
Result Compare(std::optional<std::string_view> expected, std::optional<std::string_view> actual,
               bool ignoreCase = true);

}  // namespace StringComparator

namespace StringSanitizer {

// Without the units that can't stand in XML: control characters and halves of pairs that stand alone. Each is reported.
std::optional<std::u16string> Sanitize(std::optional<std::u16string_view> unsafeInput, std::string_view context = {});

}  // namespace StringSanitizer
}  // namespace VQ::Utils::Text

namespace VQ::Utils::Extensions {

class BoolExtensions {
 public:
  static std::string ToStringLowerCase(bool value) { return engine::Print(value); }
};

class StringExtensions {
 public:
  static std::string StripQuotes(std::string text);  // both kinds, wherever they stand
};

}  // namespace VQ::Utils::Extensions
