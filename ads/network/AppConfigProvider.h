#pragma once

#include "ads/common/AdCommonSettings.h"
#include "ads/network/AdNetworkSettings.h"
#include "engine/base/Fields.h"

namespace Tovarel::ZephrinAdNetwork {

struct AdAppConfig {
  std::string Name;        // of the project in the reports
  std::string Bundle;      // the app's name in its store
  std::string ExchangeId;  // the end of its address on the exchange
  void Describe(engine::Fields& f) { FIELDS(f, Name, Bundle, ExchangeId) }
};

// What the network knows this game as, for each platform. A game that uses the network brings it as
// "ZephrinAdNetwork/adNetworkRuntimeConfig".
struct RuntimeConfig {
  engine::OrderedMap<std::string, AdAppConfig> Apps;
  void Describe(engine::Fields& f) { FIELDS(f, Apps) }

  static RuntimeConfig Load(const AdCommon::AdCommonSettings& settings);  // without apps when there is none
};

class AppConfigProvider {
 public:
  AppConfigProvider(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings)
      : _commonSettings(commonSettings), _settings(settings) {}

  // That of the platform; null when the network is off. Read once, when it is first asked for.
  const AdAppConfig* CurrentConfig();

 private:
  void TryLoadConfig();

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  std::optional<AdAppConfig> _currentConfig;
  bool _isInitialized = false;
};

}  // namespace Tovarel::ZephrinAdNetwork
