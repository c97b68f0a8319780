#include "ads/network/RequestManager.h"

#include "ads/network/UserDetection.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

constexpr float IdleTimeout = 30;            // or a silent server would never be asked again
constexpr uint64_t MostTextBytes = 4 << 20;  // of what isn't written into a file

}  // namespace

void RequestManager::Send(std::string operation, engine::HttpRequest request, Handler handler) {
  request.Headers.Set("User-Agent", DeviceDetector::UserAgent());
  if (request.Timeout <= 0 && request.IdleTimeout <= 0) request.IdleTimeout = IdleTimeout;
  if (request.MostBytes == 0) request.MostBytes = MostTextBytes;
  std::string url = request.Url;
  engine::Web::Send(std::move(request), engine::WhileLives(*this, [=, this](const engine::HttpResponse& response) {
                      const bool isSuccess = IsSuccess(operation, url, response);
                      if (handler) handler(response, isSuccess);
                    }));
}

bool RequestManager::IsSuccess(const std::string& operation, const std::string& url,
                               const engine::HttpResponse& response) const {
  if (response.ConnectionFailed)
    _settings.LogWarning("Tovarel.{0}: url = '{1}', connection error", operation, url);
  else if (response.Status >= 400)
    _settings.LogError("Tovarel.{0}: url = '{1}', protocol error ({2})", operation, url, response.Status);
  else
    return true;
  return false;
}

}  // namespace Tovarel::ZephrinAdNetwork
