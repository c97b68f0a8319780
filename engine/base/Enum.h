#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/TypeName.h"

namespace engine {

// The one table of an enumeration: its members in the order of declaration.
struct EnumInfo {
  struct Member {
    std::string_view Name;
    int32_t Value = 0;
  };

  std::string_view Name;
  std::vector<Member> Members;

  EnumInfo(std::string_view name, std::string_view members);
  const Member* Find(std::string_view name, bool ignoreCase) const;
  const Member* Find(int32_t value) const;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
  { EnumMembers(value) } -> std::convertible_to<std::string_view>;
};

template <NamedEnum E>
const EnumInfo& EnumOf() {
  static const EnumInfo info(TypeName<E>(), EnumMembers(E{}));
  return info;
}

// A name as written, then in any letter case; several names joined by commas, whose bits are put together; or a whole
// number, which may be one that no member has.
bool ParseEnum(const EnumInfo& info, std::string_view text, int32_t& value);
std::string PrintEnum(const EnumInfo& info, int32_t value);

template <NamedEnum E>
bool Parse(std::string_view text, E& value) {
  int32_t number = 0;
  if (!ParseEnum(EnumOf<E>(), text, number)) return false;
  value = static_cast<E>(number);
  return true;
}
template <NamedEnum E>
std::string Print(E value) {
  return PrintEnum(EnumOf<E>(), static_cast<int32_t>(value));
}

}  // namespace engine

// Declares an enumeration and its table in one list: ENUM(BoosterType, Unknown = -1, Income, Delivery)
#define ENUM(Type, ...)                      \
  enum class Type : int32_t { __VA_ARGS__ }; \
  constexpr std::string_view EnumMembers(Type) { return #__VA_ARGS__; }
// The same inside a class.
#define MEMBER_ENUM(Type, ...)               \
  enum class Type : int32_t { __VA_ARGS__ }; \
  friend constexpr std::string_view EnumMembers(Type) { return #__VA_ARGS__; }
