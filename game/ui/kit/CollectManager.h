#pragma once

#include "game/farm/FarmNeighbours.h"
#include "game/shell/utils/GameComponent.h"

namespace Verdalis {

// Lets what the player receives fly to where it is counted. It only shows: the reward has been granted already.
class CollectManager final : public GameComponent, public IRewardFlights {
 public:
  static constexpr int MaxIcons = 10;

  engine::Handle<engine::Object> SoftTarget, HardTarget, MetaSoftTarget, BoosterTarget;

  // Null comes out of the middle of the screen.
  void ShowReward(const RewardInfo& reward, const engine::Object* spawnPoint) override;
  void Fly(std::string_view picture, int count, const engine::Object* from, const engine::Handle<engine::Object>& to);
  void Describe(engine::Fields& f) override;
};

}  // namespace Verdalis
