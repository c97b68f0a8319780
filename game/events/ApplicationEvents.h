// The program, its settings, what it loads, and ads.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Platform.h"
#include "framework/core/Json.h"
#include "game/values/Kinds.h"

namespace Verdalis::Events {

struct AppFocusChanged {
  bool InFocus = false;
};
struct Settings_LanguageChanged {
  engine::Language NewLanguage = engine::Language::English;
};
struct Settings_MusicChanged {
  bool MusicEnabled = false;
};
struct Settings_SoundChanged {
  bool SoundEnabled = false;
};
struct TimeChanged {};
struct LoadingProgressChanged {
  float NormalizedProgress = 0;
  uint64_t DownloadSize = 0;  // bytes
};
struct SkippedTimeForPack {
  std::string PackName;
  bool IsHardSkip = false;
};
struct AdReady {
  std::string AdName;
};
struct InterstitialShown {};
struct AdWatched {
  Verdalis::AdType AdType = Verdalis::AdType::RewardAd;
  std::string Source;                              // the placement
  std::shared_ptr<const VQ::Json> ImpressionData;  // an object; none from our own ads
  bool IsInternal = false;                         // shown by our own ad system
};

}  // namespace Verdalis::Events
