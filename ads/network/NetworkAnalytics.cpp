#include "ads/network/NetworkAnalytics.h"

#include "ads/network/IAdNetwork.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "framework/analytics/AmplitudeSender.h"
#include "framework/core/ProjectContext.h"
#include "framework/core/TimeUtils.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

using VQ::Json;

void Add(Json& properties, const RequestTimings& timings) {
  for (const auto& [name, seconds] : timings) properties[name] = VQ::Analytics::Amplitude::Exact(seconds);
}

}  // namespace

bool AnalyticsHandler::IsActive() {
  return !_settings.Servers.Analytics.empty() && !_settings.Servers.AnalyticsKey.empty() && !_appName().empty();
}

void AnalyticsHandler::Send(std::string_view eventName, Json properties, WhenSent whenSent) {
  if (!IsActive()) return;
  if (_sessionId == 0) _sessionId = VQ::TimeUtils::ConvertToUnixMsTimestamp(engine::Clock::UtcNow());
  const engine::Device& device = engine::Device::Current();
  const Json event{{"user_id", _user.AdvertisingId()},
                   {"event_type", eventName},
                   {"user_properties",
                    {{"project_name", _appName()},
                     {"adnetwork_version", NetworkVersion},
                     {"game_version", VQ::ProjectContextResolver::Version().ClientVerString()},
                     {"user_id", _user.AdvertisingId()}}},
                   {"event_properties", std::move(properties)},
                   {"device_id", device.Id()},
                   {"ip", "$remote"},
                   {"platform", engine::Print(DeviceDetector::Platform)},
                   {"os_name", device.OperatingSystem()},
                   {"session_id", _sessionId}};
  VQ::Analytics::Amplitude::PostEvent(
      _requestManager, _settings.Servers.Analytics, _settings.Servers.AnalyticsKey, event,
      engine::WhileLives(*this, [this, whenSent = std::move(whenSent)](const VQ::WebResponse& response) {
        if (!response.IsSuccess())
          _commonSettings.LogWarning("Tovarel.AmplitudeWrapper.OnSendEvent: responseCode = {0}, text = '{1}'",
                                     response.StatusCode(), response.DataAsText());
        if (whenSent) whenSent(response.IsSuccess());
      }));
}

// The beginning

void AnalyticsHandler::TrySendInitializationEvent(const std::string& userId) {
  if (_isInitialized || userId.empty()) return;
  Send("initialization", Json::object(), [this, userId](bool isDelivered) {
    _isInitialized |= isDelivered;
    TrySendFirstStartEvent(userId);
  });
}

void AnalyticsHandler::TrySendFirstStartEvent(const std::string& userId) {
  const AnalyticsState& known = State().Analytics;
  if (known.IsFirstStartEventSent && known.FirstStartUserId == userId) return;
  Send("install", Json::object(), [this, userId](bool isDelivered) {
    if (!isDelivered) return;
    State().Analytics = {userId, true};
    VQ::ProjectContextResolver::DeviceStorage()->SetString(RuntimeState::Key, VQ::JsonTextSerializer().ToJson(State()));
  });
}

void AnalyticsHandler::Update() {
  if (_isInitialized || !IsActive()) return;
  _timer += engine::Clock::UnscaledFrameSeconds();
  if (_timer < _checkInterval) return;
  _timer = 0;
  _checkInterval *= 2;
  if (_user.AdvertisingId().empty()) _user.Refresh();
  if (engine::Device::Current().IsOnline()) TrySendInitializationEvent(_user.AdvertisingId());
}

RuntimeState& AnalyticsHandler::State() {
  if (_state) return *_state;
  _state.emplace();
  const std::string json = VQ::ProjectContextResolver::DeviceStorage()->GetString(RuntimeState::Key);
  try {
    if (!json.empty()) _state = VQ::JsonTextSerializer().ToObject<RuntimeState>(json);
  } catch (...) {
    _commonSettings.LogError("Tovarel.StateManager.Load: failed to parse RuntimeState from json: '{0}'", json);
  }
  return *_state;
}

// Ads

void AnalyticsHandler::SendAdWatchedEvent(std::string_view companyId, std::string_view creativeId,
                                          std::string_view customCreativeId, bool click, bool fromCache,
                                          const RequestTimings& timings) {
  Json properties{{"company_id", companyId},
                  {"creative_id", creativeId},
                  {"custom_creative_id", customCreativeId},
                  {"click", click},
                  {"from_cache", fromCache}};
  Add(properties, timings);
  Send("ad_watched", std::move(properties));
}

void AnalyticsHandler::SendAdCachedEvent(std::string_view companyId, std::string_view creativeId,
                                         std::string_view customCreativeId, const RequestTimings& timings) {
  Json properties{{"company_id", companyId}, {"creative_id", creativeId}, {"custom_creative_id", customCreativeId}};
  Add(properties, timings);
  Send("ad_cached", std::move(properties));
}

void AnalyticsHandler::SendAdFailedEvent(std::string_view reason, const CompletedRequestInfo& request,
                                         const RequestFlags& flags, const ErrorDto* error) {
  Json properties{
      {"reason", reason}, {"background", flags.Background}, {"from_cache", flags.FromCache}, {"url", request.Url}};
  if (error && !error->ErrorName.empty()) properties["error_name"] = error->ErrorName;
  if (error && !error->ErrorDetails.empty())
    properties["error_details"] = CompactAndSplitStringFieldToChunks(error->ErrorDetails);
  const auto add = [&](std::string_view name, std::string_view text) {
    int index = 0;
    for (std::string& each : CompactAndSplitStringFieldToChunks(text))
      properties[engine::Format("{0}_{1}", name, index++)] = std::move(each);
  };
  add("request", request.Request);
  add("response", request.Response);
  Add(properties, request.Timings);
  Send("ad_failed", std::move(properties));
}

std::vector<std::string> AnalyticsHandler::CompactAndSplitStringFieldToChunks(std::string_view text) {
  constexpr size_t Length = 1024;
  std::u16string rest = engine::ToUtf16(text);
  std::erase_if(rest, [](char16_t c) {
    return c == ' ' || (c >= 9 && c <= 13) || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
           c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
  });
  std::vector<std::string> chunks;
  for (size_t start = 0; start < rest.size(); start += Length)
    chunks.push_back(engine::ToUtf8(std::u16string_view(rest).substr(start, Length)));
  return chunks;
}

}  // namespace Tovarel::ZephrinAdNetwork
