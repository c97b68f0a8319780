#pragma once

#include "game/configs/RobotsConfig.h"
#include "game/records/RobotState.h"
#include "game/state/IRobotStateGenerator.h"

namespace Verdalis {

// Makes robots without looks and abilities, named by the free names in their order.
struct TestGenerator final : IRobotStateGenerator {
  std::vector<std::string> FreeNames;
  float BonusChance = 0;  // of the last robot that had one

  void GenerateNamesList() override {}
  void TakeName(const std::string& name) override { std::erase(FreeNames, name); }
  void ReturnNameToNameList(const std::string& name) override { FreeNames.push_back(name); }
  std::shared_ptr<RobotState> GenerateRobotState(int level) override {
    if (FreeNames.empty()) return nullptr;
    auto robot = std::make_shared<RobotState>(FreeNames.front());
    FreeNames.erase(FreeNames.begin());
    robot->Level = level;
    return robot;
  }
  std::shared_ptr<RobotState> GenerateRobotStateWithBonusChance(int level, float bonusChance) override {
    BonusChance = bonusChance;
    return GenerateRobotState(level);
  }
  Abilities GenerateAbilityStatesForSelection(int abilitiesAmount, const std::vector<AbilityRangesInfo>& candidates,
                                              const RobotState& robotState) override {
    Abilities abilities;
    for (const AbilityRangesInfo& each : candidates)
      if (static_cast<int>(abilities.size()) < abilitiesAmount)
        abilities.push_back(
            AbilityStateFactory::CreateState(AbilityInfo(each, 0, static_cast<int>(robotState.AbilityStates.size()))));
    return abilities;
  }
};

}  // namespace Verdalis
