#pragma once

#include "framework/events/EventBus.h"
#include "game/records/RobotState.h"
#include "game/robots/Abilities.h"

namespace Verdalis {

class RobotsController;

// A robot of the player with its abilities at work.
struct Robot {
  std::string RobotName;
  std::vector<std::unique_ptr<IAbility>> AbilitiesContainer;  // as the robot got them; no two of one name

  explicit Robot(std::string robotName) : RobotName(std::move(robotName)) {}

  void AddAbility(std::unique_ptr<IAbility> ability);              // one whose name is known is refused
  const IAbility* GetAbility(std::string_view abilityName) const;  // null without it

  // The first ability that is a T, or null.
  template <class T>
  T* FindAbility() const {
    for (const auto& ability : AbilitiesContainer)
      if (T* found = dynamic_cast<T*>(ability.get())) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindAllAbilities() const {
    std::vector<T*> found;
    for (const auto& ability : AbilitiesContainer)
      if (T* each = dynamic_cast<T*>(ability.get())) found.push_back(each);
    return found;
  }
};

// Brings saved robots to life.
class RobotFactory {
 public:
  // Without a farm the robots are good for questions only: their timed abilities upgrade nothing.
  explicit RobotFactory(IFreeUpgrades* farm = nullptr) : _farm(farm) {}
  std::shared_ptr<Robot> CreateRobot(const RobotState& state) const;
  std::unique_ptr<IAbility> CreateAbility(const std::shared_ptr<BaseAbilityState>& abilityState) const;

 private:
  IFreeUpgrades* _farm;
};

// Some of the player's robots with their abilities. It follows no event: its owner says which robots belong to it.
class RobotsCache {
 public:
  // The ability lives as long as the robot that comes with it.
  template <class T>
  using AbilityOfRobot = std::pair<std::shared_ptr<const Robot>, T*>;

  RobotsCache(const RobotsController& robotsController, RobotFactory factory)
      : _robotsController(robotsController), _factory(factory) {}

  VQ::EventBus<> OnCacheUpdated;

  void InitWithAllRobots();
  void TryAddRobot(const std::string& robotName);  // unless it is here already or the player has none of that name
  void RemoveRobot(const std::string& robotName);
  void Clear();

  const std::vector<std::shared_ptr<const Robot>>& Robots() const { return _robots; }
  std::shared_ptr<const Robot> GetRobot(const std::string& robotName) const;  // null when it isn't here
  bool HasRobot(const std::string& robotName) const { return GetRobot(robotName) != nullptr; }

  template <class T>
  std::vector<AbilityOfRobot<T>> GetAbilitiesFromAllRobots() const {
    std::vector<AbilityOfRobot<T>> abilities;
    for (const auto& robot : _robots)
      for (T* ability : robot->FindAllAbilities<T>()) abilities.emplace_back(robot, ability);
    return abilities;
  }
  template <class T>
  std::vector<T*> GetAbilitiesFromRobot(const std::string& robotName) const {
    std::shared_ptr<const Robot> robot = GetRobot(robotName);
    return robot ? robot->FindAllAbilities<T>() : std::vector<T*>();
  }

 private:
  const RobotsController& _robotsController;
  const RobotFactory _factory;
  std::vector<std::shared_ptr<const Robot>> _robots;
};

}  // namespace Verdalis
