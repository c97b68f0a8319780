#include "framework/analytics/AmplitudeSender.h"

#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "framework/log/Log.h"

namespace VQ::Analytics::Amplitude {

Json Exact(float number) { return Json::parse(engine::PrintExact(number), nullptr, false); }

void PostEvent(WebRequestManager& requestManager, const std::string& serverUrl, const std::string& apiKey,
               const Json& event, WebRequestManager::Handler responseHandler) {
  const Json envelope{{"api_key", apiKey}, {"events", Json::array({event})}};
  // Names from other programs may hold anything.
  std::string body = envelope.dump(-1, ' ', false, Json::error_handler_t::replace);
  requestManager.Post(serverUrl + "/2/httpapi", std::move(responseHandler), [&](WebRequestSettings settings) {
    settings.Timeout = TimeDelta::FromSec(30);
    settings.MustArrive = true;
    return settings.SetJsonBody(std::move(body));
  });
}

void MobileAmplitudePlatformWrapper::LogRevenue(const Revenue& revenue) {
  if (_isFromAppStore) return _sdk->LogRevenue(revenue);
  _sdk->LogEvent(revenue.EventName(), {{"$price", engine::Print(revenue.Price)},
                                       {"$productId", revenue.ProductId},
                                       {"$quantity", revenue.Quantity},
                                       {"$revenue", Exact(revenue.Sum())},
                                       {"$receipt", revenue.Receipt},
                                       {"$signature", revenue.Signature},
                                       {"$revenueType", ""}});
}

void DesktopAmplitudePlatformWrapper::Init(const std::string& apiKey) {
  _apiKey = apiKey;
  _sessionId = engine::Clock::UtcNow().UnixSeconds();
}

void DesktopAmplitudePlatformWrapper::SetUserProperty(std::string_view name, std::string_view value) {
  _userProperties[std::string(name)] = value;
}

void DesktopAmplitudePlatformWrapper::LogEvent(std::string_view eventName, const Json& parameters) {
  SendEvent(eventName, parameters, nullptr);
}

void DesktopAmplitudePlatformWrapper::LogRevenue(const Revenue& revenue) {
  SendEvent(revenue.EventName(), nullptr,
            {{"price", Exact(revenue.Price)},
             {"quantity", revenue.Quantity},
             {"revenue", Exact(revenue.Sum())},
             {"revenueType", ""},
             {"productId", revenue.ProductId}});
}

void DesktopAmplitudePlatformWrapper::SendEvent(std::string_view eventName, const Json& parameters, const Json& more) {
  if (_serverUrl.empty() || _apiKey.empty()) return;
  const auto id = _userProperties.find(UserIdPropertyKey);
  const std::string userId = id == _userProperties.end() ? "" : id->second;
  const engine::Device& device = engine::Device::Current();
  Json event{{"user_id", userId},
             {"event_type", eventName},
             {"user_properties", _userProperties},
             {"event_properties", parameters},
             {"device_id", userId},
             {"ip", "$remote"},  // the address that the request comes from
             {"platform", engine::Print(engine::Platform::Desktop)},
             {"app_version", ProjectContextResolver::Version().ClientVerString()},
             {"language", device.LanguageCode()},
             {"os_name", device.OperatingSystem()},
             {"session_id", _sessionId}};
  if (more.is_object()) event.update(more);
  PostEvent(_requestManager, _serverUrl, _apiKey, event, [](const WebResponse& response) {
    if (!response.IsSuccess())
      Log::TraceErrorFormat(
          LogTag::Analytics,
          "DesktopAmplitudePlatformWrapper.OnSendEvent: IsSuccess? {0}, StatusCode: {1}, DataAsText: '{2}'",
          response.IsSuccess(), response.StatusCode(), response.DataAsText());
  });
}

}  // namespace VQ::Analytics::Amplitude
