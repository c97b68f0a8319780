/*
 * Declares the reporting of ads through callbacks that the game sets. The caller describes an ad
 * in a Watch and picks the method for its source; all of them end in one private Send. User
 * properties go out separately and should be set before an event that relies on them.
 */
#pragma once

#include <nlohmann/json.hpp>

#include "ads/network/IAdNetwork.h"
#include "ads/system/AdSystemLogic.h"

namespace Tovarel::AdSystem {

// What is reported of finished ads. What has no callback isn't.
class AdSystemAnalytics {
 public:
  AdSystemAnalytics(const AdCommon::AdCommonSettings& commonSettings, const AdSystemSettings& settings)
      : _commonSettings(commonSettings), _settings(settings) {}

  void SetUserProperty(const std::string& name, const std::string& value) const;
  void SetUserProperty(const std::string& name, int value) const { SetUserProperty(name, engine::Print(value)); }

  struct Watch {
    AdKind Kind = AdKind::Interstitial;
    // A reference to the live history, so a Watch is meant for one call and must not outlive the
    // state.
    const AdHistory& History;
    bool IsOffline = false;
    VQ::Json CustomProperties = VQ::Json::object();  // where a key is known already, ours stays
  };
  void SendOwn(const Watch& watch, const AdUnitState& ad, int clickCount, bool loadingError) const;
  void SendNetwork(const Watch& watch, const ZephrinAdNetwork::AdData& ad) const;
  void SendThirdParty(const Watch& watch, const std::string& placementName) const;

 private:
  void Send(const Watch& watch, const std::string& placementName, const VQ::Json& details) const;
  const AdCommon::AdCommonSettings& _commonSettings;
  const AdSystemSettings& _settings;
};

}  // namespace Tovarel::AdSystem
