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
  bool ShowNewOpenedFieldWindow(const std::string& type, int level);
  bool ShowOrEnqueueNewOpenedFieldWindow(const std::string& type, int level);
  bool ShowCompleteAllLevelsWindow();
  bool ShowOrEnqueueCompleteAllLevelsWindow();
  // These lead out of the game, and open where there is an address to lead to: see OutsideLinks.h.
  bool ShowOrEnqueueRateMeWindow();
  bool ShowDeeplinkEndQuestWindow();

  // Shows a reward's buildings and grants all of it; one without buildings comes in a chest.
  bool ShowOrEnqueueMetaRewardWindow(const RewardInfo& reward, std::string_view source, OnReward whenPaid = {});
};

}  // namespace Verdalis
