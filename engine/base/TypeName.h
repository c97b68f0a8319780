#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

// The name that the compiler gives a type, with its namespaces: "Verdalis::Events::FieldUpgraded".
template <class T>
constexpr std::string_view FullTypeName() {
  constexpr std::string_view text = __PRETTY_FUNCTION__;
  constexpr std::string_view start = "T = ";
  constexpr size_t from = text.find(start) + start.size();
  return text.substr(from, text.find_first_of(";]", from) - from);
}

// Drops the namespaces and enclosing classes, also when template arguments follow: "FieldUpgraded".
constexpr std::string_view ShortName(std::string_view fullName) {
  size_t end = fullName.find('<');
  size_t colon = fullName.substr(0, end).rfind("::");
  return colon == std::string_view::npos ? fullName : fullName.substr(colon + 2);
}

template <class T>
constexpr std::string_view TypeName() {
  return ShortName(FullTypeName<T>());
}

std::string FullTypeName(const std::type_info& type);
std::string TypeName(const std::type_info& type);

}  // namespace engine
