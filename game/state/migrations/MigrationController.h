#pragma once

#include "game/records/CompensationRecords.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class IRewardCollector;

// Keeps what players get for progress that an update took away. A window shows and grants the sum; whether it has done
// so is a flag of the level progress, so the records may stay.
class MigrationController final : public BaseStateController {
 public:
  using BaseStateController::BaseStateController;

  const std::vector<CompensationReward>& Compensations() const { return _state.Compensations; }
  void SilentlyTakeCompensations(IRewardCollector& collector);  // without a window

  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;

 private:
  CompensationControllerState _state;
};

}  // namespace Verdalis
