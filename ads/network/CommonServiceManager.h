#pragma once

#include "ads/network/CachedRequestManager.h"
#include "ads/network/CompleteAdResponse.h"
#include "ads/network/DtoFactory.h"
#include "ads/network/Endpoints.h"
#include "ads/network/IAdNetwork.h"
#include "ads/network/Metadata.h"

namespace Tovarel::ZephrinAdNetwork {

void ReportFailure(AnalyticsHandler& analytics, AdCommon::CloseReason reason, RequestFlags flags, const AdData& data,
                   const RequestTimings& timings);

// Buys ads at the exchange and gets what belongs to them.
class CommonServiceManager {
 public:
  using CompleteAdResponseCallback = std::function<void(CompleteAdResponse ad)>;

  CommonServiceManager(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings,
                       const DtoFactory& dtoFactory, UserDetector& users, AnalyticsHandler& analytics,
                       const EndpointManager& endpoints, RequestManager& requests, CachedRequestManager& files)
      : _commonSettings(commonSettings),
        _settings(settings),
        _dtoFactory(dtoFactory),
        _users(users),
        _analytics(analytics),
        _endpoints(endpoints),
        _requests(requests),
        _files(files) {}

  // Exactly one of the two is called, perhaps at once.
  void ProcessAdRequest(AdRequest request, AdFinishCallback onAdError, CompleteAdResponseCallback onCompleteAdReady);

 private:
  class Purchase;

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  const DtoFactory& _dtoFactory;
  UserDetector& _users;
  AnalyticsHandler& _analytics;
  const EndpointManager& _endpoints;
  RequestManager& _requests;
  CachedRequestManager& _files;
  MetadataHandler _metadata{_commonSettings, _settings,
                            [this](const std::string& url, std::shared_ptr<RequestTimings> timings,
                                   std::function<void(MetadataHandler::Icon)> whenLoaded) {
                              _files.LoadPicture(CachedFileType::Icon, url, std::move(timings), std::move(whenLoaded));
                            }};
};

}  // namespace Tovarel::ZephrinAdNetwork
