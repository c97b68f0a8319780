#pragma once

#include "game/records/RobotState.h"
#include "game/state/IRobotStateGenerator.h"

namespace Verdalis {

class RobotsController;

// The pictures that robots are put together from.
class IRobotParts {
 public:
  virtual ~IRobotParts() = default;
  virtual bool IsLoaded() const = 0;
  // The name of one of them, drawn by chance. Empty, and nothing drawn, when there is none of this type.
  virtual std::string GetRobotViewPartByType(RobotPartType type) const = 0;
};

// Robots get a random name, look and speed, and an ability for each step that their level has reached. The more
// abilities of a tier the player has taken, the more stars the next one is likely to have. Chance is drawn in one
// order: name, look, productivity, speed, which abilities, how many stars.
class RobotStateGenerator final : public IRobotStateGenerator {
 public:
  // Both have to outlive it.
  RobotStateGenerator(const RobotsController& robotsController, const IRobotParts& parts)
      : _robotsController(robotsController), _parts(parts) {}

  void GenerateNamesList() override;
  void TakeName(const std::string& name) override { std::erase(_namesList, name); }
  void ReturnNameToNameList(const std::string& name) override;

  std::shared_ptr<RobotState> GenerateRobotState(int level) override;
  std::shared_ptr<RobotState> GenerateRobotStateWithBonusChance(int level, float bonusChance) override;
  Abilities GenerateAbilityStatesForSelection(int abilitiesAmount, const std::vector<AbilityRangesInfo>& candidates,
                                              const RobotState& robotState) override;
  int GetAbilityLevelForShopRobot(float bonusChance) const;

 private:
  using Weights = std::vector<float>;  // of the ability levels from 0

  std::shared_ptr<RobotState> Generate(int level, const std::function<int(int tier)>& drawAbilityLevel);
  std::string FormRobotName();
  Weights CalculateWeightList(int takenAbilities) const;
  int GetAbilityLevel(int tier) const;

  const RobotsController& _robotsController;
  const IRobotParts& _parts;
  std::vector<std::string> _namesList;  // free ones; a robot takes its name out of it
};

}  // namespace Verdalis
