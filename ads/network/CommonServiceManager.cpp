#include "ads/network/CommonServiceManager.h"

#include "engine/device/Device.h"

namespace Tovarel::ZephrinAdNetwork {

using AdCommon::CloseReason;

void ReportFailure(AnalyticsHandler& analytics, CloseReason reason, RequestFlags flags, const AdData& data,
                   const RequestTimings& timings) {
  const ErrorDto error{data.ErrorName, data.ErrorDetails};
  analytics.SendAdFailedEvent(engine::Print(reason), {data.Url, data.Request, data.Response, timings}, flags, &error);
}

// From the question to one answer, whatever comes in between.
class CommonServiceManager::Purchase final : public std::enable_shared_from_this<Purchase> {
 public:
  Purchase(CommonServiceManager& services, AdRequest request, AdFinishCallback onAdError,
           CompleteAdResponseCallback onCompleteAdReady)
      : _services(services),
        _request(std::move(request)),
        _onAdError(std::move(onAdError)),
        _onCompleteAdReady(std::move(onCompleteAdReady)) {
    _data.PlacementName = _request.PlacementName;
  }
  void Start() { Step (&Purchase::Ask)(); }

 private:
  // The next step, as a callback. One that throws is the last.
  template <class... A>
  std::function<void(A...)> Step(void (Purchase::*step)(A...)) {
    return [self = shared_from_this(), step](A... arguments) {
      if (!engine::Guarded([&] { (self.get()->*step)(arguments...); }))
        self->Fail(CloseReason::Error_UnexpectedException);
    };
  }
  template <class... A>
  void Log(std::string_view message, const A&... arguments) const {
    _services._commonSettings.Log(message, arguments...);
  }
  void Fail(CloseReason reason) {
    if (!std::exchange(_isOver, true)) _onAdError(reason, _data);
  }

  void Refuse(std::string_view message) {
    _services._commonSettings.LogError(message);
    Fail(CloseReason::Error_InvalidResponse);
  }

  void Ask() {
    _services._users.Refresh();
    _services._analytics.TrySendInitializationEvent(_services._users.AdvertisingId());
    if (_services._endpoints.SelectDomain().empty() || !engine::Device::Current().IsOnline()) {
      Log("Tovarel.OrbisalRequestManager.SendRequest: exchange = '{0}', internet reachability = '{1}'",
          _services._endpoints.SelectDomain(), engine::Device::Current().Reachability());
      _data.ErrorName = "NoConnection";
      return Fail(CloseReason::NotAvailable);
    }
    const std::string url = _services._endpoints.CreateRequestUrl();
    _ad.RequestUrl = _data.Url = url;
    _json = _services._dtoFactory.CreateAdRequest(_request);
    Log("Tovarel.OrbisalRequestManager.SendRequest(url = '{0}'):\n{1}", url, _json);
    _isDebugMode = _services._settings.IsDebugModeCallback();
    engine::HttpRequest request{
        .Verb = engine::HttpVerb::Post, .Url = url, .Body = _json, .Timeout = _services._settings.WebRequestTimeOut};
    request.Headers.Set("Content-Type", "application/json");
    if (_isDebugMode) request.Headers.Set("KRITTER-DEBUG-SYSTEM", "TRUE");
    _exchangeWatch.Restart();
    _services._requests.Send("OrbisalRequestManager.HandleRequestResult", std::move(request),
                             Step(&Purchase::TakeAnswer));
  }

  void TakeAnswer(const engine::HttpResponse& response, bool isSuccess) {
    _request.Timings->Set("exchange_request_time", _exchangeWatch.Seconds());
    const bool isEmpty = isSuccess && (_isDebugMode || response.Body.empty());
    if (_isDebugMode)
      _services._commonSettings.LogWarning("Tovarel.OrbisalRequestManager.HandleRequestResult(url = '{0}'): {1}",
                                           _data.Url, response.Body);
    else
      Log("Tovarel.OrbisalRequestManager.HandleRequestResult: url = '{0}', status code = {1}, response = '{2}'",
          _data.Url, response.Status, response.Body);
    BidResponse answer;
    if (isSuccess && !isEmpty && TryDeserialize(response.Body, answer)) return TakeBids(answer);
    _data.Request = _json;
    _data.Response = response.Body;
    if (isEmpty) return Fail(CloseReason::NotAvailable);
    _data.ErrorName = engine::Format("ServerError: {0}", response.Status);
    _data.ErrorDetails = response.Error;
    Fail(CloseReason::Error_ErrorResponse);
  }

  bool TryDeserialize(const std::string& json, BidResponse& answer) const {
    try {
      answer = VQ::JsonTextSerializer().ToObject<BidResponse>(json);
      return true;
    } catch (...) {
      _services._commonSettings.LogError(
          "Tovarel.ResponseSerializer.TryDeserialize: invalid response format: '{0}', json = '{1}'",
          engine::Capture()->Message(), json);
      return false;
    }
  }

