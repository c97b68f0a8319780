#include "game/state/RewardCollector.h"

#include "game/records/RewardInfo.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"

namespace Verdalis {

void RewardCollector::CollectReward(const RewardInfo& reward, std::string_view source) {
  _gameState.Save();
  auto& meta = _gameState.Get<MetaController>();
  auto& boosters = _gameState.Get<BoostersController>();
  auto& robots = _gameState.Get<RobotsController>();
  auto& balance = _gameState.Get<BalanceController>();

  for (const MetaBuildingInfo& building : reward.MetaBuildings)
    meta.StoreObject(building.Type, building.Level, building.Amount);
  if (reward.SuperBarn) boosters.TryActiveBarnBooster();
  for (const BoosterRewardInfo& booster : reward.Boosters) boosters.TryAddBooster(booster.Type, booster.Amount);
  robots.TryAddRobotStates(reward.RobotStates);
  for (const RandomRobotInfo& robot : reward.RandomRobotInfos) robots.TryAddRobots(robot);
  if (!reward.MetaSoft.IsZero()) balance.MetaBalanceController.AddMetaSoft(reward.MetaSoft);
  if (!reward.Soft.IsZero())
    balance.CoreSoftBalanceController.AddSoft(_gameState.Get<GameplayController>().CurLevelId(), reward.Soft);
  if (reward.Hard > 0) balance.HardBalanceController.AddHard(reward.Hard, source.empty() ? UnknownSource : source);
}

}  // namespace Verdalis
