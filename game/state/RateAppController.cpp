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
}

void RateAppController::Load(VQ::XmlNode node) {
  _dontDisturb = VQ::GetAttrValue(node, "dont_disturb", false);
  _lastLevel = VQ::GetAttrValue(node, "last_level", -1);
  _lastTime = VQ::GetAttrValue(node, "last_time", engine::DateTime());
}

void RateAppController::Save(VQ::XmlElement element) {
  VQ::AddAttrValue(element, "dont_disturb", _dontDisturb);
  VQ::AddAttrValue(element, "last_level", _lastLevel);
  VQ::AddAttrValue(element, "last_time", _lastTime);
}

}  // namespace Verdalis
