#pragma once

#include "framework/scenes/EngineContext.h"
#include "game/state/AbTestController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "tests/game/state/ProfileTest.h"

namespace Verdalis {

// A player on the first of two levels, each with two fields and a quest.
struct PlayerOnLevels : ProfileTest, IUserIdSource {
  DefsConfig& DefsRules = Configs.Edit<DefsConfig>();
  FarmConfig& FarmRules = Configs.Edit<FarmConfig>();
  AbTestController AbTests{*this, Configs, *this};
  DefsController Defs{*this, *this, AbTests};
  FarmController Farm{*this, *this};
  GameplayController Gameplay{*this, Farm, Defs};

  static constexpr LevelId First{0, 0}, Last{0, 1};

  PlayerOnLevels() {
    FarmRegionInfo& region = FarmRules.FarmInfo.Regions.emplace_back();
    for (LevelId level : {First, Last}) {
      region.Levels.emplace_back().LevelId = level;
      region.Levels.back().Fields.resize(2);
      region.Levels.back().Quests.resize(1);
    }
    FarmRules.FarmInfo.Fields.resize(2);
    Defs.Init();
    Farm.Init();
    Gameplay.SetCurLevelId(First);
  }
  std::string UserId() const override { return "me"; }
};

}  // namespace Verdalis
