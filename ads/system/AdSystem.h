/*
 * Offers the game one entry to ads of both kinds, from the network or from the configuration. The
 * class owns the settings, the saved history, the resources, one AdSystemLogic for each kind and
 * the reports, and wires them together by reference. The game asks for readiness, then tries a
 * show, and learns the outcome from the closed events. One show at a time is held in _show.
 */
#pragma once

#include "ads/common/IAdWindow.h"
#include "ads/system/AdSystemAnalytics.h"
#include "ads/system/IAdSystem.h"

namespace Tovarel::AdSystem {

// The common settings and the window manager are only referred to, so they have to outlive this
// object; the settings are copied and the network is owned.
class AdSystem final : public IAdSystem, public engine::Living {
 public:
  // Without a network it shows what is configured.
  AdSystem(const AdCommon::AdCommonSettings& commonSettings, AdSystemSettings settings,
           AdCommon::IAdWindowManager& windows, std::unique_ptr<ZephrinAdNetwork::IAdNetwork> network = nullptr);
  ~AdSystem() override;

  void Init() override;
  void Destroy() override;
  void LoadGlobalState(const std::string& json) override { _globalState.LoadGlobalState(json); }

  // Not const, since the private IsReady may begin a new day in the history. While a show is
  // running neither kind is ready.
  bool IsInterstitialReady() override { return !_show && IsReady(_interstitials); }
  bool IsRewardedVideoReady() override { return !_show && IsReady(_rewardedVideos); }
  bool ShouldShowNextInterstitial() override { return ShouldShowNext(_interstitials); }
  bool ShouldShowNextRewardedVideo() override { return ShouldShowNext(_rewardedVideos); }
  bool TryShowInterstitial(const std::string& placementName, bool trackInHistory) override;
  bool TryShowRewardedVideo(const std::string& placementName, bool trackInHistory,
                            EventProperties eventProperties) override;

  int TotalAdWatchedCount() const override;
  int TotalAdInterstitialWatchedCount() const override { return TotalWatchedCount(_interstitials); }
  int TotalAdRewardedWatchedCount() const override { return TotalWatchedCount(_rewardedVideos); }

  void TrackThirdPartyInterstitialWatched(const std::string& placementName) override;
  void TrackThirdPartyRewardedWatched(const std::string& placementName) override;
  void SendThirdPartyInterstitialWatchEvents(const std::string& placementName, const VQ::Json& impressionData) override;
  void SendThirdPartyRewardedWatchEvents(const std::string& placementName, const VQ::Json& impressionData) override;
  void MigrateUserProperties(int adInterstitialWatched, int adRewardedWatched, int totalWatched) override;

  void RegisterIAP(double price) override;
  DebugContainer CollectDebugInfo() override;

 private:
  class Show;
  struct ShowRequest {
    AdKind Kind = AdKind::Interstitial;
    std::string PlacementName;
    bool TrackInHistory = true;
    // Called when a shown film is reported, not when the show is requested.
    EventProperties Properties = {};
  };

  void Update();
  bool IsReady(const AdSystemLogic& logic);
  bool ShouldShowNext(const AdSystemLogic& logic) const;
  bool TryShow(ShowRequest request);
  void OnWatched();
  void Finish(bool isRewarded);
  void SetupUserProperties() const;
  static int TotalWatchedCount(const AdSystemLogic& logic);
  AdSystemLogic& LogicOf(AdKind kind) { return kind == AdKind::Interstitial ? _interstitials : _rewardedVideos; }
  bool IsAdNetworkEnabled() const;
  bool IsWhale() const;
  std::string PayingType() const;

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdSystemSettings _settings;
  AdCommon::IAdWindowManager& _windows;
  // Null when there is none; IsAdNetworkEnabled covers that case.
  const std::unique_ptr<ZephrinAdNetwork::IAdNetwork> _network;
  // The order of the members from here on matters: each is built from references to those above
  // it, and the two logics need both the state and the resources.
  AdSystemGlobalStateManager _globalState{_commonSettings, _settings};
  AdSystemResourceManager _resources{_commonSettings, _settings};
  AdSystemLogic _interstitials{AdKind::Interstitial, _commonSettings, _settings, _globalState, _resources};
  AdSystemLogic _rewardedVideos{AdKind::Rewarded, _commonSettings, _settings, _globalState, _resources};
  AdSystemAnalytics _analytics{_commonSettings, _settings};
  // Empty between shows. Finish clears it before the closed event is fired.
  std::shared_ptr<Show> _show;
};

}  // namespace Tovarel::AdSystem
