// How reports leave the machine: through the service's own library on a phone, over HTTP from a desktop.
#pragma once

#include <map>
#include <memory>

#include "framework/content/WebRequestManager.h"
#include "framework/core/Json.h"

namespace VQ::Analytics::Amplitude {

// As it is printed: 0.3, and 5 without a point.
Json Exact(float number);

struct Revenue {
  std::string ProductId = {};
  int Quantity = 1;
  float Price = 0;                           // of one, in US dollars
  std::string Receipt = {}, Signature = {};  // of the store
  bool IsVerified = true;

  std::string_view EventName() const { return IsVerified ? "Revenue (Verified)" : "Revenue (Unverified)"; }
  float Sum() const { return Price * static_cast<float>(Quantity); }
};

class IAmplitudePlatformWrapper {
 public:
  virtual ~IAmplitudePlatformWrapper() = default;
  virtual void Init(const std::string& apiKey) = 0;
  virtual void SetUserProperty(std::string_view name, std::string_view value) = 0;
  virtual void LogRevenue(const Revenue& revenue) = 0;
  virtual void LogEvent(std::string_view eventName, const Json& parameters) = 0;
};

// The service's library for phones.
class IAmplitudeSdk {
 public:
  virtual ~IAmplitudeSdk() = default;
  virtual void Init(const std::string& apiKey) = 0;
  virtual void SetUserProperty(std::string_view name, std::string_view value) = 0;
  virtual void LogEvent(std::string_view name, const Json& parameters) = 0;
  virtual void LogRevenue(const Revenue& revenue) = 0;  // has its receipt checked by the store
};

class MobileAmplitudePlatformWrapper final : public IAmplitudePlatformWrapper {
 public:
  MobileAmplitudePlatformWrapper(std::shared_ptr<IAmplitudeSdk> sdk, bool isFromAppStore)
      : _sdk(std::move(sdk)), _isFromAppStore(isFromAppStore) {}

  void Init(const std::string& apiKey) override { _sdk->Init(apiKey); }
  void SetUserProperty(std::string_view name, std::string_view value) override { _sdk->SetUserProperty(name, value); }
  void LogRevenue(const Revenue& revenue) override;
  void LogEvent(std::string_view eventName, const Json& parameters) override { _sdk->LogEvent(eventName, parameters); }

 private:
  const std::shared_ptr<IAmplitudeSdk> _sdk;
  const bool _isFromAppStore;
};

// One request for each event, which carries all user properties with it. What can't be sent is lost. Without an address
// or a key nothing is sent.
class DesktopAmplitudePlatformWrapper final : public IAmplitudePlatformWrapper {
 public:
  static constexpr std::string_view UserIdPropertyKey = "braincloud_id";

  DesktopAmplitudePlatformWrapper(WebRequestManager& requestManager, std::string serverUrl)
      : _requestManager(requestManager), _serverUrl(std::move(serverUrl)) {}

  void Init(const std::string& apiKey) override;
  void SetUserProperty(std::string_view name, std::string_view value) override;
  void LogRevenue(const Revenue& revenue) override;
  void LogEvent(std::string_view eventName, const Json& parameters) override;

 private:
  void SendEvent(std::string_view eventName, const Json& parameters, const Json& more);

  WebRequestManager& _requestManager;
  const std::string _serverUrl;
  std::map<std::string, std::string, std::less<>> _userProperties;
  std::string _apiKey;
  int64_t _sessionId = 0;
};

// Sends one event over HTTP. The key says which of the service's projects it belongs to.
void PostEvent(WebRequestManager& requestManager, const std::string& serverUrl, const std::string& apiKey,
               const Json& event, WebRequestManager::Handler responseHandler);

}  // namespace VQ::Analytics::Amplitude
