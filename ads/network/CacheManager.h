#pragma once

#include "ads/network/CommonServiceManager.h"

namespace Tovarel::ZephrinAdNetwork {

// One ad of each kind, bought and downloaded before it is needed, so that it can begin at once.
class CacheManager {
 public:
  CacheManager(const AdCommon::AdCommonSettings& commonSettings, CommonServiceManager& services,
               AnalyticsHandler& analytics, CachedRequestManager& files)
      : _commonSettings(commonSettings), _services(services), _analytics(analytics), _files(files) {}

  void Init();
  // Hands over the ad that is kept, within the call, then buys the next. False when there is none that can be used.
  bool TryConsumeCachedItem(bool isRewardedAd, const CommonServiceManager::CompleteAdResponseCallback& onRequestDone);

 private:
  struct CacheItem {
    std::optional<CompleteAdResponse> Ad = {};
    engine::DateTime CachedAt = {};
    bool IsPreloading = false;
  };
  std::string_view NameOf(const CacheItem& item) const { return &item == &_rewarded ? "Rewarded" : "Interstitial"; }
  void TryPerformPreload();
  void HandleCompleteResponse(CacheItem& item, CompleteAdResponse ad, const std::shared_ptr<RequestTimings>& timings);
  void Fail(CacheItem& item, AdCommon::CloseReason reason, const AdData& data, const RequestTimings& timings);

  const AdCommon::AdCommonSettings& _commonSettings;
  CommonServiceManager& _services;
  AnalyticsHandler& _analytics;
  CachedRequestManager& _files;
  CacheItem _interstitial, _rewarded;
};

}  // namespace Tovarel::ZephrinAdNetwork
