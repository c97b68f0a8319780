// The drone and the balloon that fly over the farm.
#pragma once

#include "game/configs/BaseConfig.h"

namespace Verdalis {

struct DroneConfig : BaseConfig<DroneConfig> {
  ConfigVersionInfo Version;
  int StartLevelDrone = 0;  // first level number
  int StartLevelBalloon = 0;
  VQ::TimeDelta StartTime;  // from the start of the farm to the first flight
  VQ::TimeDelta RepeatFlyNoAd = VQ::TimeDelta::FromMsLong(2 * 60'000);
  VQ::TimeDelta RepeatFlyAd = VQ::TimeDelta::FromMsLong(4 * 60'000);  // after a reward that was taken with an ad
  float BallonProbability = 0;
  int AdIncomeMultiplier = 1;
  VQ::TimeDelta RewardWorkTime = VQ::TimeDelta::FromMsLong(60'000);  // the drone brings what the farm earns in it
  float DroneDuration = 12;                                          // seconds on the screen
  float BalloonDuration = 20;
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
