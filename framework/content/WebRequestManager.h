#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/web/Web.h"
#include "framework/core/TimeDelta.h"

namespace VQ {

// What a request carries beside its address:
//   [](WebRequestSettings settings) { return settings.SetJsonBody(json); }
struct WebRequestSettings {
  engine::OrderedMap<std::string, std::string> Headers;
  std::optional<std::string> Body;
  std::optional<TimeDelta> Timeout;  // whole seconds count
  bool MustArrive = false;           // also when the game ends meanwhile
  std::string CustomSslPublicKey;    // the only one that the server may have: DER as hexadecimal digits

  WebRequestSettings& AddHeader(const std::string& name, std::string value);  // throws when it is there already
  WebRequestSettings& AddJsonContentTypeHeader() { return AddHeader("Content-Type", "application/json"); }
  WebRequestSettings& AddContentLength();
  WebRequestSettings& AddIfNoneMatch(std::string etag) { return AddHeader("If-None-Match", std::move(etag)); }
  WebRequestSettings& SetJsonBody(std::string json);
};

// What became of a request. Copies share the body.
class WebResponse {
 public:
  WebResponse() = default;  // of no request
  WebResponse(std::string url, engine::HttpResponse response)
      : _url(std::move(url)), _response(std::make_shared<engine::HttpResponse>(std::move(response))) {}

  bool IsSuccess() const { return (StatusCode() >= 200 && StatusCode() <= 299) || IsNotModified(); }
  int64_t StatusCode() const { return _response ? _response->Status : -1; }
  bool IsTimeOut() const { return _response && _response->ConnectionFailed; }  // no server, or not in time
  bool IsNotModified() const { return StatusCode() == 304; }
  bool IsForbidden() const { return StatusCode() == 403; }
  bool IsNotFound() const { return StatusCode() == 404; }
  const std::string& Data() const;
  std::string DataAsText() const;
  std::string ETag() const { return _response ? std::string(_response->Headers.Get("ETag")) : std::string(); }
  std::string Error() const { return _response ? _response->Error : std::string(); }
  const std::string& Url() const { return _url; }
  std::string Mode() const { return _response ? "EngineWebRequest" : ""; }
  std::string ToString() const;

 private:
  std::string _url;
  std::shared_ptr<const engine::HttpResponse> _response;
};

// Requests to absolute addresses. The handler hears of the result once, in a later frame. Main thread only.
class WebRequestManager {
 public:
  using Handler = std::function<void(const WebResponse&)>;
  using Init = std::function<WebRequestSettings(WebRequestSettings)>;

  void Get(const std::string& url, Handler responseHandler, const Init& init = {}) {
    Send(url, engine::HttpVerb::Get, std::move(responseHandler), init);
  }
  void Post(const std::string& url, Handler responseHandler, const Init& init = {}) {
    Send(url, engine::HttpVerb::Post, std::move(responseHandler), init);
  }

 private:
  static void Send(const std::string& url, engine::HttpVerb method, Handler responseHandler, const Init& init);
};

}  // namespace VQ
