#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Verdalis {

struct AbilityRangesInfo;
struct BaseAbilityState;
struct RobotState;

// Makes new robots for the player's collection, which owns it. It keeps the free names: each is given once, until the
// robot is gone.
class IRobotStateGenerator {
 public:
  using Abilities = std::vector<std::shared_ptr<BaseAbilityState>>;

  virtual ~IRobotStateGenerator() = default;

  virtual void GenerateNamesList() = 0;                // called once, when the collection has been loaded
  virtual void TakeName(const std::string& name) = 0;  // it is given to nobody else
  virtual void ReturnNameToNameList(const std::string& name) = 0;

  // Null as long as the pictures of the robots are not loaded.
  virtual std::shared_ptr<RobotState> GenerateRobotState(int level) = 0;
  // A higher chance leaves out the less likely numbers of stars.
  virtual std::shared_ptr<RobotState> GenerateRobotStateWithBonusChance(int level, float bonusChance) = 0;
  // Different abilities out of `candidates` for the robot's next place.
  virtual Abilities GenerateAbilityStatesForSelection(int abilitiesAmount,
                                                      const std::vector<AbilityRangesInfo>& candidates,
                                                      const RobotState& robotState) = 0;
};

}  // namespace Verdalis
