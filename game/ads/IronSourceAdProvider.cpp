#include "game/ads/IronSourceAdProvider.h"

#include <nlohmann/json.hpp>

#include "framework/scenes/EngineContext.h"
#include "game/events/ApplicationEvents.h"
#include "game/shell/context/InternetConnection.h"

namespace Verdalis {
namespace {

void Trace(std::string_view what, const MediationError& error) {
  VQ::Log::TraceException(
      engine::Exception(engine::Format("{0} failed. Code {1} Reason: {2}", what, error.Code, error.Description)), true);
}

std::string Known(const std::string& text) { return text.empty() ? "N/A" : text; }
std::string Known(const std::optional<double>& number) { return number ? VQ::Json(*number).dump() : "N/A"; }

}  // namespace

BaseAdListener::BaseAdListener(IMediation& mediation) : _mediation(mediation) {
  _mediation.ImpressionReported.Add({this, &BaseAdListener::OnImpression});
}

void BaseAdListener::OnImpression(const MediationImpression& impression) {
  _lastImpressionData = std::make_shared<VQ::Json>(VQ::Json{{"adUnit", Known(impression.AdUnit)},
                                                            {"adNetwork", Known(impression.AdNetwork)},
                                                            {"instanceName", Known(impression.InstanceName)},
                                                            {"country", Known(impression.Country)},
                                                            {"placement", Known(impression.Placement)},
                                                            {"revenue", Known(impression.Revenue)},
                                                            {"precision", Known(impression.Precision)},
                                                            {"ab", Known(impression.Ab)},
                                                            {"segmentName", Known(impression.SegmentName)},
                                                            {"lifetimeRevenue", Known(impression.LifetimeRevenue)},
                                                            {"encryptedCPM", Known(impression.EncryptedCpm)}});
}

void BaseAdListener::Fail(std::string_view what, const MediationError& error) {
  Callbacks.ProcessAllCallbacks(false);
  Trace(what, error);
}

void BaseAdListener::FireWatched(AdType adType, const std::string& placementName) {
  VQ::EventManager::Fire(Events::AdWatched{adType, placementName, _lastImpressionData, false});
}

IronSourceRewardAdListener::IronSourceRewardAdListener(IMediation& mediation) : BaseAdListener(mediation) {
  mediation.RewardedVideoStarted.Add({this, &IronSourceRewardAdListener::OnStarted});
  mediation.RewardedVideoRewarded.Add({this, &IronSourceRewardAdListener::OnRewarded});
  mediation.RewardedVideoClosed.Add({this, &IronSourceRewardAdListener::OnClosed});
  mediation.RewardedVideoShowFailed.Add({this, &IronSourceRewardAdListener::OnShowFailed});
}

void IronSourceRewardAdListener::OnRewarded(const std::string& placementName) {
  Callbacks.ProcessAllCallbacks(true);
  FireWatched(AdType::RewardAd, placementName);
  IsShowingAd = false;
}

void IronSourceRewardAdListener::OnClosed() {
  Callbacks.ProcessAllCallbacks(false);  // who was rewarded waits no longer
  IsShowingAd = false;
}

void IronSourceRewardAdListener::OnShowFailed(const MediationError& error) {
  Fail("show ad", error);
  IsShowingAd = false;
}

IronSourceInterstitialListener::IronSourceInterstitialListener(IMediation& mediation,
                                                               IronSourceRewardAdListener& rewardAdListener)
    : BaseAdListener(mediation), _rewardAdListener(rewardAdListener) {
  InternetConnection::Instance().InternetAvailabilityChanged.Subscribe(
      this, {this, &IronSourceInterstitialListener::OnAvailabilityChanged});
  rewardAdListener.IsShowingAd.OnValueChanged.Subscribe(this,
                                                        {this, &IronSourceInterstitialListener::OnAvailabilityChanged});
  mediation.InterstitialReady.Add({this, &IronSourceInterstitialListener::OnReady});
  mediation.InterstitialClosed.Add({this, &IronSourceInterstitialListener::OnClosed});
  mediation.InterstitialShowFailed.Add({this, &IronSourceInterstitialListener::OnShowFailed});
  mediation.InterstitialLoadFailed.Add({this, &IronSourceInterstitialListener::OnLoadFailed});
}

void IronSourceInterstitialListener::ShowAd(const std::string& placementName) {
  _placementName = placementName;
  _interstitialRequestedButNotReady = !_mediation.IsInterstitialReady();
  if (_interstitialRequestedButNotReady)
    TryLoadInterstitial();
  else
    _mediation.ShowInterstitial(placementName);
}

void IronSourceInterstitialListener::TryLoadInterstitial() {
  if (_interstitialRequestedButNotReady && !_mediation.IsInterstitialReady() && InternetConnection::Available() &&
      !_rewardAdListener.IsShowingAd)
    _mediation.LoadInterstitial();
}

void IronSourceInterstitialListener::OnReady() {
  if (_interstitialRequestedButNotReady) ShowAd(std::string(_placementName));
}

void IronSourceInterstitialListener::OnClosed() {
  Callbacks.ProcessAllCallbacks(true);
  FireWatched(AdType::Interstitial, _placementName);
}

void IronSourceInterstitialListener::OnShowFailed(const MediationError& error) { Fail("show interstitial ad", error); }

void IronSourceInterstitialListener::OnLoadFailed(const MediationError& error) {
  _interstitialRequestedButNotReady = false;
  _placementName.clear();
  Fail("load interstitial ad", error);
}

IronSourceOfferWallListener::IronSourceOfferWallListener(IMediation& mediation,
                                                         AdCallbacksContainer<int>& onAddedCredits,
                                                         AdCallbacksContainer<bool>& onOfferWallClosed)
    : _mediation(mediation), _onAddedCredits(onAddedCredits), _onOfferWallClosed(onOfferWallClosed) {
  VQ::EngineContext::AddUpdateCallbackSafe({this, &IronSourceOfferWallListener::Update});
  mediation.OfferWallClosed.Add({this, &IronSourceOfferWallListener::OnClosed});
  mediation.OfferWallShowFailed.Add({this, &IronSourceOfferWallListener::OnShowFailed});
  mediation.OfferWallCredited.Add({this, &IronSourceOfferWallListener::OnCredited});
  mediation.OfferWallCreditsFailed.Add({this, &IronSourceOfferWallListener::OnCreditsFailed});
}

IronSourceOfferWallListener::~IronSourceOfferWallListener() {
  VQ::EngineContext::RemoveUpdateCallbackSafe({this, &IronSourceOfferWallListener::Update});
}

void IronSourceOfferWallListener::Update() {
  if (InternetConnection::Available() && _timer.DeltaTick()) _mediation.GetOfferWallCredits();
}

void IronSourceOfferWallListener::OnClosed() {
  _onOfferWallClosed.ProcessAllCallbacks(true);
  _mediation.GetOfferWallCredits();
}

void IronSourceOfferWallListener::OnShowFailed(const MediationError& error) {
  _onOfferWallClosed.ProcessAllCallbacks(false);
  Trace("show offerwall", error);
}

void IronSourceOfferWallListener::OnCredited(const VQ::Json& credits) {
  _onAddedCredits.ProcessAllCallbacks(VQ::JsonExtensions::GetInt(credits, "credits"));
}

void IronSourceOfferWallListener::OnCreditsFailed(const MediationError& error) {
  Trace("offerwall get credits", error);
}

void IronSourceAdProvider::Init(std::function<void(int)> onAddedCredits) {
  if (!_mediation) return;
  _mediation->Init(_getSegment());
  _mediation->SetPaused(false);
  _offerWallCallbacks.AddCallback(std::move(onAddedCredits), true);
  VQ::EngineContext::Instance().OnPause.Subscribe(this, {this, &IronSourceAdProvider::OnAppPauseStateChanged});
  _rewardAds = std::make_unique<IronSourceRewardAdListener>(*_mediation);
  _interstitials = std::make_unique<IronSourceInterstitialListener>(*_mediation, *_rewardAds);
}

void IronSourceAdProvider::Deinit() {
  if (!IsInitialized()) return;
  if (auto* context = VQ::EngineContext::SafeInstance())
    context->OnPause.Unsubscribe({this, &IronSourceAdProvider::OnAppPauseStateChanged});
  const auto rewardAds = std::move(_rewardAds);
  const auto interstitials = std::move(_interstitials);
  rewardAds->Callbacks.ProcessAllCallbacks(false);
  interstitials->Callbacks.ProcessAllCallbacks(false);
}

BaseAdListener& IronSourceAdProvider::ListenerOf(AdType adType) const {
  return adType == AdType::RewardAd ? static_cast<BaseAdListener&>(*_rewardAds) : *_interstitials;
}

bool IronSourceAdProvider::CanShowAd(AdType adType) { return IsInitialized() && ListenerOf(adType).CanShowAd(); }

void IronSourceAdProvider::ShowAd(AdType adType, const std::string& placementName, std::function<void()>,
                                  Answer onFinish) {
  if (!CanShowAd(adType)) return onFinish(false);
  ListenerOf(adType).Callbacks.AddCallback(std::move(onFinish), false);
  ListenerOf(adType).ShowAd(placementName);
}

}  // namespace Verdalis
