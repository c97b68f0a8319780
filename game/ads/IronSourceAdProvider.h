/*
 * Hands requests for ads to one mediation and turns what it reports back into answers for whoever
 * asked. Requests go down as direct calls; outcomes come later as signals, and the callback
 * containers carry them on. The provider shares ownership of the mediation and owns the reward and
 * interstitial listeners, which keep plain references to it. The interstitial listener also refers
 * to the reward listener, so that one has to be made first and destroyed last. IsInitialized is
 * true only while a reward listener exists.
 */
#pragma once

#include "framework/core/CustomTimer.h"
#include "game/ads/AdCallbacksContainer.h"
#include "game/ads/AdProviders.h"
#include "game/ads/Mediation.h"
#include "game/values/ReactValue.h"

namespace Verdalis {

// One kind of ad of the mediation.
class BaseAdListener : public engine::Living {
 public:
  // The mediation is kept as a reference, so it must outlive the listener.
  explicit BaseAdListener(IMediation& mediation);
  virtual bool CanShowAd() const = 0;
  virtual void ShowAd(const std::string& placementName) = 0;

  AdCallbacksContainer<bool> Callbacks;  // of the show that runs

 protected:
  void Fail(std::string_view what, const MediationError& error);
  void FireWatched(AdType adType, const std::string& placementName);
  IMediation& _mediation;

 private:
  void OnImpression(const MediationImpression& impression);
  std::shared_ptr<const VQ::Json> _lastImpressionData;  // of any kind; none before the first
};

class IronSourceRewardAdListener final : public BaseAdListener {
 public:
  explicit IronSourceRewardAdListener(IMediation& mediation);
  bool CanShowAd() const override { return _mediation.IsRewardedVideoAvailable(); }
  void ShowAd(const std::string& placementName) override { _mediation.ShowRewardedVideo(placementName); }

  // ShowAd leaves this unchanged and OnStarted sets it, so a film that was asked for but hasn't
  // begun doesn't count as showing.
  ReactValue<bool> IsShowingAd;

 private:
  void OnStarted() { IsShowingAd = true; }
  void OnRewarded(const std::string& placementName);
  void OnClosed();
  void OnShowFailed(const MediationError& error);
};

// One that isn't there yet is shown as soon as it is, but never over a film.
class IronSourceInterstitialListener final : public BaseAdListener {
 public:
  IronSourceInterstitialListener(IMediation& mediation, IronSourceRewardAdListener& rewardAdListener);
  // True even with nothing loaded, because a request can wait for its ad. In an AdListenersGroup
  // the search therefore ends here, and listeners placed after this one are not reached.
  bool CanShowAd() const override { return true; }
  void ShowAd(const std::string& placementName) override;

 private:
  // The value is ignored: a change in either direction only prompts another attempt.
  void OnAvailabilityChanged(const bool&) { TryLoadInterstitial(); }
  void TryLoadInterstitial();
  void OnReady();
  void OnClosed();
  void OnShowFailed(const MediationError& error);
  void OnLoadFailed(const MediationError& error);

  IronSourceRewardAdListener& _rewardAdListener;
  bool _interstitialRequestedButNotReady = false;
  std::string _placementName;
};

// Offers of other apps for which the player gets credits.
class IronSourceOfferWallListener final : public engine::Living {
 public:
  // Both containers are kept by reference and must outlive this object.
  IronSourceOfferWallListener(IMediation& mediation, AdCallbacksContainer<int>& onAddedCredits,
                              AdCallbacksContainer<bool>& onOfferWallClosed);
  ~IronSourceOfferWallListener() override;
  bool CanShowAd() const { return _mediation.IsOfferWallAvailable(); }
  void ShowAd() { _mediation.ShowOfferWall(); }

 private:
  void Update();
  void OnClosed();
  void OnShowFailed(const MediationError& error);
  void OnCredited(const VQ::Json& credits);
  void OnCreditsFailed(const MediationError& error);

  IMediation& _mediation;
  AdCallbacksContainer<int>& _onAddedCredits;
  AdCallbacksContainer<bool>& _onOfferWallClosed;
  VQ::CustomTimer _timer{300.0F};
};

// Several kinds behind one: the first that has an ad shows it.
class AdListenersGroup {
 public:
  // The pointers are not owned and must not be null. Their order is the priority: with two ready
  // listeners the earlier one shows its ad.
  explicit AdListenersGroup(std::vector<BaseAdListener*> adListeners) : _adListeners(std::move(adListeners)) {}
  bool CanShowAd() const { return std::ranges::any_of(_adListeners, &BaseAdListener::CanShowAd); }
  // Readiness is asked anew here, so it can differ from an earlier CanShowAd. If no listener is
  // ready, nothing happens and no callback is called from here.
  void ShowAd(const std::string& placementName) {
    const auto ready = std::ranges::find_if(_adListeners, &BaseAdListener::CanShowAd);
    if (ready != _adListeners.end()) (*ready)->ShowAd(placementName);
  }

 private:
  std::vector<BaseAdListener*> _adListeners;
};

// The mediation's ads. Without a mediation there are none.
class IronSourceAdProvider final : public BaseAdProvider, public engine::Living {
 public:
  IronSourceAdProvider(std::shared_ptr<IMediation> mediation, std::function<MediationSegment()> getSegment)
      : _mediation(std::move(mediation)), _getSegment(std::move(getSegment)) {}

  bool IsInitialized() const override { return _rewardAds != nullptr; }
  void Init(std::function<void(int)> onAddedCredits) override;
  void Deinit() override;
  bool CanShowAd(AdType adType) override;
  void ShowAd(AdType adType, const std::string& placementName, std::function<void()> onWatched,
              Answer onFinish) override;

 private:
  void OnAppPauseStateChanged(const bool& isPaused) { _mediation->SetPaused(isPaused); }
  BaseAdListener& ListenerOf(AdType adType) const;

  // Members are destroyed in reverse order, so the interstitials go first, then the reward ads
  // they refer to, and the provider's hold on the mediation last. Keep this order of declaration.
  std::shared_ptr<IMediation> _mediation;
  std::function<MediationSegment()> _getSegment;
  std::unique_ptr<IronSourceRewardAdListener> _rewardAds;
  std::unique_ptr<IronSourceInterstitialListener> _interstitials;
  AdCallbacksContainer<int> _offerWallCallbacks;
};

}  // namespace Verdalis
