// Short answers about where the game runs.
#pragma once

#include <string_view>

#include "engine/device/Device.h"
#include "engine/frames/Frames.h"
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

class ApplicationUtils {
 public:
  // Until the game quits. Only the main thread knows; the others get the fallback.
  static bool IsPlaying(bool fallback) { return engine::IsMainThread() ? !engine::Frames::IsQuitting() : fallback; }
};

class NetworkReachabilityDetector {
 public:
  static engine::Reachability GetNetworkReachability() { return engine::Device::Current().Reachability(); }
};

}  // namespace VQ::Utils
