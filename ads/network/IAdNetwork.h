#pragma once

#include <functional>

#include "ads/common/AdUnit.h"
#include "engine/base/Signal.h"

namespace Tovarel::ZephrinAdNetwork {

inline constexpr std::string_view NetworkVersion = "1.3.12";  // as requests and reports name it

// What a show was about, and what went wrong with it.
struct AdData {
  std::string PlacementName = {}, CompanyId = {}, AdSetId = {}, CreativeType = {}, Url = {};
  std::string ErrorName = {}, ErrorDetails = {}, Request = {}, Response = {};
};

using AdFinishCallback = std::function<void(AdCommon::CloseReason closeReason, const AdData& data)>;

// The maker's own source of ads. Every show ends in exactly one call of its callback, which may come at once, unless
// somebody ends it with EndShows.
class IAdNetwork {
 public:
  virtual ~IAdNetwork() = default;

  engine::Signal<> OnAdWatched;  // to its end; it is still open

  virtual bool IsReadyToUse() = 0;  // it is configured for this platform
  virtual void ShowInterstitialAd(const std::string& placementName, AdFinishCallback onAdFinish) = 0;
  virtual void ShowRewardedAd(const std::string& placementName, AdFinishCallback onAdFinish) = 0;
  virtual void EndShows() = 0;  // closes what is open or on its way; nobody is told
  virtual bool IsServiceAvailable(bool force) = 0;
  virtual void RegisterIAP(double price) = 0;
  virtual void RegisterDLC(const std::string& id) = 0;
};

}  // namespace Tovarel::ZephrinAdNetwork
