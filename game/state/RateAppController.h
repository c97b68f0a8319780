#pragma once

#include "engine/base/Time.h"
#include "game/state/BaseStateController.h"
#include "game/values/Places.h"

namespace Verdalis {

class DefsController;
class TimeController;
struct RateFreqInfo;

// When the player may be asked to rate the game.
class RateAppController final : public BaseStateController {
 public:
  RateAppController(IGameState& owner, const DefsController& defsController, const TimeController& timeController)
      : BaseStateController(owner), _defsController(defsController), _timeController(timeController) {}

  const RateFreqInfo& RateInfo() const;
  bool CanShowRateMeWindow(const LevelId& newLevel) const;
  void DontDisturb() { _dontDisturb = true; }       // never again; saved with the next one
  void UpdateRateAskingInfo(const LevelId& level);  // saves

  void Describe(engine::Fields& f) override;

 private:
  const DefsController& _defsController;
  const TimeController& _timeController;
  bool _dontDisturb = false;
  int _lastLevel = -1;  // at which the player was asked, a global index
  engine::DateTime _lastTime;
};

}  // namespace Verdalis
