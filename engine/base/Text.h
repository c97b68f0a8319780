#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string Replace(std::string text, std::string_view what, std::string_view with);
// Letter case is that of the Latin letters without accents.
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

// Texts are UTF-8. Bad bytes, and halves of pairs that stand alone, become U+FFFD.
std::u32string ToUtf32(std::string_view text);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u32string_view text);
std::string ToUtf8(std::u16string_view text);
std::string RepairUtf8(std::string_view text);

}  // namespace engine
