/*
 * Builds an enumeration's table from the text of its declaration and converts between values and
 * text with it. Parsing accepts numbers or names, and printing falls back to the number.
 */
#include "engine/base/Enum.h"

#include <charconv>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace engine {

EnumInfo::EnumInfo(std::string_view name, std::string_view members) : Name(name) {
  int32_t next = 0;
  for (std::string_view part : Split(members, ',')) {
    size_t equals = part.find('=');
    if (equals != std::string_view::npos) Parse(part.substr(equals + 1), next);
    // Counts on as the language does: "Unknown = -1, Income, Delivery" gives -1, 0, 1. Names are
    // views, so the declaration's text must outlive the table.
    if (std::string_view member = Trim(part.substr(0, equals)); !member.empty()) Members.push_back({member, next++});
  }
}

const EnumInfo::Member* EnumInfo::Find(std::string_view name, bool ignoreCase) const {
  for (const Member& member : Members)
    if (ignoreCase ? EqualsIgnoringCase(member.Name, name) : member.Name == name) return &member;
  return nullptr;
}

const EnumInfo::Member* EnumInfo::Find(int32_t value) const {
  for (const Member& member : Members)
    if (member.Value == value) return &member;
  return nullptr;
}

bool ParseEnum(const EnumInfo& info, std::string_view text, int32_t& value) {
  text = Trim(text);
  if (!text.empty() && (text[0] == '-' || text[0] == '+' || (text[0] >= '0' && text[0] <= '9'))) {
    // `from_chars` takes a minus but no plus.
    if (text[0] == '+') text.remove_prefix(1);
    int32_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number that fits: "3x" fails and leaves `value` alone.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = number;
    return true;
  }
  int32_t joined = 0;
  for (std::string_view part : Split(text, ',')) {
    const EnumInfo::Member* member = info.Find(Trim(part), false);
    // Exact spelling goes first, so names that differ only in case stay distinct.
    if (!member) member = info.Find(Trim(part), true);
    if (!member) return false;
    // Members 1 and 4 give 5, which `PrintEnum` writes as "5" unless a member has that value.
    joined |= member->Value;
  }
  value = joined;
  return true;
}

std::string PrintEnum(const EnumInfo& info, int32_t value) {
  const EnumInfo::Member* member = info.Find(value);
  return member ? std::string(member->Name) : Print(value);
}

}  // namespace engine
