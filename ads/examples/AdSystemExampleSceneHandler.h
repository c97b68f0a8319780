#pragma once

#include "ads/examples/ExampleScreen.h"
#include "ads/system/IAdSystem.h"

namespace Tovarel::AdSystem::Examples {

// The scene "AdSystemExample": the maker's own ads, as they come with the game or from a server.
class AdSystemExampleSceneHandler final : public ExampleScreen {
 public:
  std::string Platform;  // of the ad network; off without one
  bool UseRemoteAssets = false;
  std::string RemoteAssetUrl;          // where newer ads come from
  bool UseCustomStateMethods = false;  // the history is forgotten at the end
  std::string InterstitialPlacementName = "test_interstitial", RewardedVideoPlacementName = "test_rewarded_video";
  engine::Handle<engine::Button> InterstitialButton, RewardedVideoButton;
  engine::Handle<engine::Label> ConfigTypeText, ConfigVersionText, ShouldShowNextInterstitialText,
      ShouldShowNextRewardedVideoText, TotalAdInterstitialWatchedCountText, TotalAdRewardedWatchedCountText;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;
  void WhenFirstFrame() override;
  void WhenUpdated() override;
  void WhenDestroyed() override { _adSystem.reset(); }

 private:
  void ShowInterstitial();
  void ShowRewardedVideo();

  std::unique_ptr<IAdSystem> _adSystem;
};

}  // namespace Tovarel::AdSystem::Examples
