#pragma once

#include "game/farm/FarmNeighbours.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

class DroneController;

// Opens the windows that only the farm has. The level's manager asks for some of them while it is still being made:
// they open when the scene is up.
class FarmWindowsHelper final : public SharedWindowHelper, public IFarmWindows {
 public:
  using SharedWindowHelper::SharedWindowHelper;

  // It is never lost: the level would be without its reward or its end.
  bool TryShowLevelRewardConfirmWindow(bool withEndLevel);
  bool ShowStartLevelWindow();
  bool ShowRobotInfoWindow(const std::string& robotName);  // not on the first level
  bool ShowDroneRewardWindow(DroneController& drone);
  bool ShowBalloonRewardWindow(DroneController& balloon);

  // The robot fair. `whenChosen` gets null when the player selects no robot.
  bool ShowRobotsFairWindow();
  bool ShowPlayerRobotsWindow(std::shared_ptr<RobotState> selected,
                              std::function<void(const std::shared_ptr<RobotState>&)> whenChosen);
  bool ShowRobotsFairWinWindow();
  bool ShowRobotsFairLoseWindow();
  bool ShowRobotsFairConfirmSkipWindow();

  bool ShowOfflineIncome() override;
  bool ConfirmBooster(BoosterType type, engine::Callback<> whenHidden) override;
  bool AskRobotReplace(int fieldIndex, const std::string& robotName) override;
};

}  // namespace Verdalis
