#include "game/state/migrations/MigrationController.h"

#include "framework/xml/XmlRecord.h"
#include "game/state/IRewardCollector.h"

namespace Verdalis {

void MigrationController::SilentlyTakeCompensations(IRewardCollector& collector) {
  // Each is gone before it is granted, so that the save which the grant makes can't pay it again.
  while (!_state.Compensations.empty()) {
    CompensationReward next = std::move(_state.Compensations.front());
    _state.Compensations.erase(_state.Compensations.begin());
    collector.CollectReward(next.RewardInfo, "compensation_" + next.Source);
  }
}

void MigrationController::Load(VQ::XmlNode node) { VQ::LoadRecord(node, _state); }
void MigrationController::Save(VQ::XmlElement element) { VQ::SaveRecord(element, _state); }

}  // namespace Verdalis
