// What requests for ads say of the player and his device.
#pragma once

#include <string>
#include <vector>

#include "ads/common/AdCommonSettings.h"
#include "ads/network/AdNetworkSettings.h"
#include "engine/base/Living.h"
#include "engine/base/Platform.h"

namespace engine {
struct HttpResponse;
}

namespace Tovarel::ZephrinAdNetwork {

class UserDetector {
 public:
  UserDetector(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings)
      : _commonSettings(commonSettings), _settings(settings) {}

  void Refresh();  // before each request, since the player can change his id
  const std::string& AdvertisingId() const { return _advertisingId; }  // empty on a device that has none
  bool IsAdvertisingTrackingLimited() const;

 private:
  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  std::string _advertisingId;
};

struct DeviceDetector {
  static std::string Model();
  static std::string OperationSystem();
  static constexpr engine::Platform Platform = engine::Platform::Desktop;  // whatever the network is configured for
  static constexpr int DeviceType = 2;  // a personal computer; 1 is a phone or tablet
  static std::string UserAgent();
};

// Asks a server for the address from which this machine is seen, and asks again when it has moved to another network.
class IpResolver final : public IIpResolver, public engine::Living {
 public:
  static constexpr float IpCheckMinInterval = 60;

  IpResolver(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings)
      : _commonSettings(commonSettings), _settings(settings) {}

  const std::string& IP() const override { return _ip; }
  void Update();  // once a frame

 private:
  enum class State { Idle, Dirty, InProgress };
  struct Environment {
    engine::Reachability Reachability = engine::Reachability::NotReachable;
    std::string HostName = {};
    std::vector<std::string> Addresses = {};
    bool operator==(const Environment&) const = default;
    static Environment Now();
  };
  void SendRequest();
  void OnAnswer(const engine::HttpResponse& response);

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  std::string _ip;
  State _state = State::Dirty;
  float _idleSeconds = IpCheckMinInterval;
  Environment _seen, _asked;
};

// Asks a server once in which country this machine is, and after half an hour again when it didn't know.
class GeoResolver final : public IGeoResolver, public engine::Living {
 public:
  static constexpr float GeoCheckMinInterval = 30 * 60;

  GeoResolver(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings)
      : _commonSettings(commonSettings), _settings(settings) {}

  const std::string& CountryCode() const override { return _countryCode; }
  void Update();  // once a frame

 private:
  void OnAnswer(const engine::HttpResponse& response);

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  std::string _countryCode;
  bool _isAsking = false;
  float _idleSeconds = GeoCheckMinInterval;
};

}  // namespace Tovarel::ZephrinAdNetwork
