#pragma once

#include "game/state/RewardCollector.h"
#include "game/values/Places.h"

namespace Verdalis {

class FarmInfoProvider;

// What the managers of the farm and of the world map have in common: each grants the rewards of its scene.
class BaseManager : public IRewardCollector {
 public:
  virtual const Verdalis::LevelId& LevelId() const = 0;  // the farm level that it serves
  void CollectReward(const RewardInfo& reward, std::string_view source) override {
    _rewardCollector.CollectReward(reward, source);
  }

 protected:
  BaseManager(GameState& gameState, FarmInfoProvider& farmInfoProvider)
      : _gameState(gameState), _farmInfoProvider(farmInfoProvider), _rewardCollector(gameState) {}

  GameState& _gameState;
  FarmInfoProvider& _farmInfoProvider;

 private:
  RewardCollector _rewardCollector;
};

}  // namespace Verdalis
