#pragma once

#include "game/values/Places.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

// Opens the windows that only the world map has.
class MetaWindowHelper final : public SharedWindowHelper {
 public:
  using SharedWindowHelper::SharedWindowHelper;

  bool ShowStartLevelWindow(std::function<void()> goToLevel);
  bool ShowUnlockZoneWindow(GridCoords zone);
  bool ShowMergeWindow(const std::string& targetId, const std::string& otherId);
};

}  // namespace Verdalis
