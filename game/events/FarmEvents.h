// What happens on a farm level. Fields count from 0.
#pragma once

#include <string>

#include "engine/base/Living.h"
#include "game/values/Kinds.h"
#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace engine {
class Object;
}

namespace Verdalis::Events {

struct CurLevelChanged {
  Verdalis::LevelId LevelId;
};
struct FieldOpened {
  LevelId Level;
  int FieldIndex = 0;
};
struct FieldUpgraded {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
  int FieldUpgradeLevel = 0;
};
struct FieldSoftGenerated {
  int FieldIndex = 0;
};
struct WorkerStart {
  int FieldIndex = 0;
};
struct SoftCollected {
  Verdalis::LevelId LevelId;
  int FieldIndex = 0;
  SoftCurrency Crop;
};
struct TruckUnloadFinished {};
struct ConveyorUnloaded {
  SoftCurrency UnloadedSoft;
};
struct ConveyorsAutomated {
  Verdalis::LevelId LevelId;
};
struct ConveyorsUpgraded {
  Verdalis::LevelId LevelId;
  int ConveyorUpgradeLevel = 0;
};
struct TruckAutomated {
  Verdalis::LevelId LevelId;
};
struct TruckUpgraded {
  Verdalis::LevelId LevelId;
  int TruckUpgradeLevel = 0;
};
struct UpgradeSwitcherChanged {};
struct HiderDisabled {
  std::string HiderName;
  engine::Handle<engine::Object> AffectedObject;
};
struct FieldUpgradeButtonShown {};
struct SimulationTimePassed {
  float TimePassed = 0;
};
struct BotFieldOpen {
  int FieldIndex = 0;
};

// Boosters

struct BoosterActivated {
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Income;
};
struct BoosterAdded {
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Income;
  int BoosterAmount = 0;
};
struct BarnBoosterActivated {};
struct BoosterCanceled {};
struct BoosterDeactivated {};
struct BoosterDurationAdded {
  int BoosterMult = 0;
};
struct BoughtSuperBarn {};

// The sparrow and the drone

struct SparrowTapped {};
struct SparrowFlyEnded {};
struct SparrowLandPointEnabled {};
struct BotDroneStarted {};
struct BotGotDroneWithAd {
  bool AdWatched = false;
};
struct BotTimeSkipped {
  float TimeSkipped = 0;
};

}  // namespace Verdalis::Events
