#include "game/state/RateAppController.h"

#include "framework/xml/XmlElementExtensions.h"
#include "game/state/DefsController.h"
#include "game/state/TimeController.h"

namespace Verdalis {

const RateFreqInfo& RateAppController::RateInfo() const { return _defsController.RateFreqInfo(); }

bool RateAppController::CanShowRateMeWindow(const LevelId& newLevel) const {
  int neededLevel = _lastLevel < 0 ? RateInfo().StartLevel : _lastLevel + RateInfo().LevelStep;
  return !_dontDisturb && newLevel.GlobalIndex() >= neededLevel &&
         _timeController.Now() - _lastTime >= RateInfo().TimeStep.Span;
}

void RateAppController::UpdateRateAskingInfo(const LevelId& level) {
  _lastLevel = level.GlobalIndex();
  _lastTime = _timeController.Now();
  Owner().Save();
}

void RateAppController::Describe(engine::Fields& f) {
  f("dont_disturb", _dontDisturb);
  f("last_level", _lastLevel);
  f("last_time", _lastTime);
}

}  // namespace Verdalis
