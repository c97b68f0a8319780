#include "game/state/LocaleController.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/events/ApplicationEvents.h"
#include "game/state/LatestConfig.h"
#include "game/values/FontHolder.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

constexpr std::string_view TimeHours = "Common.TimeHours", TimeMinutes = "Common.TimeMinutes";

// What stands where a text is missing.
const std::string& NoText() {
  static const std::string text = "---";
  return text;
}

// Whether every placeholder of the text has its argument.
bool CanFormat(std::string text, size_t argumentCount) {
  text = engine::Replace(engine::Replace(std::move(text), "{{", ""), "}}", "");
  for (size_t i = 0; i < argumentCount; ++i) text = engine::Replace(std::move(text), engine::Format("{{{0}}", i), "");
  return text.find_first_of("{}") == std::string::npos;
}

}  // namespace

LocaleController::LocaleController(IGameState& owner, VQ::IConfigsLoader& configsLoader)
    : BaseStateController(owner), _configsLoader(configsLoader) {}

void LocaleController::SetCurrentLocale(engine::Language language) {
  _currentLocale = LocaleUtils::FixLanguage(language);
  ReloadCurrentLocale();
  VQ::EventManager::Fire(Events::Settings_LanguageChanged{_currentLocale});
  Owner().Save();
}

const std::string& LocaleController::Trans(std::string_view stringId) const {
  const std::string* text = Find(stringId);
  return text ? *text : NoText();
}

const std::string& LocaleController::TransWithFallback(std::initializer_list<std::string_view> stringIds) const {
  for (std::string_view each : stringIds)
    if (const std::string* text = Find(each)) return *text;
  return NoText();
}

std::string LocaleController::TransFormat(std::string_view stringId,
                                          std::initializer_list<std::string> arguments) const {
  const std::string& text = Trans(stringId);
  if (CanFormat(text, arguments.size())) return engine::FormatTexts(text, arguments);
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Locale, "LocaleController.TransFormat({0}) Format error: {1}", stringId,
                            text);
  return NoText();
}

std::string LocaleController::FormatTimeMinutes(VQ::TimeDelta time) const {
  int64_t minutes = time.MsLong() / 60'000;
  if (minutes < 60) return engine::Print(minutes) + Trans(TimeMinutes);
  std::string hours = engine::Print(minutes / 60) + Trans(TimeHours);
  if (minutes %= 60; minutes == 0) return hours;
  return hours + (minutes < 10 ? " 0" : " ") + engine::Print(minutes) + Trans(TimeMinutes);
}

void LocaleController::Load(VQ::XmlNode node) {
  _currentLocale = LocaleUtils::FixLanguage(VQ::GetAttrValue(node, "current_locale", _currentLocale));
}

void LocaleController::Save(VQ::XmlElement element) { VQ::AddAttrValue(element, "current_locale", _currentLocale); }

void LocaleController::PostLoad() {
  std::string language = engine::Print(LocaleUtils::DefaultLanguage);
  if (auto texts = _configsLoader.GetEmbedded<LocaleConfig>(language))
    _defaultTexts = std::move(texts);
  else
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Locale,
                              "LocaleController.ReloadDefaultLocale(). Loading embedded locale fail! {0}", language);
  ReloadCurrentLocale();
}

const std::string* LocaleController::Find(std::string_view stringId) const {
  const auto& texts = (_currentTexts->Translations.empty() ? _defaultTexts : _currentTexts)->Translations;
  auto found = texts.find(std::string(stringId));
  return found == texts.end() || found->second.empty() ? nullptr : &found->second;
}

bool LocaleController::HasTexts(engine::Language language) const {
  return !LatestConfig<LocaleConfig>(_configsLoader, engine::Print(language))->Translations.empty();
}

void LocaleController::ReloadCurrentLocale() {
  _currentTexts = LatestConfig<LocaleConfig>(_configsLoader, CurrentLocaleString());
  FontHolder::UpdateFontSettings(_currentLocale);
}

}  // namespace Verdalis
