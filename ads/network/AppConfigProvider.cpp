#include "ads/network/AppConfigProvider.h"

#include "engine/files/Files.h"
#include "framework/core/Json.h"

namespace Tovarel::ZephrinAdNetwork {

RuntimeConfig RuntimeConfig::Load(const AdCommon::AdCommonSettings& settings) {
  constexpr std::string_view name = "ZephrinAdNetwork/adNetworkRuntimeConfig";
  const auto path = engine::Files::FindResource(name, engine::ResourceKind::Text);
  if (path.empty()) {
    settings.LogWarning("Tovarel.AppConfigProvider.TryLoadConfig: config not found at 'Resources/{0}.json'", name);
    return {};
  }
  try {
    return VQ::JsonTextSerializer().ToObject<RuntimeConfig>(engine::Files::Read(path));
  } catch (...) {
    settings.LogError("Tovarel.AppConfigProvider.TryLoadConfig: failed to parse RuntimeConfig from json: '{0}'",
                      engine::Capture()->Describe());
    return {};
  }
}

const AdAppConfig* AppConfigProvider::CurrentConfig() {
  if (!std::exchange(_isInitialized, true) && !_settings.Platform.empty()) TryLoadConfig();
  return _currentConfig ? &*_currentConfig : nullptr;
}

void AppConfigProvider::TryLoadConfig() {
  const RuntimeConfig config = RuntimeConfig::Load(_commonSettings);
  const AdAppConfig* app = config.Apps.Find(_settings.Platform);
  if (!app)
    return _commonSettings.Log("Tovarel.AppConfigProvider.TryLoadConfig: no app config found for platform '{0}'",
                               _settings.Platform);
  const bool hasName = !engine::Trim(app->Name).empty(), hasId = !engine::Trim(app->ExchangeId).empty();
  if (!hasName || !hasId)
    return _commonSettings.LogError(
        "Tovarel.AppConfigProvider.TryLoadConfig: app config found for platform '{0}' but it has empty {1}",
        _settings.Platform, hasName ? "ExchangeId" : "name");
  _currentConfig = *app;
  _commonSettings.Log(
      "Tovarel.AppConfigProvider.TryLoadConfig: app config found for platform '{0}': Name = '{1}', ExchangeID = '{2}'",
      _settings.Platform, app->Name, app->ExchangeId);
}

}  // namespace Tovarel::ZephrinAdNetwork
