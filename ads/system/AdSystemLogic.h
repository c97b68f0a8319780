#pragma once

#include <unordered_map>

#include "ads/common/AdUnit.h"
#include "ads/system/AdHistory.h"
#include "ads/system/AdSystemResourceManager.h"

namespace Tovarel::AdSystem {

ENUM(AdKind, Interstitial, Rewarded)

// A configured ad that is about to be shown.
struct AdUnitState {
  std::string Id, Placement;
  std::string Version;  // of the configuration that it comes from
  AdCommon::AdUnit Unit = {};
};

// The rules of one kind: how often our own ads are seen, when the next one is due, and which it is.
class AdSystemLogic {
 public:
  AdSystemLogic(AdKind kind, const AdCommon::AdCommonSettings& commonSettings, const AdSystemSettings& settings,
                AdSystemGlobalStateManager& globalState, const AdSystemResourceManager& resources)
      : _kind(kind),
        _commonSettings(commonSettings),
        _settings(settings),
        _globalState(globalState),
        _resources(resources) {}

  const AdHistory& History() const { return OwnHistory(); }
  void TrackAdWatched(const std::string& id, const std::string& placementName, bool isThirdParty, bool isOffline);

  bool IsInternalAdWatchLimitReached() const;
  bool ShouldShowAdBasedOnHistory() const;  // enough others have been seen since our last one

  // The least watched of those that can be shown; null when there is none. From the fallback configuration only
  // pictures are taken.
  const AdCommonConfig* TryGetMatchingAds(bool useFallbackConfig) const;
  std::optional<AdUnitState> CreateAdUnitForPlacement(const std::string& placementName, bool useFallbackConfig);

  void ValidateAll();  // reports those that can't be shown, and two with one id

  std::vector<const AdCommonConfig*> GetAdConfigs(bool useFallbackConfig) const;
  std::optional<bool> IsValid(const std::string& id) const;  // none before it was first loaded
  void ForgetValidity() { _isValid.clear(); }

 private:
  AdHistory& OwnHistory() const {
    AdSystemGlobalState& state = _globalState.State;
    return _kind == AdKind::Interstitial ? state.InterstitialHistory : state.RewardedHistory;
  }
  const AdCommonRules& Rules() const;
  const AdRulesShowSettings& ShowRules() const;  // of this player
  AdCommon::AdUnit LoadAdUnit(const AdCommonConfig& ad);

  AdKind _kind;
  const AdCommon::AdCommonSettings& _commonSettings;
  const AdSystemSettings& _settings;
  AdSystemGlobalStateManager& _globalState;
  const AdSystemResourceManager& _resources;
  std::unordered_map<std::string, bool> _isValid;  // by the ad's id
};

}  // namespace Tovarel::AdSystem
