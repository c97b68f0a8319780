#include "game/ads/AdProviders.h"

#include "game/events/ApplicationEvents.h"
#include "game/values/LogTags.h"

namespace Verdalis {

void AdSystemAdProvider::Init(std::function<void(int)>) {
  _adSystem.OnInterstitialAdClosedEvent.Add({this, &AdSystemAdProvider::OnInterstitialFinished});
  _adSystem.OnRewardedVideoWatchedEvent.Add({this, &AdSystemAdProvider::OnRewardAdWatched});
  _adSystem.OnRewardedVideoClosedEvent.Add({this, &AdSystemAdProvider::OnRewardAdFinished});
  _adSystem.Init();
}

void AdSystemAdProvider::Deinit() {
  _adSystem.OnInterstitialAdClosedEvent.Remove({this, &AdSystemAdProvider::OnInterstitialFinished});
  _adSystem.OnRewardedVideoWatchedEvent.Remove({this, &AdSystemAdProvider::OnRewardAdWatched});
  _adSystem.OnRewardedVideoClosedEvent.Remove({this, &AdSystemAdProvider::OnRewardAdFinished});
  _adSystem.Destroy();
  if (const auto showing = std::exchange(_showing, {})) showing->OnFinish(false);
}

bool AdSystemAdProvider::CanShowAd(AdType adType) {
  return adType == AdType::RewardAd ? _adSystem.IsRewardedVideoReady() : _adSystem.IsInterstitialReady();
}

void AdSystemAdProvider::ShowAd(AdType adType, const std::string& placementName, std::function<void()> onWatched,
                                Answer onFinish) {
  if (_showing || !CanShowAd(adType)) return onFinish(false);
  // First, since the answer may come within the call.
  _showing = {adType, placementName, std::move(onWatched), std::move(onFinish)};
  const bool isStarted = adType == AdType::RewardAd ? _adSystem.TryShowRewardedVideo(placementName, true)
                                                    : _adSystem.TryShowInterstitial(placementName, true);
  if (isStarted) return;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Ad,
                            "AdSystemAdvertisementProvider.ShowAd: failed to show {0} for placement '{1}' without "
                            "fallbacks",
                            adType == AdType::RewardAd ? "rewarded video" : "interstitial", placementName);
  if (const auto showing = std::exchange(_showing, {})) showing->OnFinish(false);
}

// It is forgotten first, since the answer may ask for the next ad.
std::optional<AdSystemAdProvider::Showing> AdSystemAdProvider::Take(AdType adType) {
  return _showing && _showing->AdType == adType ? std::exchange(_showing, {}) : std::nullopt;
}

void AdSystemAdProvider::OnRewardAdWatched() {
  if (_showing && _showing->AdType == AdType::RewardAd) _showing->OnWatched();
}

void AdSystemAdProvider::Finish(AdType adType, bool success) {
  const auto showing = Take(adType);
  if (!showing) return;
  VQ::EventManager::Fire(Events::AdWatched{adType, showing->PlacementName, nullptr, true});
  showing->OnFinish(success);
}

void AdSystemAdProvider::Consume(AdType adType, bool success) {
  if (const auto showing = Take(adType)) showing->OnFinish(success);
}

void AdSystemAdProviderWrapper::Init(std::function<void(int)> onAddedCredits) {
  _thirdPartyProvider->Init(onAddedCredits);
  _adSystemProvider.Init(onAddedCredits);
}

void AdSystemAdProviderWrapper::Deinit() {
  _thirdPartyProvider->Deinit();
  _adSystemProvider.Deinit();
}

bool AdSystemAdProviderWrapper::CanShowAd(AdType adType) {
  return _thirdPartyProvider->CanShowAd(adType) || (_isAdSystemEnabled() && _adSystemProvider.CanShowAd(adType));
}

bool AdSystemAdProviderWrapper::ShouldShowNextAd(AdType adType) {
  return adType == AdType::RewardAd ? _adSystem.ShouldShowNextRewardedVideo() : _adSystem.ShouldShowNextInterstitial();
}

void AdSystemAdProviderWrapper::ShowAd(AdType adType, const std::string& placementName, std::function<void()> onWatched,
                                       Answer onFinish) {
  if (_isAdSystemEnabled() && _adSystemProvider.CanShowAd(adType) &&
      (!_thirdPartyProvider->CanShowAd(adType) || ShouldShowNextAd(adType)))
    return _adSystemProvider.ShowAd(adType, placementName, std::move(onWatched), std::move(onFinish));
  _thirdPartyProvider->ShowAd(adType, placementName, std::move(onWatched), std::move(onFinish));
  // Whether it is seen to its end or not: providers take turns by how often each was asked.
  if (adType == AdType::RewardAd)
    _adSystem.TrackThirdPartyRewardedWatched(placementName);
  else
    _adSystem.TrackThirdPartyInterstitialWatched(placementName);
}

}  // namespace Verdalis
