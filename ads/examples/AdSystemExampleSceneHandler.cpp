#include "ads/examples/AdSystemExampleSceneHandler.h"

#include "ads/network/AdNetworkManager.h"
#include "ads/system/AdSystem.h"

namespace Tovarel::AdSystem::Examples {

void AdSystemExampleSceneHandler::Describe(engine::Fields& f) {
  ExampleScreen::Describe(f);
  FIELDS(f, Platform, UseRemoteAssets, RemoteAssetUrl, UseCustomStateMethods)
  FIELDS(f, InterstitialPlacementName, RewardedVideoPlacementName, InterstitialButton, RewardedVideoButton)
  FIELDS(f, ConfigTypeText, ConfigVersionText, ShouldShowNextInterstitialText, ShouldShowNextRewardedVideoText)
  FIELDS(f, TotalAdInterstitialWatchedCountText, TotalAdRewardedWatchedCountText)
}

void AdSystemExampleSceneHandler::WhenCreated() {
  InterstitialButton->Clicked.Add({this, &AdSystemExampleSceneHandler::ShowInterstitial});
  RewardedVideoButton->Clicked.Add({this, &AdSystemExampleSceneHandler::ShowRewardedVideo});
}

void AdSystemExampleSceneHandler::WhenFirstFrame() {
  ExampleScreen::WhenFirstFrame();
  AdSystemSettings settings;
  settings.SendInternalAdWatchEvents = settings.SendThirdPartyAdWatchEvents = false;
  settings.IsRemoteAssetDownloadEnabled = UseRemoteAssets;
  settings.ValidateEmbeddedResourcesInEditor = true;
  settings.RemoteUrlCallback = [url = RemoteAssetUrl] { return url; };
  if (UseCustomStateMethods) settings.SaveCallback = [](const std::string&) {};
  _adSystem = std::make_unique<AdSystem>(
      _commonSettings, settings, *_windows,
      std::make_unique<ZephrinAdNetwork::AdNetworkManager>(
          _commonSettings, ZephrinAdNetwork::AdNetworkSettings{.Platform = Platform}, *_windows));
  _adSystem->Init();
}

void AdSystemExampleSceneHandler::WhenUpdated() {
  const DebugContainer info = _adSystem->CollectDebugInfo();
  ConfigTypeText->SetText("Config type = '" + info.ConfigType + "'");
  ConfigVersionText->SetText("Config version = '" + info.ConfigVersion + "'");
  const auto show = [](engine::Label& label, std::string_view name, const auto& value) {
    label.SetText(engine::Format("{0} = {1}", name, value));
  };
  show(*ShouldShowNextInterstitialText, "ShouldShowNextInterstitial", _adSystem->ShouldShowNextInterstitial());
  show(*ShouldShowNextRewardedVideoText, "ShouldShowNextRewardedVideo", _adSystem->ShouldShowNextRewardedVideo());
  show(*TotalAdInterstitialWatchedCountText, "TotalAdInterstitialWatchedCount",
       _adSystem->TotalAdInterstitialWatchedCount());
  show(*TotalAdRewardedWatchedCountText, "TotalAdRewardedWatchedCount", _adSystem->TotalAdRewardedWatchedCount());
}

void AdSystemExampleSceneHandler::ShowInterstitial() {
  Say("AdSystemExampleSceneHandler: Method call 'AdSystem.TryShowInterstitial' finished with result: {0}",
      _adSystem->TryShowInterstitial(InterstitialPlacementName, true));
}

void AdSystemExampleSceneHandler::ShowRewardedVideo() {
  Say("AdSystemExampleSceneHandler: Method call 'AdSystem.TryShowRewardedVideo' finished with result: {0}",
      _adSystem->TryShowRewardedVideo(RewardedVideoPlacementName, true));
}

}  // namespace Tovarel::AdSystem::Examples
