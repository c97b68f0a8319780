// What watching an ad is worth.
#pragma once

#include "game/configs/BaseConfig.h"

namespace Verdalis {

struct AdMaxViewsInfo {  // in one window
  int RewardWindowAdMaxViews = 0;
  int MetaRewardWindowAdMaxViews = 0;
  void Describe(engine::Fields& f);
};

struct AdConfig : BaseConfig<AdConfig> {
  ConfigVersionInfo Version;
  engine::OrderedMap<std::string, int> AdMultipliers;  // of the reward, by the place where the ad is offered
  AdMaxViewsInfo AdMaxViews;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
