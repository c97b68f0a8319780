#pragma once

#include "game/farm/FarmNeighbours.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

// Opens the windows that only the farm has. The level's manager asks for some of them while it is still being made:
// they open when the scene is up.
class FarmWindowsHelper final : public SharedWindowHelper, public IFarmWindows {
 public:
  using SharedWindowHelper::SharedWindowHelper;

  bool TryShowLevelRewardConfirmWindow(bool) { return false; }
  bool ShowOfflineIncome(FarmManager&) override { return false; }
  bool ConfirmBooster(BoostersManager&, BoosterType, engine::Callback<>) override { return false; }
  bool AskRobotReplace(int, const std::string&) override { return false; }
};

}  // namespace Verdalis
