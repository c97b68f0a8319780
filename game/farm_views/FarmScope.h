#pragma once

#include "game/farm/DroneManager.h"
#include "game/farm/FarmManager.h"
#include "game/farm/FarmNeighbours.h"
#include "game/farm/RobotFairManager.h"
#include "game/ui/SceneScope.h"

namespace Verdalis {

// The managers of a farm level, in the order of their making.
struct FarmScope final : SceneScope {
  Verdalis::FarmInfoProvider FarmInfoProvider;
  Verdalis::FarmManager FarmManager;
  Verdalis::DroneManager DroneManager;
  Verdalis::RobotFairManager RobotFairManager;

  explicit FarmScope(const FarmServices& services);
};

}  // namespace Verdalis
