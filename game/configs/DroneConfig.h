// The drone and the balloon that fly over the farm.
#pragma once

#include "game/configs/BaseConfig.h"

namespace Verdalis {

struct DroneConfig : BaseConfig<DroneConfig> {
  ConfigVersionInfo Version;
  int StartLevelDrone = 0;  // first level number
  int StartLevelBalloon = 0;
  VQ::TimeDelta StartTime;  // from the start of the farm to the first flight
  VQ::TimeDelta RepeatFlyNoAd;
  VQ::TimeDelta RepeatFlyAd;  // after a reward that was taken with an ad
  float BallonProbability = 0;
  int AdIncomeMultiplier = 0;
  VQ::TimeDelta RewardWorkTime;  // the drone brings what the farm earns in it
  float DroneDuration = 0;       // seconds on the screen
  float BalloonDuration = 0;
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
