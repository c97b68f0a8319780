#include "ads/common/LocalizationManager.h"

#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/files/SettingsStore.h"
#include "framework/core/Json.h"

namespace Tovarel::AdCommon {
namespace {

constexpr std::string_view OverrideLanguageKey = "Tovarel.ZephrinAdNetwork.OverrideLanguage";

engine::Language CurrentLanguage() {
  auto language = engine::Language::Unknown;
  engine::Parse(engine::SettingsStore::GetText(OverrideLanguageKey), language);
  return language == engine::Language::Unknown ? engine::Device::Current().Language() : language;
}

}  // namespace

LocalizationManager::LocalizationManager(const AdCommonSettings& settings)
    : _settings(settings), _texts(Load(CurrentLanguage())), _english(Load(engine::Language::English)) {}

const std::string* LocalizationManager::Find(const std::string& key) const {
  const std::string* text = _texts.Find(key);
  return text ? text : _english.Find(key);
}

std::string LocalizationManager::Translate(const std::string& text) const {
  const std::string* translated = Find(text);
  return translated ? *translated : text;
}

std::string LocalizationManager::GetLocalizedValueByKey(const std::string& key) const {
  if (const std::string* text = Find(key)) return *text;
  _settings.LogWarning("Tovarel.LocalizationManager.GetLocalizedValueByKey: key = {0}, language = {1}, not found", key,
                       CurrentLanguage());
  return {};
}

std::string LocalizationManager::GetLocalizedValueFrom(const Table& texts, const std::string& defaultValue) {
  const std::string* text = texts.Find(engine::Print(CurrentLanguage()));
  return text ? *text : defaultValue;
}

void LocalizationManager::OverrideLanguage(engine::Language language) {
  engine::SettingsStore::SetText(OverrideLanguageKey, engine::Print(language));
  _texts = Load(language);
}

LocalizationManager::Table LocalizationManager::Load(engine::Language language) const {
  const std::string name = "TovarelAdCommon/Locales/" + engine::Print(language);
  const std::filesystem::path path = engine::Files::FindResource(name, engine::ResourceKind::Text);
  if (path.empty()) return {};
  try {
    return VQ::JsonTextSerializer().ToObject<Table>(engine::Files::Read(path));
  } catch (...) {
    _settings.LogError("Tovarel.LocalizationManager.LoadLocaleStorage: language = {0}, exception = {1}", language,
                       engine::Capture()->Describe());
    return {};
  }
}

}  // namespace Tovarel::AdCommon
