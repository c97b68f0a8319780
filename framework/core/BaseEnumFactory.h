#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Platform.h"
#include "framework/core/WrapperException.h"
#include "framework/log/Log.h"

namespace VQ {
namespace Utils::Exceptions {

class EnumParseException : public WrapperExceptionOf<EnumParseException> {
 public:
  EnumParseException(std::string_view text, std::string_view enumName, engine::ExceptionPtr inner);
};

}  // namespace Utils::Exceptions

namespace Utils {

// The values and texts of one enumeration. Where the project has a legacy name for a member, that is its text.
class EnumTexts {
 public:
  static const EnumTexts& Of(const engine::EnumInfo& info, std::string_view fullName);

  bool TryParse(std::string_view text, int32_t& value, bool silent) const;
  std::string ConvertToString(int32_t value) const;
  const std::vector<int32_t>& Values() const { return _values; }
  const std::vector<std::string>& Names() const { return _names; }

 private:
  explicit EnumTexts(const engine::EnumInfo& info);
  std::vector<std::string> TakeLegacyNames(std::string_view fullName);  // gives what is wrong with them

  const engine::EnumInfo& _info;
  std::vector<int32_t> _values;
  std::vector<std::string> _names;
};

// Turns the values of an enumeration into text and back; what can't be read is reported and gives the default.
// A concrete factory is one line: using BoosterTypeFactory = VQ::BaseEnumFactory<BoosterType>;
template <engine::NamedEnum E>
class BaseEnumFactory {
 public:
  static constexpr E DefaultValue{};

  // The text of a member, its name in any letter case, several joined by commas, or a number.
  static bool TryParse(std::string_view text, E& result, E def = DefaultValue, bool silent = false) {
    int32_t value = 0;
    bool parsed = Texts().TryParse(text, value, silent);
    result = parsed ? static_cast<E>(value) : def;
    return parsed;
  }
  static E Parse(std::string_view text, E def = DefaultValue) {
    E result;
    TryParse(text, result, def);
    return result;
  }
  static std::string ConvertToString(E value) { return Texts().ConvertToString(static_cast<int32_t>(value)); }

  // Ascending, negative ones last.
  static const std::vector<E>& GetValues() {
    static const std::vector<E> values = [] {
      std::vector<E> all;
      for (int32_t value : Texts().Values()) all.push_back(static_cast<E>(value));
      return all;
    }();
    return values;
  }
  static const std::vector<std::string>& GetNames() { return Texts().Names(); }

 private:
  static const EnumTexts& Texts() { return EnumTexts::Of(engine::EnumOf<E>(), engine::FullTypeName<E>()); }
};

using LogTypeFactory = BaseEnumFactory<engine::LogType>;
using SystemLanguageFactory = BaseEnumFactory<engine::Language>;

}  // namespace Utils
}  // namespace VQ
