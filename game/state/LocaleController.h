#pragma once

#include <functional>

#include "framework/core/TimeDelta.h"
#include "game/configs/LocaleConfig.h"
#include "game/state/BaseStateController.h"
#include "game/values/LocaleUtils.h"

namespace Verdalis {

// The game's language and its texts. English stands in only as long as the language has no texts at all.
class LocaleController final : public BaseStateController {
 public:
  // `configsLoader`: without the variants of tests.
  LocaleController(IGameState& owner, VQ::IConfigsLoader& configsLoader);

  engine::Language CurrentLocale() const { return _currentLocale; }
  void SetCurrentLocale(engine::Language language);  // or the one that the game speaks in its place
  std::string CurrentLocaleString() const { return engine::Print(_currentLocale); }
  bool HasTexts(engine::Language language) const;  // of its own; others are shown in English

  const std::string& Trans(std::string_view stringId) const;  // "---" without a text
  bool CanTrans(std::string_view stringId) const { return Find(stringId) != nullptr; }
  const std::string& TransWithFallback(std::string_view stringId, std::string_view fallbackStringId) const {
    return TransWithFallback({stringId, fallbackStringId});
  }
  // Of the first one that has a text.
  const std::string& TransWithFallback(std::initializer_list<std::string_view> stringIds) const;
  // With the arguments in place of {0}, {1} …; "---" for a text that asks for more of them.
  template <class... A>
  std::string TransFormat(std::string_view stringId, const A&... arguments) const {
    return TransFormat(stringId, {engine::FormatArgument(arguments)...});
  }
  std::string FormatTimeMinutes(VQ::TimeDelta time) const;  // "45m", "2h", "2h 05m"

  void Load(VQ::XmlNode node) override;
  void PostLoad() override;
  void Save(VQ::XmlElement element) override;
  void TryRefreshConfig() override { ReloadCurrentLocale(); }

 private:
  std::string TransFormat(std::string_view stringId, std::initializer_list<std::string> arguments) const;
  const std::string* Find(std::string_view stringId) const;
  void ReloadCurrentLocale();

  VQ::IConfigsLoader& _configsLoader;
  engine::Language _currentLocale = LocaleUtils::FixedSystemLanguage();
  std::shared_ptr<const LocaleConfig> _defaultTexts = std::make_shared<LocaleConfig>();
  std::shared_ptr<const LocaleConfig> _currentTexts = _defaultTexts;
};

}  // namespace Verdalis
