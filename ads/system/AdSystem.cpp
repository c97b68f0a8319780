/*
 * Decides whether an ad may be shown, runs one show at a time and reports how it went. TryShow
 * checks readiness, puts a Show into _show and starts it; the network or an ad window calls back
 * into that Show, which then tries the next way or calls Finish. The limits, the spacing, the
 * choice of our own ads and the reported counts all read one saved history, to which tracked
 * attempts are added before they are shown. Init starts the resources and the frame update;
 * Destroy undoes both and answers a running show with false.
 */
#include "ads/system/AdSystem.h"

#include "engine/device/Device.h"
#include "framework/scenes/EngineContext.h"

namespace Tovarel::AdSystem {
namespace {

using AdCommon::AdUnit;
using AdCommon::CloseReason;

bool IsOnline() { return engine::Device::Current().IsOnline(); }

}  // namespace

// From the press to the answer. Tries one way after the other until an ad was seen or none is left: the network, what
// is configured of that kind, and at last a picture that came with the game.
class AdSystem::Show final : public AdCommon::IAdUnitHandler, public std::enable_shared_from_this<Show> {
 public:
  // _shownKind reads the member and not the parameter, which has been moved from by then. This
  // relies on _request being declared before _shownKind.
  Show(AdSystem& system, ShowRequest request)
      : _system(system), _request(std::move(request)), _shownKind(_request.Kind) {}

  const ShowRequest& Request() const { return _request; }
  bool Start() { return ShowOnNetwork() || ShowOwn(_request.Kind, false); }
  // The flag is set before the window goes, so a network answer that arrives during or after the
  // closing is dropped.
  void End() {
    _isOver = true;
    _window.reset();
    if (_system._network) _system._network->EndShows();
  }

  // A film gets no timer. A picture takes its delay from the configuration it was chosen from:
  // CloseButtonShowDelay if an interstitial was asked for, FallbackShowDelay if it stands for a
  // film.
  std::optional<float> GetCloseAdButtonShowTimer(const AdUnit&) const override {
    if (_shownKind == AdKind::Rewarded) return {};
    const auto config = _isFallback ? _system._resources.FallbackConfig() : _system._resources.Config();
    return StandsForFilm() ? config->RewardedRules.FallbackShowDelay : config->InterstitialRules.CloseButtonShowDelay;
  }
  float GetLoadingDelay(const AdUnit&) const override { return 0; }
  // This goes by the requested kind, so the back button doesn't close a picture that stands for a
  // film.
  bool IsClosableByBackButton(const AdUnit&) const override { return _request.Kind == AdKind::Interstitial; }
  void OpenAdUrl(const AdUnit& unit) override {
    ++_clickCount;
    engine::Device::Current().Open(unit.Url);
  }
  void OnWatched(const AdUnit&) override { _system.OnWatched(); }
  void OnClose(const AdUnit&, CloseReason reason) override {
    // Resetting the window and finishing can each release an owner of this object, so it holds
    // itself until the method returns.
    const auto keep = shared_from_this();
    const bool loadingError = IsLoadingError(reason);
    // The report is sent before anything else is tried, since the next attempt overwrites
    // _shownKind, _ad and _clickCount.
    Report([&] { _system._analytics.SendOwn(Watch(), _ad, _clickCount, loadingError); });
    _window.reset();
    // A loading error is no answer yet and leads to the next way. Other reasons end the show, and
    // of those only Completed gives true.
    if (loadingError)
      GoOn([this] { TryFallback(); });
    else
      _system.Finish(reason == CloseReason::Completed);
  }

 private:
  bool StandsForFilm() const { return _request.Kind != _shownKind; }

  AdSystemAnalytics::Watch Watch() const {
    AdSystemAnalytics::Watch watch{_shownKind, _system.LogicOf(_shownKind).History(), _isOffline};
    // The game's callback is guarded on its own: if it throws, the event is still sent, just
    // without the custom properties.
    if (_shownKind == AdKind::Rewarded && _request.Properties)
      engine::Guarded([&] { watch.CustomProperties = _request.Properties(); });
    return watch;
  }