  void TakeBids(const BidResponse& answer) {
    if (!ValidateBidResponse(answer)) return Fail(CloseReason::Error_InvalidResponse);
    const std::vector<Bid>& bids = answer.SeatBid[0].Bid;
    const auto video = std::ranges::find(bids, "video", &Bid::ImpId);
    _ad.Bid = video == bids.end() ? bids[0] : *video;
    const BidExt& ext = _ad.Bid.Ext;
    Log("Tovarel.CommonServiceManager.SelectBid: found {0} bids, use bid = {1}, creative format = {2}", bids.size(),
        _ad.Bid.Id, ext.CreativeFormat);
    if (ext.CreativeFormat == CreativeFormat::VideoAd) {
      _ad.AdUnit.VideoUrl = FindVideo(_services._commonSettings, _ad.Bid.Adm);
      if (_ad.AdUnit.VideoUrl.empty())
        return Refuse("Tovarel.CommonServiceManager.OnVideoAdRequestDone: unsupported VAST layout");
      LoadMetadata();
    } else if (ext.CreativeFormat == CreativeFormat::Banner) {
      if (ext.ImageUrl.empty()) return Refuse("Tovarel.CommonServiceManager.OnBannerAdRequestDone: no image url");
      _services._files.LoadPicture(CachedFileType::Static, ext.ImageUrl, _request.Timings, Step(&Purchase::TakeBanner));
    } else {
      _services._commonSettings.LogError("Tovarel.CommonServiceManager.OnAdRequestDone: invalid creative format = {0}",
                                         ext.CreativeFormat);
      Fail(CloseReason::Error_InvalidCreativeFormat);
    }
  }

  bool ValidateBidResponse(const BidResponse& answer) const {
    const AdCommon::AdCommonSettings& settings = _services._commonSettings;
    if (answer.Nbr) {
      constexpr std::string_view message = "Tovarel.CommonServiceManager.LogNbrStatus: reason = {0}";
      const auto reason = static_cast<NbrMode>(*answer.Nbr);
      if (reason > NbrMode::InvalidRequest && reason <= NbrMode::DailyDomainCapMet)
        settings.LogWarning(message, reason);
      else
        settings.LogError(message, reason);
      return false;
    }
    std::string_view fault;
    if (answer.SeatBid.empty())
      fault = "empty seatbid";
    else if (answer.SeatBid[0].Bid.empty())
      fault = "empty bids";
    else
      for (const Bid& each : answer.SeatBid[0].Bid)
        if (each.Ext.RenderUrl.empty() || each.Ext.ClickUrl.empty())
          fault = each.Ext.RenderUrl.empty() ? "empty bid.ext.renderUrl" : "empty bid.ext.clickUrl";
    if (!fault.empty()) settings.LogError("Tovarel.CommonServiceManager.ValidateBidResponse: {0}", fault);
    return fault.empty();
  }

  void TakeBanner(std::shared_ptr<engine::Sprite> image) {
    if (!image) return Fail(CloseReason::Error_InvalidResponse);
    _ad.AdUnit.Image = std::move(image);
    LoadMetadata();
  }

  void LoadMetadata() {
    _services._metadata.TryLoadMetadata(_ad.Bid.CId, _ad.Bid.AdId, _request.Timings, Step(&Purchase::TakeMetadata));
  }

  void TakeMetadata(const AdNetworkAppMetadata* metadata, CloseReason reason) {
    if (!metadata) return Fail(reason);
    _ad.AdUnit.AppMetadata = metadata->StandardMetadata;
    _ad.AdUnit.Url = metadata->RedirectUrl.empty() ? _ad.Bid.Ext.ClickUrl : metadata->RedirectUrl;
    _ad.CustomCreativeId = metadata->CustomCreativeId;
    _request.Timings->Set("full_request_time", _fullWatch.Seconds());
    if (!std::exchange(_isOver, true)) _onCompleteAdReady(std::move(_ad));
  }

  CommonServiceManager& _services;
  const AdRequest _request;
  const AdFinishCallback _onAdError;
  const CompleteAdResponseCallback _onCompleteAdReady;
  engine::Stopwatch _fullWatch, _exchangeWatch;
  std::string _json;
  bool _isDebugMode = false, _isOver = false;
  CompleteAdResponse _ad;
  AdData _data;  // what is told of a failure
};

void CommonServiceManager::ProcessAdRequest(AdRequest request, AdFinishCallback onAdError,
                                            CompleteAdResponseCallback onCompleteAdReady) {
  std::make_shared<Purchase>(*this, std::move(request), std::move(onAdError), std::move(onCompleteAdReady))->Start();
}

}  // namespace Tovarel::ZephrinAdNetwork
