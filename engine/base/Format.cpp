#include "engine/base/Format.h"

#include <charconv>

namespace engine {

std::string FormatTexts(std::string_view pattern, std::initializer_list<std::string> arguments) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
      text += c;
      ++i;
      continue;
    }
    size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
    size_t index = 0;
    if (end != std::string_view::npos) {
      auto parsed = std::from_chars(pattern.data() + i + 1, pattern.data() + end, index);
      bool known = parsed.ec == std::errc() && parsed.ptr == pattern.data() + end && index < arguments.size();
      if (known) {
        text += arguments.begin()[index];
        i = end;
        continue;
      }
    }
    text += c;
  }
  return text;
}

}  // namespace engine
