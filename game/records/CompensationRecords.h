#pragma once

#include "game/records/RewardInfo.h"

namespace Verdalis {

// What the player gets for progress that an update had to take away.
struct CompensationReward {
  std::string Source;
  Verdalis::RewardInfo RewardInfo;
  void Describe(engine::Fields& f);
};

struct CompensationControllerState {
  std::vector<CompensationReward> Compensations;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
