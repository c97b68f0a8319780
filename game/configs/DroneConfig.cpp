/*
 * Names the document entries behind the drone and balloon flights, and refuses settings that would
 * leave no pause between flights or give a flight no time on the screen.
 */
#include "game/configs/DroneConfig.h"

namespace Verdalis {

void DroneConfig::Describe(engine::Fields& f) {
  f("start_level_drone", StartLevelDrone);
  f("start_level_balloon", StartLevelBalloon);
  f("start_time", StartTime, {.Format = "cmplx"});
  f("repeat_time_no_ad", RepeatFlyNoAd, {.Format = "cmplx"});
  f("repeat_time_ad", RepeatFlyAd, {.Format = "cmplx"});
  f("balloon_probability", BallonProbability);
  f("ad_income_multiplier", AdIncomeMultiplier);
  f("reward_work_time", RewardWorkTime, {.Format = "cmplx"});
  f("drone_duration_on_screen_sec", DroneDuration);
  f("balloon_duration_on_screen_sec", BalloonDuration);
  f("version", Version);
}

std::string DroneConfig::Validate() const {
  // An empty string stands for valid settings; zero is refused here just like a negative value.
  if (RepeatFlyNoAd <= VQ::TimeDelta::Zero || RepeatFlyAd <= VQ::TimeDelta::Zero)
    return "there is no time between flights";
  if (DroneDuration <= 0 || BalloonDuration <= 0) return "a flight takes no time";
  return {};
}

}  // namespace Verdalis
