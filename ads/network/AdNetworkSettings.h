#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace Tovarel::ZephrinAdNetwork {

class IIpResolver {
 public:
  virtual ~IIpResolver() = default;
  virtual const std::string& IP() const = 0;  // as the outside sees this machine; empty while it is unknown
};

class IGeoResolver {
 public:
  virtual ~IGeoResolver() = default;
  virtual const std::string& CountryCode() const = 0;  // three letters; empty while it is unknown
};

// Addresses without a slash at their end. The build gives them.
struct AdNetworkServers {
  std::string Europe = {}, America = {}, Asia = {};  // the exchange; Europe's serves where there is no other
  std::string Content = {}, ContentQa = {};          // what is known of advertised apps; the second one for tests
  std::string IpEcho = {};                           // answers with the caller's address
  std::string IpToCountry = {};
  std::string Analytics = {}, AnalyticsKey = {};  // the network's own project; without both it reports nothing
};

struct AdNetworkSettings {
  std::string Platform = {};  // empty: the network is off, and sends nothing
  AdNetworkServers Servers = {};
  std::function<std::string()> UserIdCallback = {};  // in place of the device's advertising id
  // None as long as the player has not been asked; that counts as a no.
  std::function<std::optional<bool>()> IsAdvertisingTrackingEnabledCallback = [] { return true; };
  std::shared_ptr<IIpResolver> CustomIpResolver = {};  // in place of the network's own ones
  std::shared_ptr<IGeoResolver> CustomGeoResolver = {};
  std::function<bool()> IsTestModeCallback = [] { return false; };   // asks for ads that nobody pays for
  std::function<bool()> IsDebugModeCallback = [] { return false; };  // the exchange explains itself instead of selling
  float InterstitialCloseButtonShowDelay = 10;                       // seconds, as the next one
  float WebRequestTimeOut = 5;                                       // of a film: without any progress
};

}  // namespace Tovarel::ZephrinAdNetwork
