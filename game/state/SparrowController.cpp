#include "game/state/SparrowController.h"

#include "framework/xml/XmlRecord.h"
#include "game/records/RewardInfo.h"
#include "game/state/LatestConfig.h"
#include "game/values/RandUtils.h"

namespace Verdalis {

void SparrowState::Describe(engine::Fields& f) {
  f("state", CurState);
  f("progress", Progress);
}

float SparrowController::GenerateDelayTime() const {
  return RandUtils::GetRandValue(Info().MinDelayTime.Sec(), Info().MaxDelayTime.Sec());
}

RewardInfo SparrowController::GenerateReward() const {
  const MetaSoftSparrowRewardInfo& metaSoft = Info().MetaSoftSparrowRewardInfo;
  const SoftSparrowRewardInfo& soft = Info().SoftSparrowRewardInfo;
  int total = metaSoft.Chance + soft.Chance;
  RewardInfo reward;
  if (total <= 0)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Can't generate reward from sparrow. Total items count {0}.",
                              Info().AllRewardInfos().size());
  else if (RandUtils::GetRandValue(0, total) < metaSoft.Chance)
    reward.MetaSoft = BigIntegerRandomGenerator::NextBigInteger(metaSoft.MinValue, metaSoft.MaxValue);
  else
    reward.Soft = BigIntegerRandomGenerator::NextBigInteger(soft.MinValue, soft.MaxValue);
  return reward;
}

void SparrowController::TryRefreshConfig() { _config = LatestConfig<SparrowConfig>(_configsLoader); }

}  // namespace Verdalis
