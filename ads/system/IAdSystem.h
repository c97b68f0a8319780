#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Signal.h"
#include "framework/core/Json.h"

namespace Tovarel::AdSystem {

// What a developer menu shows.
struct DebugContainer {
  struct AdUnitResourceState {
    std::string FileName;
    bool IsEmbedded = false;
    std::optional<bool> IsDownloaded = {};  // none when it needn't be
    std::string RequestState = {};
  };
  struct AdUnitState {
    std::string Id, Type;
    std::vector<AdUnitResourceState> Resources = {};
    std::optional<bool> IsValid = {};  // none before it was first needed
    bool ShouldBeNext = false;
    int WatchCount = 0;  // today
  };
  struct LimitsInfo {
    std::string Type;
    int CurrentDayWatched = 0, CurrentWeekWatched = 0;
  };

  bool IsFeatureEnabled = false;
  std::string ConfigType, ConfigVersion, FallbackConfigVersion;
  std::vector<AdUnitState> AdUnits = {};
  std::vector<LimitsInfo> Limits = {};
  std::string PlayerPayingType;
  bool IsPlayerWhale = false;
  std::optional<float> PlayerTotalMoneySpent = {};
};

// The maker's own ads: films and pictures that come with the game or from the content server, or those of the ad
// network. Knows how often the player has seen them, and which ad should be one of them.
//
// One show at a time. Each that was started ends with exactly one closed event, which may come within the call.
class IAdSystem {
 public:
  using EventProperties = std::function<VQ::Json()>;

  virtual ~IAdSystem() = default;

  engine::Signal<> OnInterstitialAdClosedEvent;
  engine::Signal<bool> OnRewardedVideoClosedEvent;  // whether it was earned
  engine::Signal<> OnRewardedVideoWatchedEvent;     // before that, when it has been earned and is still open

  virtual void Init() = 0;     // starts it, also again
  virtual void Destroy() = 0;  // ends all that it does; an open show is closed without a reward
  virtual void LoadGlobalState(const std::string& json) = 0;  // the history, as SaveCallback got it

  virtual bool IsInterstitialReady() = 0;
  virtual bool IsRewardedVideoReady() = 0;
  // Rather than one of the mediation's.
  virtual bool ShouldShowNextInterstitial() = 0;
  virtual bool ShouldShowNextRewardedVideo() = 0;
  // False when nothing was started.
  virtual bool TryShowInterstitial(const std::string& placementName, bool trackInHistory) = 0;
  virtual bool TryShowRewardedVideo(const std::string& placementName, bool trackInHistory,
                                    EventProperties eventProperties = {}) = 0;

  virtual int TotalAdWatchedCount() const = 0;
  virtual int TotalAdInterstitialWatchedCount() const = 0;
  virtual int TotalAdRewardedWatchedCount() const = 0;

  // Ads of the mediation: into the history when they are shown, into the reports when they were watched.
  virtual void TrackThirdPartyInterstitialWatched(const std::string& placementName) = 0;
  virtual void TrackThirdPartyRewardedWatched(const std::string& placementName) = 0;
  virtual void SendThirdPartyInterstitialWatchEvents(const std::string& placementName,
                                                     const VQ::Json& impressionData) = 0;
  virtual void SendThirdPartyRewardedWatchEvents(const std::string& placementName, const VQ::Json& impressionData) = 0;
  // What was counted before there was a history.
  virtual void MigrateUserProperties(int adInterstitialWatched, int adRewardedWatched, int totalWatched) = 0;

  virtual void RegisterIAP(double price) = 0;
  virtual DebugContainer CollectDebugInfo() = 0;
};

}  // namespace Tovarel::AdSystem
