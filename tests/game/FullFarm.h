#pragma once

#include "game/farm/FarmQuestsManager.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/RobotsController.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {

// Lets the farm on the screen grow to all that its level can hold: open fields of many rows, three belts, and robots
// everywhere.
inline void GrowFarm(GameDriver& play) {
  FarmScope& farm = FarmStarter::Of(play.Find("Farm")).Scope();
  auto& progress = Player<GameplayController>();
  const LevelId level = farm.FarmInfoProvider.LevelId();
  const int fields = farm.FarmInfoProvider.GetFieldsNum();
  farm.FarmManager.TryOpenFieldSoft(0);
  while (farm.FarmInfoProvider.GetOpenFieldsNum() < fields) {
    farm.FarmManager.FarmQuestsManager().CompleteAllActiveQuests();
    farm.FarmManager.FarmQuestsManager().EndAllCompletedQuests();
    play.Step();
  }
  for (int place = 0; place < fields + 2; ++place) {
    const auto robot = Player<RobotsController>().GenerateRobotState(3);
    Player<RobotsController>().TryAddRobotState(robot);
    if (place == fields) progress.TrySetRobotOnTruck(level, robot->Name);
    if (place == fields + 1) progress.TrySetRobotOnConveyor(level, robot->Name);
    if (place >= fields) continue;
    farm.FarmManager.RobotsManager().TryAutomateField(robot->Name, place);
    progress.TryUpgradeFieldToLevel(level, place, 60);
  }
  progress.TryUpgradeConveyorsToLevel(level, 30);
  play.Run(10);
}

}  // namespace Verdalis
