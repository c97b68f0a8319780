#include "game/farm/RobotFairManager.h"

#include <cmath>

#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

// Rounded to the few digits that the player sees.
SoftCurrency Shortened(const SoftCurrency& amount) {
  SoftCurrency shortened;
  SoftCurrency::TryParse(amount.ToString(), shortened);
  return shortened;
}

}  // namespace

RobotFairManager::RobotFairManager(GameplayController& gameplayController, const FarmController& farmController,
                                   const RobotsController& robotsController, BalanceController& balanceController)
    : _gameplayController(gameplayController),
      _farmController(farmController),
      _robotsController(robotsController),
      _balanceController(balanceController),
      _levelId(gameplayController.CurLevelId()) {}

int RobotFairManager::GetPoints(const RobotState& robotState, const SoftCurrency& income,
                                int forceAbilitiesLevel) const {
  return _robotsController.GetPointsFromRobotLevel(robotState.Level) +
         _robotsController.GetRobotAbilitiesPoints(robotState, forceAbilitiesLevel) +
         _robotsController.GetPointsFromIncome(income);
}

int RobotFairManager::GetPlayerRobotPoints(const RobotState& robotState) const {
  return GetPoints(robotState, _balanceController.CoreSoftBalanceController.GetSoft(_levelId), 0);
}

int RobotFairManager::GetEnemyRobotPoints(const RobotState& robotState, const SoftCurrency& enemySoft) const {
  int points = GetPoints(robotState, enemySoft, _robotsController.MaxAbilityStarLevel() - 1);
  float weighted = _robotsController.GetWeightPoints(robotState.Level) * static_cast<float>(points) *
                   _farmController.GetLevelDifficulty(_levelId);
  return engine::ToInt32(std::nearbyint(weighted));  // halves to even
}

int RobotFairManager::GetAbilitiesStars(const RobotState& robotState, int forceAbilitiesLevel) const {
  return forceAbilitiesLevel > 0 ? forceAbilitiesLevel * static_cast<int>(robotState.AbilityStates.size())
                                 : _robotsController.GetRobotAbilitiesStars(robotState);
}

int RobotFairManager::GetEnemyLevel() const {
  int best = _robotsController.GetMaxNoChampionLevelRobotOnFarm();
  return std::max(RandUtils::GetRandValue(std::max(best - 1, 0), std::min(best + 2, 10)), 2);
}

std::shared_ptr<RobotState> RobotFairManager::TryGetEnemyFairRobot() const {
  std::shared_ptr<RobotState> enemy = _gameplayController.RobotFairEnemyRobot();
  return enemy->Name.empty() ? nullptr : enemy;
}

void RobotFairManager::SaveEnemyRobot(std::shared_ptr<RobotState> robotState) {
  _gameplayController.SetRobotFairEnemyRobot(std::move(robotState));
}

SoftCurrency RobotFairManager::GetRandomSoftCurrencyForEnemy(int mostPoints) {
  const auto fits = [&](const SoftCurrency& soft) { return _robotsController.GetPointsFromIncome(soft) <= mostPoints; };
  SoftCurrency income = _gameplayController.RobotFairEnemyIncome();
  if (!income.IsZero() && fits(income)) return income;
  SoftCurrency typical =
      SoftCurrency::Clamp(_balanceController.CoreSoftBalanceController.GetSoft(_levelId),
                          _robotsController.MinSoftForEnemyGeneration(), _robotsController.MaxSoftForEnemyGeneration());
  auto [lowest, highest] = _robotsController.GetMinMaxValueIncome(typical);
  while (!fits(lowest) && lowest > _robotsController.MinSoftForEnemyGeneration())
    std::tie(lowest, highest) = _robotsController.GetMinMaxValueIncome(lowest - 1);
  income = BigIntegerRandomGenerator::NextBigInteger(Shortened(lowest), Shortened(highest));
  _gameplayController.SetRobotFairEnemyIncome(income);
  return income;
}

int RobotFairManager::GetEnemyFakeAbilitiesStars(int abilitiesCount, int points) {
  if (int known = _gameplayController.RobotFairEnemyStars(); known > 0) return known;
  points -= abilitiesCount * _robotsController.GetPointsFromAbilityLevel(0);
  std::vector<int> growing(static_cast<size_t>(std::max(abilitiesCount, 0)), 1);  // the stars of each ability
  int stars = 0;
  while (!growing.empty()) {
    auto ability = growing.begin() + RandUtils::GetRandValue(0, static_cast<int>(growing.size()));
    if (CanBeUpgraded(points, *ability)) {
      points -= GetLevelUpCost(*ability);
      ++*ability;
    } else {
      stars += *ability;
      growing.erase(ability);
    }
  }
  _gameplayController.SetRobotFairEnemyStars(stars);
  return stars;
}

bool RobotFairManager::CanBeUpgraded(int points, int sourceLevel) const {
  return sourceLevel < _robotsController.MaxAbilityStarLevel() && points >= GetLevelUpCost(sourceLevel);
}

int RobotFairManager::GetLevelUpCost(int sourceLevel) const {
  return _robotsController.GetPointsFromAbilityLevel(sourceLevel) -
         _robotsController.GetPointsFromAbilityLevel(sourceLevel - 1);
}

std::pair<bool, int> RobotFairManager::TryLevelUpAbility(int points, int level) const {
  int cost = _robotsController.GetPointsFromAbilityLevel(level);
  return points >= cost ? std::pair(true, cost)
                        : std::pair(false, _robotsController.GetPointsFromAbilityLevel(level - 1));
}

RobotFairManager::Robots RobotFairManager::GetSortedPlayerRobotsList(const Robots& playersRobots) const {
  Robots robots = playersRobots;
  auto champions = std::ranges::stable_partition(
      robots, [&](const auto& robot) { return !_robotsController.IsRobotChampion(robot->Name); });
  std::span competitors(robots.begin(), champions.begin());
  for (const auto& robot : competitors) robot->RobotPoints = GetPlayerRobotPoints(*robot);
  std::ranges::stable_sort(competitors, std::greater(), &RobotState::RobotPoints);
  return robots;
}

int RobotFairManager::ChanceOf(int pointsDifference) {
  return pointsDifference < -14 ? 0 : 100 + 5 * std::min(pointsDifference, 0);
}

RobotFairManager::Outcome RobotFairManager::CalcWinner(int playerRobotPoints, int enemyRobotPoints) const {
  const int drawn = RandUtils::GetRandValue(0, 100);
  const int difference = playerRobotPoints - enemyRobotPoints, chance = ChanceOf(difference);
  const bool isClear = difference > 0 || chance == 0;
  return {drawn < chance, isClear ? drawn : 100 - chance};
}

}  // namespace Verdalis
