#pragma once

#include <functional>

#include "engine/base/Clock.h"
#include "framework/core/Json.h"

namespace Tovarel::AdSystem {

// What the ad system asks and tells the game. What isn't set is off.
struct AdSystemSettings {
  using LogEventCallback = std::function<void(const std::string& name, const VQ::Json& parameters)>;

  LogEventCallback AmplitudeLogEventCallback;  // reports
  LogEventCallback AppsFlyerLogEventCallback;  // where players come from
  std::function<void(const std::string& name, const std::string& value)> SetUserPropertyCallback;
  bool SendInternalAdWatchEvents = true;  // of our own ads and those of the network
  bool SendThirdPartyAdWatchEvents = true;

  bool ValidateEmbeddedResourcesInEditor = false;  // for developers: tells at the start which pictures are wrong

  std::function<bool()> IsPlayerPayerCallback;
  std::function<float()> TotalMoneySpentCallback;

  // A newer configuration and its files come from there. Times are in seconds.
  std::function<std::string()> RemoteUrlCallback;
  bool IsRemoteAssetDownloadEnabled = false;
  bool DownloadRemoteConfigImmediately = true;  // either way: the first frame asks for it
  bool UseETagCaching = true;
  float RemoteConfigFailRetryInterval = 15 * 60, RemoteConfigSuccessRetryInterval = 60 * 60;
  float RemoteResourceFailRetryInterval = 3 * 60;
  float ConnectionRetryInterval = 3;  // after the network came back

  std::function<engine::DateTime()> GameTimeCallback = [] { return engine::Clock::UtcNow(); };  // of the history
  std::function<bool()> IsFeatureEnabledCallback = [] { return true; };
  std::function<void(const std::string& json)> SaveCallback;  // keeps the history; else the device's settings do
  std::function<bool(const std::string& appId)> IsAppInstalledCallback = [](const std::string&) { return false; };
  std::function<bool()> IsAdNetworkEnabledCallback = [] { return false; };
};

}  // namespace Tovarel::AdSystem
