// Which of the exchange's servers the player's requests go to, and whether it answers.
#pragma once

#include "ads/common/AdCommonSettings.h"
#include "ads/network/AdNetworkSettings.h"
#include "engine/base/Enum.h"
#include "engine/base/Living.h"

namespace Tovarel::ZephrinAdNetwork {

ENUM(EndpointRegion, Unknown, Europe, America, Asia)

// The nearest one, by the player's country. Asia's serves Africa and Oceania too.
class RegionDetector {
 public:
  RegionDetector(const AdCommon::AdCommonSettings& commonSettings, const IGeoResolver& geoResolver)
      : _commonSettings(commonSettings), _geoResolver(geoResolver) {}

  EndpointRegion UserRegion();  // once known it stays
  EndpointRegion DetectRegionFromCountryCode(std::string_view countryCode) const;

 private:
  const AdCommon::AdCommonSettings& _commonSettings;
  const IGeoResolver& _geoResolver;
  EndpointRegion _detectedRegion = EndpointRegion::Unknown;
};

class EndpointManager {
 public:
  // The exchange's id of the app comes with the configuration; empty without one.
  EndpointManager(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings,
                  RegionDetector& regionDetector, std::function<std::string()> exchangeId)
      : _commonSettings(commonSettings),
        _settings(settings),
        _regionDetector(regionDetector),
        _exchangeId(std::move(exchangeId)) {}

  const std::string& SelectDomain() const;  // Europe's for a region that is unknown or has none
  std::string CreateRequestUrl() const;     // empty without a configuration

 private:
  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  RegionDetector& _regionDetector;
  const std::function<std::string()> _exchangeId;
};

class ServiceMonitor : public engine::Living {
 public:
  static constexpr double GoodConditionCheckInterval = 5 * 60, BadConditionCheckInterval = 90;

  ServiceMonitor(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings,
                 const EndpointManager& endpointManager);

  // As far as is known; the question itself has it found out anew when the answer is old, or when it is forced.
  bool IsServiceAvailable(bool force);

 private:
  void TriggerNewServiceCheck();

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  const EndpointManager& _endpointManager;
  double _lastCheckTime = -GoodConditionCheckInterval;
  bool _isServiceAvailable = false;
};

}  // namespace Tovarel::ZephrinAdNetwork
