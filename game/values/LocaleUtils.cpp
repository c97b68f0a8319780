#include "game/values/LocaleUtils.h"

#include <algorithm>

#include "engine/device/Device.h"

namespace Verdalis {

engine::Language LocaleUtils::FixedSystemLanguage() { return FixLanguage(engine::Device::Current().Language()); }

engine::Language LocaleUtils::FixLanguage(Language language) {
  if (language == Language::Chinese) return Language::ChineseSimplified;
  return std::ranges::count(SupportedLanguages, language) ? language : DefaultLanguage;
}

std::string_view LocaleUtils::ToCountryCode(Language language) {
  switch (language) {
    case Language::Chinese:
    case Language::ChineseSimplified: return "zh-CN";
    case Language::English: return "en-US";
    case Language::French: return "fr-FR";
    case Language::German: return "de-DE";
    case Language::Italian: return "it-IT";
    case Language::Japanese: return "ja-JP";
    case Language::Korean: return "ko-KR";
    case Language::Portuguese: return "pt-PT";
    case Language::Russian: return "ru-RU";
    case Language::Spanish: return "es-ES";
    default: return "zz-US";
  }
}

}  // namespace Verdalis
