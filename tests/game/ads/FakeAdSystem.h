#pragma once

#include "ads/system/IAdSystem.h"

namespace Verdalis {

// Shows nothing and notes what it is asked for.
struct FakeAdSystem final : Tovarel::AdSystem::IAdSystem {
  std::vector<std::string>& Happened;
  bool IsReady = false, IsDue = false, Refuses = false;
  explicit FakeAdSystem(std::vector<std::string>& happened) : Happened(happened) {}

  void Init() override {}
  void Destroy() override {}
  void LoadGlobalState(const std::string& json) override { Happened.push_back("history " + json); }
  bool IsInterstitialReady() override { return IsReady; }
  bool IsRewardedVideoReady() override { return IsReady; }
  bool ShouldShowNextInterstitial() override { return IsDue; }
  bool ShouldShowNextRewardedVideo() override { return IsDue; }
  bool TryShowInterstitial(const std::string& placementName, bool) override {
    Happened.push_back("own " + placementName);
    return !Refuses;
  }
  bool TryShowRewardedVideo(const std::string& placementName, bool track, EventProperties) override {
    return TryShowInterstitial(placementName, track);
  }
  int TotalAdWatchedCount() const override { return 0; }
  int TotalAdInterstitialWatchedCount() const override { return 0; }
  int TotalAdRewardedWatchedCount() const override { return 0; }
  void TrackThirdPartyInterstitialWatched(const std::string& placementName) override {
    Happened.push_back("track " + placementName);
  }
  void TrackThirdPartyRewardedWatched(const std::string& placementName) override {
    Happened.push_back("track " + placementName);
  }
  void SendThirdPartyInterstitialWatchEvents(const std::string&, const VQ::Json&) override {}
  void SendThirdPartyRewardedWatchEvents(const std::string& placementName, const VQ::Json& impression) override {
    Happened.push_back("report " + placementName + impression.value("revenue", ""));
  }
  void MigrateUserProperties(int, int, int total) override { Happened.push_back("migrate " + engine::Print(total)); }
  void RegisterIAP(double) override {}
  Tovarel::AdSystem::DebugContainer CollectDebugInfo() override { return {}; }
};

}  // namespace Verdalis
