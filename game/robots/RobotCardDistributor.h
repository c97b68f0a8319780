#pragma once

#include "engine/base/OrderedMap.h"

namespace Verdalis {

class FarmController;
class GameplayController;
class RobotsController;

// Spreads robot cards by chance over kinds of robots.
class RobotCardDistributor {
 public:
  using Cards = engine::OrderedMap<std::string, int>;  // by kind

  RobotCardDistributor(const FarmController& farmController, const GameplayController& gameplayController,
                       const RobotsController& robotsController)
      : _farmController(farmController), _gameplayController(gameplayController), _robotsController(robotsController) {}

  Cards DistributeCards(int cardCount) const;  // over as many kinds as the current level has fields
  Cards DistributeCards(int cardCount, int maxTypeCount, const std::vector<std::string>& alreadyUsedTypes) const;

 private:
  std::vector<std::string> LevelTypes() const;
  Cards DistributeEvenly(int cardCount, int maxTypeCount) const;

  const FarmController& _farmController;
  const GameplayController& _gameplayController;
  const RobotsController& _robotsController;
};

}  // namespace Verdalis
