#include "framework/content/WebRequestManager.h"

#include "engine/base/Text.h"
#include "framework/core/WrapperException.h"
#include "framework/log/Log.h"

namespace VQ {

static constexpr float SilenceSeconds = 30;  // after which a server is given up

WebRequestSettings& WebRequestSettings::AddHeader(const std::string& name, std::string value) {
  if (Headers.Has(name)) throw InvalidArgumentException("header", "given twice", name);
  Headers.Set(name, std::move(value));
  return *this;
}

WebRequestSettings& WebRequestSettings::AddContentLength() {
  return AddHeader("Content-Length", Body ? std::to_string(Body->size()) : std::string());
}

WebRequestSettings& WebRequestSettings::SetJsonBody(std::string json) {
  Body = std::move(json);
  return AddJsonContentTypeHeader().AddContentLength();
}

const std::string& WebResponse::Data() const {
  static const std::string none;
  return _response ? _response->Body : none;
}

std::string WebResponse::DataAsText() const { return engine::RepairUtf8(Data()); }

std::string WebResponse::ToString() const {
  return engine::Format("Mode: '{0}', Url: '{1}', IsSuccess: {2}, IsTimeOut: {3}, StatusCode: {4}, Error: '{5}'",
                        Mode(), Url(), IsSuccess(), IsTimeOut(), StatusCode(), Error());
}

void WebRequestManager::Send(const std::string& url, engine::HttpVerb method, Handler responseHandler,
                             const Init& init) {
  WebRequestSettings settings = init ? init({}) : WebRequestSettings();
  engine::HttpRequest request{.Verb = method,
                              .Url = url,
                              .IdleTimeout = SilenceSeconds,
                              .MustArrive = settings.MustArrive,
                              .PublicKey = settings.CustomSslPublicKey};
  for (const auto& [name, value] : settings.Headers)
    if (!request.Headers.Set(name, value))
      Log::TraceErrorFormat(LogTag::Web, "Failed to set header: '{0}' => '{1}'", name, value);
  if (settings.Body) request.Body = std::move(*settings.Body);
  if (settings.Timeout) request.Timeout = settings.Timeout->Sec();
  engine::Web::Send(std::move(request), [url, handler = std::move(responseHandler)](const engine::HttpResponse& got) {
    try {
      handler(WebResponse(url, got));
    } catch (...) {
      Log::TraceException(engine::Capture(), true);
    }
  });
}

}  // namespace VQ
