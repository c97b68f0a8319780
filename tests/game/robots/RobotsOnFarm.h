#pragma once

#include "game/robots/RobotInfoProvider.h"
#include "game/robots/RobotStateGenerator.h"
#include "tests/game/state/PlayerOnLevels.h"

namespace Verdalis {

// A player with robots on a level of three fields, and the pictures to make more of them.
struct RobotsOnFarm : PlayerOnLevels, IRobotParts {
  using Place = RobotInstalledPlaceType;

  bool ArePartsLoaded = true;
  RobotsConfig& RobotRules = Configs.Edit<RobotsConfig>();
  RobotsController Robots{*this, *this, [this](const RobotsController& robots) {
                            return std::make_unique<RobotStateGenerator>(robots, *this);
                          }};

  RobotsOnFarm() {
    FarmRules.FarmInfo.Regions[0].Levels[0].Fields.resize(3);
    FarmRules.FarmInfo.Fields.resize(3);
    RobotRules.Levels.resize(5, {.Meta = 10});
    RobotRules.RobotsFairInfo.MaxRobotWins = 3;
    Robots.Init();
  }

  struct Ability {
    std::string_view Name;
    float Value;
    std::vector<Place> WorksAt = {Place::Field};
  };
  static std::shared_ptr<BaseAbilityState> Make(const Ability& ability) {
    AbilityRangesInfo ranges;
    ranges.Name = ability.Name;
    ranges.FloatParams["n"].Levels = {ability.Value};
    ranges.IntParams["n"].Levels = {static_cast<int>(ability.Value)};
    ranges.IntParams["upgrade_levels"].Levels = {static_cast<int>(ability.Value)};
    ranges.TimeDeltaParams["period"].Levels = {VQ::TimeDelta::FromSec(60)};
    for (Place place : ability.WorksAt) ranges.AbilityTypes.push_back({place, 1});
    return AbilityStateFactory::CreateState(AbilityInfo(ranges, 0, 0));
  }
  std::shared_ptr<RobotState> Add(std::string name, const std::vector<Ability>& abilities = {}) {
    auto robot = std::make_shared<RobotState>(std::move(name));
    robot->Level = 1;
    robot->Speed = robot->Income = 1;
    for (const Ability& each : abilities) robot->AddAbilityState(Make(each));
    Robots.TryAddRobotState(robot);
    return robot;
  }
  // Opens as many fields as there are workers.
  void PutOnFields(const std::vector<std::string>& workers) {
    for (int field = 0; field < static_cast<int>(workers.size()); ++field) {
      Gameplay.TryOpenField(First, field);
      Gameplay.TrySetRobot(First, field, workers[static_cast<size_t>(field)]);
    }
  }

  bool IsLoaded() const override { return ArePartsLoaded; }
  std::string GetRobotViewPartByType(RobotPartType type) const override {
    return type == RobotPartType::Back ? "" : engine::Format("{0}_{1}", type, engine::Random::Int(0, 10));
  }
};

}  // namespace Verdalis
