#pragma once

#include "ads/network/AppConfigProvider.h"
#include "ads/network/NetworkAnalytics.h"

namespace Tovarel::ZephrinAdNetwork {

struct AdRequest {
  std::string PlacementName = {};  // empty for an ad that is bought in advance
  bool IsRewardedAd = false;
  std::shared_ptr<RequestTimings> Timings = std::make_shared<RequestTimings>();
};

// Says to the exchange what is looked for, and for whom: an OpenRTB 2.5 bid request.
class DtoFactory {
 public:
  DtoFactory(const AdNetworkSettings& settings, AppConfigProvider& configs, const UserDetector& users,
             const IIpResolver& ip, const IGeoResolver& geo)
      : _settings(settings), _configs(configs), _users(users), _ip(ip), _geo(geo) {}

  std::string CreateAdRequest(const AdRequest& request) const;

 private:
  const AdNetworkSettings& _settings;
  AppConfigProvider& _configs;
  const UserDetector& _users;
  const IIpResolver& _ip;
  const IGeoResolver& _geo;
};

// The address of the one film in a VAST document. Empty, and reported, when there is none, or several.
std::string FindVideo(const AdCommon::AdCommonSettings& settings, const std::string& vast);

}  // namespace Tovarel::ZephrinAdNetwork
