/*
 * Tries one relative path at one base address after another until a request succeeds or the list
 * ends. Get creates the attempt and returns its promise. Send asks at the attempt's current index,
 * and OnResponse either raises the index and sends again or settles the promise. The callback of
 * the running request holds the attempt, so CdnRequest keeps no list of what is under way.
 */
#include "framework/content/CdnRequest.h"

#include "framework/log/Log.h"

namespace VQ {

const std::string& UrlCache::GetUrl(const std::string& base, const std::string& relative) {
  static const std::string none;
  if (base.empty() || relative.empty()) return none;
  // The map doesn't move its elements when it grows, so a returned reference holds until Clear.
  // "a" and "b/c" give "a/b/c".
  std::string& url = _urls[base][relative];
  if (url.empty()) url = base + "/" + relative;
  return url;
}

struct CdnRequest::Attempt {
  std::string RelativeUrl;
  bool IsOptional = false;
  WebRequestManager::Init Init;
  CdnRequest::CdnOverride CdnOverride;
  int BaseIndex = 0;
  engine::Promise<WebResponse> Promise;
};

engine::Promise<WebResponse> CdnRequest::Get(const std::string& relativeUrl, bool isOptional,
                                             WebRequestManager::Init requestInit, CdnOverride cdnOverride) {
  auto attempt = std::make_shared<Attempt>(
      Attempt{relativeUrl, isOptional, std::move(requestInit), std::move(cdnOverride), 0, {}});
  Send(attempt);
  return attempt->Promise;
}

void CdnRequest::Send(const std::shared_ptr<Attempt>& attempt) {
  std::string base = _cdnUtility.GetCustomCdn(attempt->BaseIndex, attempt->CdnOverride);
  if (base.empty()) {
    attempt->Promise.Reject(std::make_shared<engine::Exception>("Invalid baseCdnIndex"));
    return;
  }
  _requestManager.Get(_cdnUtility.GetUrlFromCache(base, attempt->RelativeUrl),
                      engine::WhileLives(*this,
                                         [this, attempt](const WebResponse& response) {
                                           try {
                                             OnResponse(attempt, response);
                                           } catch (...) {
                                             Log::TraceException(engine::Capture(), true);
                                             // An exception before the promise is settled would
                                             // otherwise leave the caller waiting, so it gets an
                                             // empty response.
                                             attempt->Promise.Resolve({});
                                           }
                                         }),
                      attempt->Init);
}

void CdnRequest::OnResponse(const std::shared_ptr<Attempt>& attempt, const WebResponse& response) {
  if (!response.IsSuccess()) {
    // With two addresses, a failure at index 0 finds index 1 and goes on; at index 1 the look-up
    // of 2 is empty and the failure is final.
    if (!_cdnUtility.GetCustomCdn(attempt->BaseIndex + 1, attempt->CdnOverride).empty()) {
      ++attempt->BaseIndex;
      Send(attempt);
      return;
    }
    // For something optional, only "not found" and "forbidden" stay silent; a server error is
    // still logged.
    if (!attempt->IsOptional || (!response.IsNotFound() && !response.IsForbidden()))
      Log::TraceErrorFormat(LogTag::Cdn, "OnSendFailed: All requests to '{0}' failed (statusCode: {1})",
                            attempt->RelativeUrl, response.StatusCode());
  }
  attempt->Promise.Resolve(response);
}

}  // namespace VQ
