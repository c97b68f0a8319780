/*
 * Maps the ad document to its fields: a version, the reward multipliers by place, and the view
 * limits.
 */
#include "game/configs/AdConfig.h"

namespace Verdalis {

void AdMaxViewsInfo::Describe(engine::Fields& f) {
  f("reward_window", RewardWindowAdMaxViews);
  f("meta_reward_window", MetaRewardWindowAdMaxViews);
}

void AdConfig::Describe(engine::Fields& f) {
  f("version", Version);
  f("multiplier", AdMultipliers, {.In = "ad_multipliers"});
  f("ad_max_views", AdMaxViews);
}

}  // namespace Verdalis
