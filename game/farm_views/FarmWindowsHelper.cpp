#include "game/farm_views/FarmWindowsHelper.h"

#include "game/windows/ConfirmBoostWindow.h"
#include "game/windows/StartLevelWindow.h"
#include "game/windows/fair/FairResultWindows.h"
#include "game/windows/fair/PlayerRobotsWindow.h"
#include "game/windows/fair/RobotFairWindow.h"
#include "game/windows/rewards/FlyerWindows.h"
#include "game/windows/rewards/LevelCompleteWindow.h"
#include "game/windows/rewards/OfflineIncomeWindow.h"
#include "game/windows/robots/RobotInfoWindow.h"
#include "game/windows/robots/RobotReplaceWindow.h"

namespace Verdalis {

bool FarmWindowsHelper::TryShowLevelRewardConfirmWindow(bool withEndLevel) {
  return EnqueueWindow<LevelCompleteWindow>([=](LevelCompleteWindow& window) { window.WithEndLevel = withEndLevel; });
}

bool FarmWindowsHelper::ShowStartLevelWindow() { return EnqueueWindow<StartLevelWindow>(); }

bool FarmWindowsHelper::ShowRobotInfoWindow(const std::string& robotName) {
  if (_scope.FarmInfoProvider.LevelId().GlobalIndex() == 0) return false;
  return ShowWindow<RobotInfoWindow>([=](RobotInfoWindow& window) { window.RobotName = robotName; });
}

bool FarmWindowsHelper::ShowDroneRewardWindow(DroneController& drone) {
  return ShowWindow<DroneRewardWindow>([&](DroneRewardWindow& window) { window.Drone = &drone; });
}

bool FarmWindowsHelper::ShowBalloonRewardWindow(DroneController& balloon) {
  return ShowWindow<BalloonRewardWindow>([&](BalloonRewardWindow& window) { window.Balloon = &balloon; });
}

bool FarmWindowsHelper::ShowRobotsFairWindow() { return ShowWindow<RobotFairWindow>(); }
bool FarmWindowsHelper::ShowRobotsFairWinWindow() { return ShowWindow<RobotFairWinWindow>(); }
bool FarmWindowsHelper::ShowRobotsFairLoseWindow() { return ShowWindow<RobotFairLoseWindow>(); }
bool FarmWindowsHelper::ShowRobotsFairConfirmSkipWindow() { return ShowWindow<RobotFairExitWindow>(); }

bool FarmWindowsHelper::ShowPlayerRobotsWindow(std::shared_ptr<RobotState> selected,
                                               std::function<void(const std::shared_ptr<RobotState>&)> whenChosen) {
  return ShowWindow<PlayerRobotsWindow>([=](PlayerRobotsWindow& window) {
    window.SelectedRobot = selected;
    window.WhenChosen = whenChosen;
  });
}

bool FarmWindowsHelper::ShowOfflineIncome() { return EnqueueWindow<OfflineIncomeWindow>(); }

bool FarmWindowsHelper::ConfirmBooster(BoosterType type, engine::Callback<> whenHidden) {
  return EnqueueWindow<ConfirmBoostWindow>([=](ConfirmBoostWindow& window) {
    window.BoosterType = type;
    window.WhenHidden = whenHidden;
  });
}

bool FarmWindowsHelper::AskRobotReplace(int fieldIndex, const std::string& robotName) {
  return ShowWindow<RobotReplaceWindow>([=](RobotReplaceWindow& window) {
    window.FieldIndex = fieldIndex;
    window.RobotName = robotName;
  });
}

}  // namespace Verdalis
