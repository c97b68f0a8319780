#pragma once

#include "game/farm/DroneManager.h"
#include "game/farm/FarmManager.h"
#include "game/farm/FarmNeighbours.h"
#include "game/farm/RobotFairManager.h"
#include "game/farm_views/FarmWindowsHelper.h"
#include "game/shell/starters/SceneScope.h"

namespace Verdalis {

class DraggableObjectManager;

// The managers of a farm level, in the order of their making.
struct FarmScope final : SceneScope {
  const VQ::TimeDelta TimeAway;  // from the farm, before this visit
  IRewardFlights& RewardFlights;
  FarmWindowsHelper WindowsHelper{*this};
  Verdalis::FarmManager FarmManager;
  Verdalis::DroneManager DroneManager;
  Verdalis::RobotFairManager RobotFairManager;
  engine::Handle<DraggableObjectManager> Dragging;  // the scene's

  FarmScope(IFarmReports& reports, IRewardFlights& rewardFlights, IFarmExits& exits);
  IRewardCollector& RewardCollector() override { return FarmManager; }
  SharedWindowHelper& Windows() override { return WindowsHelper; }
};

}  // namespace Verdalis
