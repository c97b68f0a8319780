// The sparrow that sits down on the farm and brings money.
#pragma once

#include "game/configs/BaseConfig.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct MetaSoftSparrowRewardInfo : WeightedObject {
  SoftCurrency MinValue;
  SoftCurrency MaxValue;
  void Describe(engine::Fields& f);
};
struct SoftSparrowRewardInfo : WeightedObject {
  SoftCurrency MinValue;
  SoftCurrency MaxValue;
  void Describe(engine::Fields& f);
};

struct SparrowInfo {
  VQ::TimeDelta MinDelayTime = VQ::TimeDelta::FromMsLong(5 * 60'000);
  VQ::TimeDelta MaxDelayTime = VQ::TimeDelta::FromMsLong(10 * 60'000);
  VQ::TimeDelta SittingTime;
  int StartLevel = 0;  // first level number
  Verdalis::MetaSoftSparrowRewardInfo MetaSoftSparrowRewardInfo;
  Verdalis::SoftSparrowRewardInfo SoftSparrowRewardInfo;
  std::array<const WeightedObject*, 2> AllRewardInfos() const {
    return {&MetaSoftSparrowRewardInfo, &SoftSparrowRewardInfo};
  }
  void Describe(engine::Fields& f);
};

struct SparrowConfig : BaseConfig<SparrowConfig> {
  ConfigVersionInfo Version;
  Verdalis::SparrowInfo SparrowInfo;
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
