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
  bool ShowMergeWindow();  // for what the builder has over each other
  bool ShowOrEnqueueNewOpenedFieldWindow(const std::string& type, int level);
  bool ShowCompleteAllLevelsWindow();
};

}  // namespace Verdalis
