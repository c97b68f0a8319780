// What the ad network reports of itself, apart from the game and under a key of its own.
#pragma once

#include <nlohmann/json.hpp>

#include "ads/network/UserDetection.h"
#include "engine/base/OrderedMap.h"
#include "framework/content/WebRequestManager.h"
#include "framework/core/Json.h"

namespace Tovarel::ZephrinAdNetwork {

using RequestTimings = engine::OrderedMap<std::string, float>;  // seconds that each step took

// A request to the exchange that has ended.
struct CompletedRequestInfo {
  std::string Url = {}, Request = {}, Response = {};
  RequestTimings Timings = {};
};
struct RequestFlags {
  bool Background = false;  // for an ad that is kept until it is needed
  bool FromCache = false;
};
struct ErrorDto {
  std::string ErrorName = {}, ErrorDetails = {};
};

// For whom the first start was reported. Kept on the device.
struct AnalyticsState {
  std::string FirstStartUserId;
  bool IsFirstStartEventSent = false;
  void Describe(engine::Fields& f) { FIELDS(f, FirstStartUserId, IsFirstStartEventSent) }
};
struct RuntimeState {
  static constexpr std::string_view Key = "ZephrinAdNetworkRuntimeState";
  AnalyticsState Analytics;
  void Describe(engine::Fields& f) { FIELDS(f, Analytics) }
};

class AnalyticsHandler : public engine::Living {
 public:
  // `appName` comes with the network's configuration; without it nothing is reported.
  AnalyticsHandler(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings,
                   UserDetector& userDetector, std::function<std::string()> appName)
      : _commonSettings(commonSettings), _settings(settings), _user(userDetector), _appName(std::move(appName)) {}

  bool IsInitializedSuccessfully() const { return _isInitialized; }
  void TrySendInitializationEvent(const std::string& userId);  // before each request, until one has arrived
  void Update();                                               // once a frame: tries it by itself, less and less often

  void SendAdWatchedEvent(std::string_view companyId, std::string_view creativeId, std::string_view customCreativeId,
                          bool click, bool fromCache, const RequestTimings& timings);
  void SendAdCachedEvent(std::string_view companyId, std::string_view creativeId, std::string_view customCreativeId,
                         const RequestTimings& timings);
  void SendAdFailedEvent(std::string_view reason, const CompletedRequestInfo& request, const RequestFlags& flags,
                         const ErrorDto* error);
  void SendRegisterIAPEvent(double price) { Send("RegisteredIAP", {{"price", price}}); }
  void SendRegisterDLCEvent(const std::string& id) { Send("RegisteredDLC", {{"id", id}}); }

  // Without white space, in pieces that the service takes.
  static std::vector<std::string> CompactAndSplitStringFieldToChunks(std::string_view text);

 private:
  using WhenSent = std::function<void(bool isDelivered)>;

  bool IsActive();
  void Send(std::string_view eventName, VQ::Json properties, WhenSent whenSent = {});
  void TrySendFirstStartEvent(const std::string& userId);
  RuntimeState& State();

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  UserDetector& _user;
  const std::function<std::string()> _appName;
  VQ::WebRequestManager _requestManager;
  std::optional<RuntimeState> _state;
  bool _isInitialized = false;
  int64_t _sessionId = 0;
  double _timer = 0, _checkInterval = 3;
};

}  // namespace Tovarel::ZephrinAdNetwork
