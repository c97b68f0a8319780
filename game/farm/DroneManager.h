#pragma once

#include "game/records/RewardInfo.h"

namespace Verdalis {

class DefsController;
class FarmInfoProvider;
struct BalloonRewardSlotInfo;

// Draws what the balloon brings: a reward for each slot of its configuration.
class RewardGenerator {
 public:
  using Reward = std::shared_ptr<const RewardInfo>;  // null for a slot without luck

  explicit RewardGenerator(const DefsController& defsController) : _defsController(defsController) {}

  std::vector<Reward> GenerateBalloonSlotRewards() const;

 private:
  static Reward GenerateSlotReward(const BalloonRewardSlotInfo& slotInfo, int randomInSectionValue);

  const DefsController& _defsController;
};

// What the drone and the balloon bring that fly over the farm.
class DroneManager {
 public:
  DroneManager(const FarmInfoProvider& farmInfoProvider, const DefsController& defsController)
      : _farmInfoProvider(farmInfoProvider), _defsController(defsController), _rewardGenerator(defsController) {}

  SoftCurrency GetDroneWorkSoftRaw() const;  // what the farm earns in a while as it is now
  SoftCurrency GetDroneWorkSoftAd() const {
    return GetDroneWorkSoftRaw() * static_cast<float>(DroneAdSoftMultiplier());
  }
  int DroneAdSoftMultiplier() const;

  // The same until the next balloon starts.
  const std::vector<RewardGenerator::Reward>& GetBalloonReward();
  void RegenerateBalloonReward() { _balloonReward = _rewardGenerator.GenerateBalloonSlotRewards(); }

 private:
  const FarmInfoProvider& _farmInfoProvider;
  const DefsController& _defsController;
  const RewardGenerator _rewardGenerator;
  std::optional<std::vector<RewardGenerator::Reward>> _balloonReward;
};

}  // namespace Verdalis
