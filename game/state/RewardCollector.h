#pragma once

#include "game/state/IRewardCollector.h"

namespace Verdalis {

class GameState;

// Grants a whole reward and saves it.
class RewardCollector final : public IRewardCollector {
 public:
  static constexpr std::string_view UnknownSource = "unknown";

  explicit RewardCollector(GameState& gameState) : _gameState(gameState) {}

  void CollectReward(const RewardInfo& reward, std::string_view source) override;

 private:
  GameState& _gameState;
};

}  // namespace Verdalis
