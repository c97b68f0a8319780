// What happens to robots, wherever they are.
#pragma once

#include <memory>
#include <string>

#include "game/values/Kinds.h"
#include "game/values/Places.h"

namespace Verdalis {

struct RobotState;

namespace Events {

struct RobotAdded {};
struct RobotPurchased {
  std::string RobotName;
};
struct RobotUpgraded {
  std::string RobotName;
};
struct RobotLevelUpgraded {
  std::string RobotName;
  int LevelsAdded = 0;
};
struct AbilityAddedToRobot {
  std::string RobotName;
};
struct RobotDecompiled {
  std::shared_ptr<const Verdalis::RobotState> RobotState;
  int Cash = 0;
};
struct RobotDropped {
  Verdalis::AreaType AreaType = Verdalis::AreaType::Unknown;
};
struct RobotPlacedOnField {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
  bool IsReplaced = false;   // by a robot, not by the farmer
  std::string OldRobotName;  // who works there now
};
struct RobotRemovedFromField {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
};
struct RobotPlacedOnArea {
  Verdalis::LevelId LevelId;
  RobotInstalledPlaceType PlaceType = RobotInstalledPlaceType::Unknown;
  bool IsReplaced = false;
  std::string RobotName;
};
struct RobotRemovedFromArea {};
struct RobotPlacedOnTruck {
  Verdalis::LevelId LevelId;
  bool IsReplaced = false;
  std::string OldRobotName;
};
struct RobotRemovedFromTruck {};

// The robot fair and the robots' windows

struct PlayerFairRobotSelected {};
struct PlayerLosableRobotSelected {};
struct PlayerWinnableRobotSelected {};
struct RobotFairRerun {};
struct RobotFairWon {};
struct TomatoHit {};
struct TomatoThrow {};
struct PlayerRobotsInitialized {};
struct PlayerGetFirstChampion {};
struct ReplaceWindowHided {};

}  // namespace Events
}  // namespace Verdalis
