#pragma once

#include <functional>

#include "ads/common/AdUnit.h"

namespace Tovarel::AdCommon {

// The window of one show. It stays on the screen until it is destroyed.
class IAdWindow {
 public:
  virtual ~IAdWindow() = default;
  virtual void InitLoader() = 0;  // covers the game while the ad is on its way
  // Shows the ad. The handler may hear OnClose within this call.
  virtual void Init(AdUnit unit, std::shared_ptr<IAdUnitHandler> handler,
                    std::function<void(float seconds)> onVideoPlayerPrepared = {}) = 0;
};

class IAdWindowManager {
 public:
  virtual ~IAdWindowManager() = default;
  virtual std::unique_ptr<IAdWindow> LoadAdWindow() = 0;  // hidden; null when there is none
};

}  // namespace Tovarel::AdCommon