  // A report that fails costs nobody his reward, and whatever else fails, there is an answer.
  template <class F>
  void Report(F&& send) {
    engine::Guarded([&] {
      _system.SetupUserProperties();
      send();
    });
  }
  template <class F>
  void GoOn(F&& step) {
    // A step may have finished the show before it threw. A second Finish would then meet an empty
    // _show, or the next show that a listener has started.
    if (!engine::Guarded(step) && !_isOver) _system.Finish(false);
  }

  // Runs before the ad is handed to the network or the window, so a tracked ad is already included
  // in the counts of its own report.
  void Begin(AdKind kind, const std::string& adId) {
    _shownKind = kind;
    // The connection is asked once, so the history entry and the later report agree even if it
    // changes during the ad.
    _isOffline = kind == AdKind::Interstitial && !IsOnline();
    if (_request.TrackInHistory) _system.LogicOf(kind).TrackAdWatched(adId, _request.PlacementName, false, _isOffline);
  }

  // True only means that the network was asked; whether it had an ad is learned in
  // OnNetworkFinished. It goes by _shownKind, so TryFallback can use it for an interstitial after
  // a film was requested.
  bool ShowOnNetwork() {
    if (!_system.IsAdNetworkEnabled()) return false;
    Begin(_shownKind, {});
    // The callback holds the show weakly, because the network may answer when the show is long
    // over or gone.
    const auto show = _shownKind == AdKind::Interstitial ? &ZephrinAdNetwork::IAdNetwork::ShowInterstitialAd
                                                         : &ZephrinAdNetwork::IAdNetwork::ShowRewardedAd;
    (*_system._network.*show)(_request.PlacementName, [weak = weak_from_this()](CloseReason reason, const auto& data) {
      const auto self = weak.lock();
      if (self && !self->_isOver) self->GoOn([&] { self->OnNetworkFinished(reason, data); });
    });
    return true;
  }

  void OnNetworkFinished(CloseReason reason, const ZephrinAdNetwork::AdData& data) {
    if (reason == CloseReason::Completed || reason == CloseReason::Cancelled) {
      Report([&] { _system._analytics.SendNetwork(Watch(), data); });
      return _system.Finish(reason == CloseReason::Completed);
    }
    // A film without a matching video of our own goes straight to a picture from the fallback
    // configuration. Passing _isFallback on keeps an interstitial that the network failed to
    // deliver during the fallback within that configuration.
    const bool hasOwn = _shownKind == AdKind::Interstitial || _system._rewardedVideos.TryGetMatchingAds(false);
    if (!(hasOwn ? ShowOwn(_shownKind, _isFallback) : ShowOwn(AdKind::Interstitial, true))) TryFallback();
  }

  // The window is loaded first, so no ad resources are loaded without a place to show them. The
  // show's own state changes only when both are there, so after false the next way starts from an
  // unchanged state.
  bool ShowOwn(AdKind kind, bool useFallbackConfig) {
    auto window = _system._windows.LoadAdWindow();
    auto ad = window ? _system.LogicOf(kind).CreateAdUnitForPlacement(_request.PlacementName, useFallbackConfig)
                     : std::optional<AdUnitState>();
    if (!ad) return false;
    _window = std::move(window);
    _ad = std::move(*ad);
    _isFallback = useFallbackConfig;
    _clickCount = 0;
    Begin(kind, _ad.Id);
    // Init comes last: if the window calls back at once, the ad, the click count and the history
    // entry are already in place.
    _window->Init(_ad.Unit, shared_from_this());
    return true;
  }

  // The exchange lets the fallback be tried once. A picture from the fallback configuration that
  // fails to load comes back here, finds the flag set and ends the show with false.
  void TryFallback() {
    if (std::exchange(_isFallback, true)) return _system.Finish(false);
    _shownKind = AdKind::Interstitial;
    _system._commonSettings.LogWarning("Tovarel.AdSystem.TryShow: try to show interstitial from fallback config");
    // The limits for interstitials apply here even when a film was requested. The private IsReady
    // doesn't look at _show, so it can be asked in the middle of a show.
    if (!_system.IsReady(_system._interstitials) || !(ShowOnNetwork() || ShowOwn(_shownKind, true)))
      _system.Finish(false);
  }

