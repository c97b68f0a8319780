#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Numbers.h"

namespace engine {

std::string FormatTexts(std::string_view pattern, std::initializer_list<std::string> arguments);

template <class T>
std::string FormatArgument(const T& value) {
  if constexpr (std::is_same_v<T, bool>)
    return value ? "True" : "False";
  else
    return Print(value);
}

// Puts the arguments in place of {0}, {1} …; "{{" is a brace. A placeholder without an argument stays as written, so
// that a report never fails on its own text. Whatever has a `Print` can be an argument.
template <class... A>
std::string Format(std::string_view pattern, const A&... arguments) {
  return FormatTexts(pattern, {FormatArgument(arguments)...});
}

}  // namespace engine
