// Short answers about where the game runs.
#pragma once

#include <string_view>

#include "engine/device/Device.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

class PlatformDetector {
 public:
  static engine::Platform GetPlatform() { return engine::Device::Current().Platform(); }
  static bool IsMobileRuntimePlatform() {
    engine::Platform platform = GetPlatform();
    return platform == engine::Platform::Android || platform == engine::Platform::IPhone;
  }
};

class StoreDetector {
 public:
  static constexpr std::string_view GoogleStoreName = "google", AppleStoreName = "ios";
  static constexpr std::string_view CurrentStore = GoogleStoreName;  // the one that this build is made for
};

class NetworkReachabilityDetector {
 public:
  static engine::Reachability GetNetworkReachability() { return engine::Device::Current().Reachability(); }
};

}  // namespace VQ::Utils
