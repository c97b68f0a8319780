#include "game/world_map/MetaWindowHelper.h"

#include "game/state/GameState.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/StartLevelWindow.h"
#include "game/world_map/MapWindows.h"

namespace Verdalis {

bool MetaWindowHelper::ShowStartLevelWindow(std::function<void()> goToLevel) {
  return ShowWindow<StartLevelWindow>([=](StartLevelWindow& window) { window.GoToLevel = goToLevel; });
}

bool MetaWindowHelper::ShowUnlockZoneWindow(GridCoords zone) {
  return ShowWindow<UnlockZoneWindow>([=](UnlockZoneWindow& window) { window.Zone = zone; });
}

bool MetaWindowHelper::ShowMergeWindow() { return ShowWindow<MergeWindow>(); }

bool MetaWindowHelper::ShowOrEnqueueNewOpenedFieldWindow(const std::string& type, int level) {
  return ShowOrEnqueueWindow<NewOpenedFieldWindow>([=](NewOpenedFieldWindow& window) {
    window.FieldType = type;
    window.FieldLevel = level;
  });
}

bool MetaWindowHelper::ShowCompleteAllLevelsWindow() {
  Player<MetaController>().SetCompleteGameMessageShown();
  return ShowWindow<MessageWindow>([](MessageWindow& window) { window.About = "CompleteAllLevelsWindow"; });
}

}  // namespace Verdalis