  AdSystem& _system;
  const ShowRequest _request;
  AdKind _shownKind;         // a picture can stand for a film
  bool _isFallback = false;  // what came with the game is the last that is tried
  bool _isOffline = false, _isOver = false;
  AdUnitState _ad;
  int _clickCount = 0;
  std::unique_ptr<AdCommon::IAdWindow> _window;
};

AdSystem::AdSystem(const AdCommon::AdCommonSettings& commonSettings, AdSystemSettings settings,
                   AdCommon::IAdWindowManager& windows, std::unique_ptr<ZephrinAdNetwork::IAdNetwork> network)
    : _commonSettings(commonSettings), _settings(std::move(settings)), _windows(windows), _network(std::move(network)) {
  // Validity is remembered by id, so old results would otherwise be applied to interstitials of
  // the new configuration with the same id.
  _resources.WhenConfigChanges = [this] { _interstitials.ForgetValidity(); };
  if (_network) _network->OnAdWatched.Add({this, &AdSystem::OnWatched});
}

// Unlike Destroy, this fires no closed event. The show refers to this object, so it must be over
// before the members go.
AdSystem::~AdSystem() {
  if (_show) _show->End();
}

void AdSystem::Init() {
  // Takes back an earlier Init first, with its update callback and a show that may still be
  // running.
  Destroy();
  _rewardedVideos.ForgetValidity();
  _resources.Start();
  if (_settings.ValidateEmbeddedResourcesInEditor) _interstitials.ValidateAll();
  if (!_settings.SaveCallback) _globalState.LoadFromDevice();
  VQ::EngineContext::AddUpdateCallbackSafe({this, &AdSystem::Update});
}

void AdSystem::Destroy() {
  VQ::EngineContext::RemoveUpdateCallbackSafe({this, &AdSystem::Update});
  _resources.Stop();
  // Whoever waits for a closed event gets it even when the system is shut down during a show.
  if (_show) Finish(false);
}

// An exception here would end the frame's other callbacks too.
void AdSystem::Update() {
  engine::Guarded(
      [this] { _resources.Update(engine::Clock::UnscaledFrameSeconds(), _settings.IsFeatureEnabledCallback()); });
}

bool AdSystem::IsAdNetworkEnabled() const {
  // The null check stands first, so callers can use _network without another check once this was
  // true.
  return _network && _settings.IsAdNetworkEnabledCallback() && _network->IsReadyToUse();
}

// --- Which ad comes next

bool AdSystem::IsReady(const AdSystemLogic& logic) {
  if (!_settings.IsFeatureEnabledCallback()) return false;
  // The flush has to come before the limits, or yesterday's entries would still count against
  // today's.
  _globalState.TryFlushAdHistory();
  if (!IsWhale() && logic.IsInternalAdWatchLimitReached()) return false;
  // A film needs a connection even if its file is already here; an interstitial doesn't.
  if (&logic == &_rewardedVideos && !IsOnline()) return false;
  // With the network enabled only its availability decides, even when a configured ad is ready.
  return IsAdNetworkEnabled() ? _network->IsServiceAvailable(false) : logic.TryGetMatchingAds(false) != nullptr;
}

// Without a connection, and for a whale, the spacing between ads is not applied. Limits and
// resources are not asked here but in IsReady.
bool AdSystem::ShouldShowNext(const AdSystemLogic& logic) const {
  return _settings.IsFeatureEnabledCallback() && (!IsOnline() || IsWhale() || logic.ShouldShowAdBasedOnHistory());
}

bool AdSystem::IsWhale() const {
  const float revenue = _resources.Config()->WhaleRevenue;
  // A negative WhaleRevenue means that nobody is a whale. The comparison is strict: at 50, a
  // player who spent 50 is none, and one who spent 51 is.
  return _settings.TotalMoneySpentCallback && revenue >= 0 && _settings.TotalMoneySpentCallback() > revenue;
}

std::string AdSystem::PayingType() const {
  if (!_settings.IsPlayerPayerCallback || !_settings.TotalMoneySpentCallback) return "unknown";
  return IsWhale() ? "whale" : _settings.IsPlayerPayerCallback() ? "paying" : "not_paying";
}

// --- Shows

bool AdSystem::TryShowInterstitial(const std::string& placementName, bool trackInHistory) {
  return TryShow({AdKind::Interstitial, placementName, trackInHistory});
}

bool AdSystem::TryShowRewardedVideo(const std::string& placementName, bool trackInHistory,
                                    EventProperties eventProperties) {
  return TryShow({AdKind::Rewarded, placementName, trackInHistory, std::move(eventProperties)});
}

bool AdSystem::TryShow(ShowRequest request) {
  if (!_settings.IsFeatureEnabledCallback()) return false;
  // A disabled feature is refused quietly above; a show that is already running or an ad that
  // isn't ready is logged as an error.
  if (_show || !IsReady(LogicOf(request.Kind))) {
    _commonSettings.LogError("Tovarel.AdSystem.TryShow: {0} for placement '{1}' is not ready", request.Kind,
                             request.PlacementName);
    return false;
  }
  _commonSettings.Log("Tovarel.AdSystem.TryShow: {0}, placement = '{1}'", request.Kind, request.PlacementName);
  // The local copy keeps the show alive through Start, during which Finish may clear _show or a
  // listener may put the next show there.
  const auto show = _show = std::make_shared<Show>(*this, std::move(request));
  bool isStarted = false;
  engine::Guarded([&] { isStarted = show->Start(); });
  // Only a show that is still the current one is withdrawn, and without a closed event, since the
  // caller learns of it from the returned false.
  if (!isStarted && _show == show) {
    _show = nullptr;
    show->End();
  }
  return isStarted;
}

// Also a picture that stands for a film.
void AdSystem::OnWatched() {
  // Both the network's event and our own window lead here, so the requested kind decides whether
  // anyone is told.
  if (_show && _show->Request().Kind == AdKind::Rewarded) OnRewardedVideoWatchedEvent.Fire();
}

// The answer comes last, since it may start the next show.
void AdSystem::Finish(bool isRewarded) {
  // With _show emptied first, a listener that asks for readiness in the event isn't refused
  // because of the show that has just ended.
  const auto show = std::exchange(_show, nullptr);
  show->End();
  if (show->Request().Kind == AdKind::Rewarded)
    OnRewardedVideoClosedEvent.Fire(isRewarded);
  else
    OnInterstitialAdClosedEvent.Fire();
}

// --- What is counted and reported

int AdSystem::TotalWatchedCount(const AdSystemLogic& logic) {
  return logic.History().InternalWatchCount() + logic.History().ThirdPartyWatchCount();
}

int AdSystem::TotalAdWatchedCount() const {
  return _globalState.State.TotalThirdPartyBaseCount + TotalAdInterstitialWatchedCount() +
         TotalAdRewardedWatchedCount();
}

void AdSystem::TrackThirdPartyInterstitialWatched(const std::string& placementName) {
  // The id is empty because no configured ad is behind it. The entry adds to the gap that
  // ShouldShowAdBasedOnHistory measures.
  _interstitials.TrackAdWatched({}, placementName, true, false);
}

void AdSystem::TrackThirdPartyRewardedWatched(const std::string& placementName) {
  _rewardedVideos.TrackAdWatched({}, placementName, true, false);
}

void AdSystem::SendThirdPartyInterstitialWatchEvents(const std::string& placementName, const VQ::Json& impressionData) {
  // This reports and counts nothing itself, so the ad has to be tracked beforehand to be included
  // in the numbers that are sent.
  SetupUserProperties();
  _analytics.SendThirdParty({AdKind::Interstitial, _interstitials.History(), false, impressionData}, placementName);
}

void AdSystem::SendThirdPartyRewardedWatchEvents(const std::string& placementName, const VQ::Json& impressionData) {
  SetupUserProperties();
  _analytics.SendThirdParty({AdKind::Rewarded, _rewardedVideos.History(), false, impressionData}, placementName);
}

void AdSystem::MigrateUserProperties(int adInterstitialWatched, int adRewardedWatched, int totalWatched) {
  AdSystemGlobalState& state = _globalState.State;
  // The totals are replaced and not added to, so a later second call drops what they have gathered
  // since.
  state.InterstitialHistory.TotalThirdPartyCount = adInterstitialWatched;
  state.RewardedHistory.TotalThirdPartyCount = adRewardedWatched;
  state.TotalThirdPartyBaseCount = totalWatched;
  _globalState.SaveGlobalState();
  SetupUserProperties();
}

void AdSystem::SetupUserProperties() const {
  const AdHistory &interstitials = _interstitials.History(), &rewardedVideos = _rewardedVideos.History();
  _analytics.SetUserProperty("ad_watched_total", TotalAdWatchedCount());
  _analytics.SetUserProperty("ad_interstitial_watched", TotalAdInterstitialWatchedCount());
  _analytics.SetUserProperty("ad_module_interstitial_watched", interstitials.InternalWatchCount());
  _analytics.SetUserProperty("ad_interstitial_offline_watched", interstitials.InternalWatchOfflineCount());
  _analytics.SetUserProperty("ad_rewarded_watched", TotalAdRewardedWatchedCount());
  _analytics.SetUserProperty("ad_module_rewarded_watched", rewardedVideos.InternalWatchCount());
  _analytics.SetUserProperty("ad_module_user_paying", PayingType());
}

void AdSystem::RegisterIAP(double price) {
  if (IsAdNetworkEnabled()) _network->RegisterIAP(price);
}

DebugContainer AdSystem::CollectDebugInfo() {
  DebugContainer info{.IsFeatureEnabled = _settings.IsFeatureEnabledCallback(),
                      .ConfigType = _resources.IsRemoteConfigLoaded() ? "remote" : "local",
                      .ConfigVersion = _resources.Config()->Version,
                      .FallbackConfigVersion = _resources.FallbackConfig()->Version,
                      .PlayerPayingType = PayingType(),
                      .IsPlayerWhale = IsWhale()};
  if (_settings.TotalMoneySpentCallback) info.PlayerTotalMoneySpent = _settings.TotalMoneySpentCallback();
  for (const AdKind kind : {AdKind::Interstitial, AdKind::Rewarded}) {
    const AdSystemLogic& logic = LogicOf(kind);
    // It points into the same configuration as the ads of the loop, so comparing addresses marks
    // one entry even where two share an id.
    const AdCommonConfig* next = logic.TryGetMatchingAds(false);
    // WatchCount is today's, while the choice goes by the week's counts, so the ad marked as next
    // need not have the lowest number here.
    for (const AdCommonConfig* ad : logic.GetAdConfigs(false)) {
      info.AdUnits.push_back({.Id = ad->Id,
                              .Type = kind == AdKind::Interstitial ? "interstitial" : "rewarded_video",
                              .IsValid = logic.IsValid(ad->Id),
                              .ShouldBeNext = ad == next,
                              .WatchCount = logic.History().GetCurrentDayAdWatchCountById(ad->Id)});
      for (const std::string& file : {ad->Image, ad->Video})
        if (!file.empty()) info.AdUnits.back().Resources.push_back(_resources.CollectDebugInfo(file));
    }
    info.Limits.push_back({kind == AdKind::Interstitial ? "Interstitial" : "Reward",
                           logic.History().InternalCurrentDayWatchCount(),
                           logic.History().InternalCurrentWeekWatchCount()});
  }
  return info;
}

}  // namespace Tovarel::AdSystem
