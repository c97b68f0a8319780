#include "game/records/CompensationRecords.h"

#include "engine/base/Fields.h"

namespace Verdalis {

void CompensationReward::Describe(engine::Fields& f) {
  f("source", Source);
  f("reward", RewardInfo);
}

void CompensationControllerState::Describe(engine::Fields& f) { f("compensation_reward", Compensations); }

}  // namespace Verdalis
