#include "ads/network/AdNetworkManager.h"

#include "engine/device/Device.h"
#include "framework/scenes/EngineContext.h"

namespace Tovarel::ZephrinAdNetwork {

using AdCommon::AdUnit;
using AdCommon::CloseReason;

// From the question to one answer. It is over as soon as the network has forgotten it.
class AdNetworkManager::Show final : public AdCommon::IAdUnitHandler, public std::enable_shared_from_this<Show> {
 public:
  Show(AdNetworkManager& network, AdRequest request, AdFinishCallback onAdFinish)
      : _network(network), _request(std::move(request)), _onAdFinish(std::move(onAdFinish)) {}

  void Start() {
    Try([this] { Begin(); });
  }
  void End() { _window.reset(); }

  std::optional<float> GetCloseAdButtonShowTimer(const AdUnit&) const override {
    if (_request.IsRewardedAd) return {};
    return _network._settings.InterstitialCloseButtonShowDelay;
  }
  float GetLoadingDelay(const AdUnit&) const override {
    const float* seconds = _request.Timings->Find("full_request_time");
    return seconds ? *seconds : 0;
  }
  bool IsClosableByBackButton(const AdUnit&) const override { return !_request.IsRewardedAd; }
  void OpenAdUrl(const AdUnit& unit) override {
    _isClicked = true;
    const std::string& clickUrl = _ad.Bid.Ext.ClickUrl;
    if (clickUrl != unit.Url) Track("OrbisalRequestManager.OnClickTrackingRequestFinished", clickUrl);
    engine::Device::Current().Open(unit.Url);
  }
  void OnWatched(const AdUnit&) override { _network.OnAdWatched.Fire(); }
  void OnClose(const AdUnit& unit, CloseReason reason) override {
    Finish(reason, {.PlacementName = _request.PlacementName,
                    .CompanyId = _ad.Bid.CId,
                    .AdSetId = _ad.Bid.AdId,
                    .CreativeType = std::string(unit.CreativeType())});
  }

 private:
  template <class F>
  void Try(F&& step) {
    if (!engine::Guarded(step)) Fail(CloseReason::Error_UnexpectedException);
  }
  void Fail(CloseReason reason) { Finish(reason, {.PlacementName = _request.PlacementName}); }

  void Begin() {
    _network._commonSettings.Log("Tovarel.AdNetworkManager.{0}: placementName = '{1}'",
                                 _request.IsRewardedAd ? "ShowRewardedAd" : "ShowInterstitialAd",
                                 _request.PlacementName);
    if (!_network._configs.CurrentConfig()) return Fail(CloseReason::NotSupported);
    _window = _network._windows.LoadAdWindow();
    if (!_window) return Fail(CloseReason::Error_InvalidPrefab);
    _window->InitLoader();
    const auto self = shared_from_this();
    const auto present = [self](CompleteAdResponse ad) { self->Try([&] { self->Present(std::move(ad)); }); };
    if (!_network._cache.TryConsumeCachedItem(_request.IsRewardedAd, present))
      _network._services.ProcessAdRequest(
          _request, [self](CloseReason reason, const AdData& data) { self->Finish(reason, data); }, present);
  }

  void Present(CompleteAdResponse ad) {
    if (!_window) return;
    _ad = std::move(ad);
    _network._commonSettings.Log(
        "Tovarel.AdNetworkManager.ShowAdUnit: actual URLs for click tracking = {0} and redirect = {1}",
        _ad.Bid.Ext.ClickUrl, _ad.AdUnit.Url);
    Track("OrbisalRequestManager.OnLoadImpressionImageFinished", _ad.Bid.Ext.RenderUrl);
    _window->Init(_ad.AdUnit, shared_from_this(),
                  [timings = _request.Timings](float seconds) { timings->Set("video_prepare_time", seconds); });
  }

  void Track(std::string operation, const std::string& url) {
    _network._requests.Send(std::move(operation), {.Url = url, .Timeout = _network._settings.WebRequestTimeOut});
  }

  void Finish(CloseReason reason, const AdData& data) {
    const auto self = shared_from_this();
    if (std::erase(_network._shows, self) == 0) return;
    _network._commonSettings.Log("Tovarel.AdNetworkManager.HandleAdFinishError: reason = '{0}', isCacheUsed = '{1}'",
                                 reason, _ad.IsCached);
    _window.reset();
    engine::Guarded([&] {
      if (reason == CloseReason::Completed || reason == CloseReason::Cancelled)
        _network._analytics.SendAdWatchedEvent(_ad.Bid.CId, _ad.Bid.AdId, _ad.CustomCreativeId, _isClicked,
                                               _ad.IsCached, *_request.Timings);
      else
        ReportFailure(_network._analytics, reason, {.FromCache = _ad.IsCached}, data, *_request.Timings);
    });
    _onAdFinish(reason, data);
  }

  AdNetworkManager& _network;
  const AdRequest _request;
  const AdFinishCallback _onAdFinish;
  std::unique_ptr<AdCommon::IAdWindow> _window;
  CompleteAdResponse _ad;
  bool _isClicked = false;
};

AdNetworkManager::AdNetworkManager(const AdCommon::AdCommonSettings& commonSettings, AdNetworkSettings settings,
                                   AdCommon::IAdWindowManager& windows)
    : _commonSettings(commonSettings), _settings(std::move(settings)), _windows(windows) {
  if (!IsReadyToUse()) return;
  _monitor.emplace(_commonSettings, _settings, _endpoints);
  VQ::EngineContext::AddUpdateCallbackSafe({this, &AdNetworkManager::Update});
}

void AdNetworkManager::EndShows() {
  for (const auto& each : std::exchange(_shows, {})) each->End();
}

// An exception here would end the frame's other callbacks too.
void AdNetworkManager::Update() {
  const AdNetworkServers& servers = _settings.Servers;
  if (!servers.IpEcho.empty() && !_settings.CustomIpResolver) engine::Guarded([this] { _ip.Update(); });
  if (!servers.IpToCountry.empty() && !_settings.CustomGeoResolver) engine::Guarded([this] { _geo.Update(); });
  engine::Guarded([this] { _analytics.Update(); });
  if (!std::exchange(_hasBegun, true)) engine::Guarded([this] { _cache.Init(); });
}

void AdNetworkManager::StartShow(AdRequest request, AdFinishCallback onAdFinish) {
  const auto show = std::make_shared<Show>(*this, std::move(request), std::move(onAdFinish));
  _shows.push_back(show);
  show->Start();
}

}  // namespace Tovarel::ZephrinAdNetwork
