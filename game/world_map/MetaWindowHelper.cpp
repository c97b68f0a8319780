#include "game/world_map/MetaWindowHelper.h"

#include "game/windows/StartLevelWindow.h"
#include "game/world_map/MapWindows.h"

namespace Verdalis {

bool MetaWindowHelper::ShowStartLevelWindow(std::function<void()> goToLevel) {
  return ShowWindow<StartLevelWindow>([=](StartLevelWindow& window) { window.GoToLevel = goToLevel; });
}

bool MetaWindowHelper::ShowUnlockZoneWindow(GridCoords zone) {
  return ShowWindow<UnlockZoneWindow>([=](UnlockZoneWindow& window) { window.Zone = zone; });
}

bool MetaWindowHelper::ShowMergeWindow(const std::string& targetId, const std::string& otherId) {
  return ShowWindow<MergeWindow>([=](MergeWindow& window) {
    window.TargetId = targetId;
    window.OtherId = otherId;
  });
}

}  // namespace Verdalis
