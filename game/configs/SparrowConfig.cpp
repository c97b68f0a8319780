#include "game/configs/SparrowConfig.h"

namespace Verdalis {

void MetaSoftSparrowRewardInfo::Describe(engine::Fields& f) {
  WeightedObject::Describe(f);
  f("min_meta_soft", MinValue);
  f("max_meta_soft", MaxValue);
}
void SoftSparrowRewardInfo::Describe(engine::Fields& f) {
  WeightedObject::Describe(f);
  f("min_soft", MinValue);
  f("max_soft", MaxValue);
}

void SparrowInfo::Describe(engine::Fields& f) {
  f("min_timer", MinDelayTime, {.Format = "cmplx"});
  f("max_timer", MaxDelayTime, {.Format = "cmplx"});
  f("sparrow_sitting_time", SittingTime, {.Format = "cmplx"});
  f("start_level_sparrow", StartLevel);
  f("meta_soft_reward", MetaSoftSparrowRewardInfo);
  f("soft_reward", SoftSparrowRewardInfo);
}

void SparrowConfig::Describe(engine::Fields& f) {
  f("version", Version);
  f("sparrow", SparrowInfo);
}

std::string SparrowConfig::Validate() const {
  if (SparrowInfo.MinDelayTime <= VQ::TimeDelta::Zero || SparrowInfo.MaxDelayTime < SparrowInfo.MinDelayTime)
    return "the sparrow does not wait from a shorter to a longer time";
  return {};
}

}  // namespace Verdalis
