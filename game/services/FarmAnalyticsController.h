#pragma once

#include <memory>

#include "game/farm/FarmInfoProvider.h"
#include "game/farm/FarmNeighbours.h"

namespace Verdalis {

struct FarmAnalyticsState;

// Reports what happens on the farm levels, and keeps the properties by which players are told apart up to date. Much of
// it follows the game's events; the rest it is told.
class FarmAnalyticsController final : public IFarmReports {
 public:
  FarmAnalyticsController(GameState& gameState, FarmAnalyticsState& state);
  ~FarmAnalyticsController() override;
  void Deinit();  // it follows no more events

  void SendQuestAnalytics(int tasksLeft, int tasksCompleted, const GlobalQuestIndex& questIndex,
                          bool boosterUsed) override;
  void SendFieldUpgradeEvent(const LevelId& levelId, int fieldIndex, int previousLevel, int newLevel,
                             const SoftCurrency& price) override;
  void SendSoftAddedEvent(const LevelId& levelId, const SoftCurrency& income) override;
  void SendFreeHardEvent() override;
  void SendLevelEndEvent(const RewardInfo* levelReward) override;
  void ProcessGoToMapEvent() override;
  // Wins are those before this fair.
  void SendRobotFairCompetitionResultEvent(bool isPlayerWin, int robotWinsCountExcludeThis, int playerRobotPoints,
                                           int enemyRobotPoints, const RewardInfo& consolationReward);

 private:
  struct Listener;

  void UpdateUserProperties() const;
  void UpdateUserRobots() const;
  void UpdateUserRobotsWins() const;

  GameState& _gameState;
  FarmAnalyticsState& _state;
  const FarmInfoProvider _farmInfoProvider;
  std::unique_ptr<Listener> _listener;
};

}  // namespace Verdalis
