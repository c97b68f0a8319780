#pragma once

#include "game/farm/Conveyors.h"
#include "game/farm/Field.h"
#include "game/farm/RobotsManager.h"
#include "game/farm/Truck.h"
#include "game/state/BoostersController.h"
#include "tests/game/farm/FarmSurroundings.h"
#include "tests/game/quests/PlayerWithQuests.h"

namespace Verdalis {

// A player on a level that has its manager.
struct FarmScene : PlayerWithQuests, FarmSurroundings {
  std::unique_ptr<FarmManager> Scene;

  FarmScene() {
    Defs.CommonInfo.MinOfflineTime = VQ::TimeDelta::FromMin(2);
    Defs.CommonInfo.MaxOfflineTime = VQ::TimeDelta::FromHours(4);
    Defs.CommonInfo.MaxLevelWithoutMeta = 9;
    Defs.IncomeBooster.Multiplier = 2;
    Defs.SuperBarnBoosterInfo.BoosterMult = 3;
    for (auto& tier : Farm.FarmInfo.ConveyorsInfo.Boosts) tier.ConveyorsNum = 1;
    for (auto& tier : Farm.FarmInfo.TruckInfo.Boosts) tier.MoveTime = VQ::TimeDelta::FromSec(1);
    Enter();
  }
  ~FarmScene() override { Scene.reset(); }

  // As when the scene is loaded.
  void Enter() {
    Scene.reset();
    Scene = std::make_unique<FarmManager>(*Info, GameState::Instance(), Services());
  }
  // What isn't saved is lost.
  void Restart(float secondsAway = 0) {
    Frame();
    {
      LostSaves lost(Folder.Path());
      Scene.reset();
      Info.reset();
      GameState::DropInstance();
    }
    engine::Clock::Advance(secondsAway);
    Start();
    Enter();
  }
  static SoftCurrency Money() { return Soft().GetSoft(Level); }
  static GameplayController& Progress() { return Get<GameplayController>(); }
  static std::string WorkerOf(int field) { return Progress().GetFieldRobotName(Level, field); }
};

}  // namespace Verdalis
