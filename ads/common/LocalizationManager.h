#pragma once

#include "ads/common/AdCommonSettings.h"
#include "engine/base/Base.h"

namespace Tovarel::AdCommon {

// The few texts of the ad windows, in the system's language: one JSON object for each below
// "TovarelAdCommon/Locales". What a language lacks is said in English.
class LocalizationManager {
 public:
  using Table = engine::OrderedMap<std::string, std::string>;

  explicit LocalizationManager(const AdCommonSettings& settings);

  std::string GetLocalizedValueByKey(const std::string& key) const;  // empty when no language has it
  std::string Translate(const std::string& text) const;              // by its key; another text stays as it is
  // Of a table that has a text for each language.
  static std::string GetLocalizedValueFrom(const Table& texts, const std::string& defaultValue);
  void OverrideLanguage(engine::Language language);  // from now on, also after a restart

 private:
  Table Load(engine::Language language) const;
  const std::string* Find(const std::string& key) const;

  const AdCommonSettings& _settings;
  Table _texts, _english;
};

}  // namespace Tovarel::AdCommon
