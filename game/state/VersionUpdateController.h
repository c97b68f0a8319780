#pragma once

#include "game/state/BaseStateController.h"

namespace Verdalis {

class FarmController;

// Reports with which client and which balance the player plays, and with which balance he started. Nothing here saves.
class VersionUpdateController final : public BaseStateController {
 public:
  VersionUpdateController(IGameState& owner, const FarmController& farmController)
      : BaseStateController(owner), _farmController(farmController) {}

  // At every start of a farm.
  void UpdateApplicationVersion(const std::string& newVersion);
  void UpdateConfigVersion(const std::string& newVersion);

  void Init() override;
  void Load(VQ::XmlNode node) override;
  void PostLoad() override;
  void Save(VQ::XmlElement element) override;

 private:
  const FarmController& _farmController;
  std::string _lastConfigVersion, _startConfigVersion, _lastApplicationVersion;
  bool _isBeforeStartVersion = true;  // the player started before the start was recorded
};

}  // namespace Verdalis
