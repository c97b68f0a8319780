#pragma once

#include "ads/common/IAdWindow.h"
#include "ads/network/CacheManager.h"

namespace Tovarel::ZephrinAdNetwork {

// Shows ads that it buys at the maker's exchange.
class AdNetworkManager final : public IAdNetwork, public engine::Living {
 public:
  AdNetworkManager(const AdCommon::AdCommonSettings& commonSettings, AdNetworkSettings settings,
                   AdCommon::IAdWindowManager& windows);
  ~AdNetworkManager() override { EndShows(); }

  bool IsReadyToUse() override { return _configs.CurrentConfig() != nullptr; }
  void ShowInterstitialAd(const std::string& placementName, AdFinishCallback onAdFinish) override {
    StartShow({.PlacementName = placementName}, std::move(onAdFinish));
  }
  void ShowRewardedAd(const std::string& placementName, AdFinishCallback onAdFinish) override {
    StartShow({.PlacementName = placementName, .IsRewardedAd = true}, std::move(onAdFinish));
  }
  void EndShows() override;
  bool IsServiceAvailable(bool force) override { return _monitor && _monitor->IsServiceAvailable(force); }
  void RegisterIAP(double price) override { _analytics.SendRegisterIAPEvent(price); }
  void RegisterDLC(const std::string& id) override { _analytics.SendRegisterDLCEvent(id); }

 private:
  class Show;

  AdAppConfig CurrentConfig() { return IsReadyToUse() ? *_configs.CurrentConfig() : AdAppConfig(); }
  void Update();
  void StartShow(AdRequest request, AdFinishCallback onAdFinish);

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings _settings;
  AdCommon::IAdWindowManager& _windows;
  RequestManager _requests{_commonSettings};
  AppConfigProvider _configs{_commonSettings, _settings};
  UserDetector _users{_commonSettings, _settings};
  IpResolver _ip{_commonSettings, _settings};
  GeoResolver _geo{_commonSettings, _settings};
  const IIpResolver& _usedIp = _settings.CustomIpResolver ? *_settings.CustomIpResolver : _ip;
  const IGeoResolver& _usedGeo = _settings.CustomGeoResolver ? *_settings.CustomGeoResolver : _geo;
  AnalyticsHandler _analytics{_commonSettings, _settings, _users, [this] { return CurrentConfig().Name; }};
  RegionDetector _regions{_commonSettings, _usedGeo};
  EndpointManager _endpoints{_commonSettings, _settings, _regions, [this] { return CurrentConfig().ExchangeId; }};
  std::optional<ServiceMonitor> _monitor;  // none while the network is off
  DtoFactory _dtoFactory{_settings, _configs, _users, _usedIp, _usedGeo};
  CachedRequestManager _files{_commonSettings, _settings, _requests};
  CommonServiceManager _services{_commonSettings, _settings,  _dtoFactory, _users,
                                 _analytics,      _endpoints, _requests,   _files};
  CacheManager _cache{_commonSettings, _services, _analytics, _files};
  bool _hasBegun = false;
  std::vector<std::shared_ptr<Show>> _shows;  // that nobody has been told the end of
};

}  // namespace Tovarel::ZephrinAdNetwork
