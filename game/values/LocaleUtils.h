#pragma once

#include <array>
#include <string_view>

#include "engine/base/Platform.h"

namespace Verdalis {

// The languages that the game speaks.
class LocaleUtils {
 public:
  using Language = engine::Language;

  static constexpr Language DefaultLanguage = Language::English;
  // In the order in which the settings step through them.
  static constexpr std::array SupportedLanguages = {
      Language::Russian, Language::English, Language::ChineseSimplified, Language::Portuguese, Language::Spanish,
      Language::Italian, Language::French,  Language::Japanese,          Language::Korean,     Language::German};

  static Language FixedSystemLanguage();                     // the one for the device's
  static Language FixLanguage(Language language);            // the one for a player of that language
  static std::string_view ToCountryCode(Language language);  // "en-US"
};

}  // namespace Verdalis
