#pragma once

#include <functional>

#include "framework/core/ILogger.h"

namespace Tovarel::AdCommon {

// What both ad libraries need of the game. Their lines in the log begin with "Tovarel.", class and operation.
struct AdCommonSettings {
  VQ::ILogger& Logger;
  std::function<void(bool isMuted)> BackgroundMuteCallback = [](bool) {};  // the game's own sound while an ad plays
  // The network's state is Device::Current().Reachability.
};

}  // namespace Tovarel::AdCommon
