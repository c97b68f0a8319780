#pragma once

#include "game/records/RobotState.h"
#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

class BalanceController;
class FarmController;
class GameplayController;
class RobotsController;

// The rules of the robot fair: what robots are worth in points, whom the player meets and who wins. One for a farm
// level, which has one opponent: it is kept, with the income and the stars that are shown for it.
class RobotFairManager {
 public:
  using Robots = std::vector<std::shared_ptr<RobotState>>;
  struct Outcome {
    bool HasWon = false;
    int Points = 0;  // how far the loser's bar stays behind, in percent
  };

  RobotFairManager(GameplayController& gameplayController, const FarmController& farmController,
                   const RobotsController& robotsController, BalanceController& balanceController);

  const Verdalis::LevelId& LevelId() const { return _levelId; }

  // What robots are worth. An ability level above 0 counts in place of the robot's own ones.
  int GetPoints(const RobotState& robotState, const SoftCurrency& income, int forceAbilitiesLevel) const;
  int GetPlayerRobotPoints(const RobotState& robotState) const;
  int GetEnemyRobotPoints(const RobotState& robotState, const SoftCurrency& enemySoft) const;
  int GetAbilitiesStars(const RobotState& robotState, int forceAbilitiesLevel) const;

  // The opponent. What is drawn for it by chance is drawn once, and saved.
  int GetEnemyLevel() const;
  std::shared_ptr<RobotState> TryGetEnemyFairRobot() const;  // null until one has been saved
  void SaveEnemyRobot(std::shared_ptr<RobotState> robotState);
  // About what the player has, unless that is worth more points.
  SoftCurrency GetRandomSoftCurrencyForEnemy(int mostPoints = std::numeric_limits<int>::max());
  int GetEnemyFakeAbilitiesStars(int abilitiesCount, int points);  // as many as the points pay for

  // Stars of one ability
  bool CanBeUpgraded(int points, int sourceLevel) const;
  int GetLevelUpCost(int sourceLevel) const;
  // Whether the points pay for all of the next star's worth; and the worth to take off, of the star before if they
  // don't.
  std::pair<bool, int> TryLevelUpAbility(int points, int level) const;

  Robots GetSortedPlayerRobotsList(const Robots& playersRobots) const;  // the best first, champions last
  static int ChanceOf(int pointsDifference);                            // in percent; each point behind costs five
  Outcome CalcWinner(int playerRobotPoints, int enemyRobotPoints) const;

 private:
  GameplayController& _gameplayController;
  const FarmController& _farmController;
  const RobotsController& _robotsController;
  BalanceController& _balanceController;
  const Verdalis::LevelId _levelId;
};

}  // namespace Verdalis
