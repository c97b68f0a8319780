#include "game/state/InAppTimeController.h"

#include "framework/log/Log.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/state/GameplayController.h"
#include "game/values/LogTags.h"

namespace Verdalis {

InAppTimeController::InAppTimeController(IGameState& owner, const GameplayController& gameplayController)
    : BaseStateController(owner), _gameplayController(gameplayController) {
  for (std::string_view name : {TimerName::LevelTime, TimerName::LevelQuestTime, TimerName::MetaQuestTime})
    _timers.Set(std::string(name), {_appStartTime, {}, _appStartTime});
}

VQ::TimeDelta InAppTimeController::GetInAppTime(std::string_view timerName) const {
  const TimeBlockState* timer = Find(timerName, "time");
  return timer ? Counted(*timer).SpendInApp : VQ::TimeDelta::Zero;
}

VQ::TimeDelta InAppTimeController::GetTotalTime(std::string_view timerName) const {
  const TimeBlockState* timer = Find(timerName, "total time");
  return timer ? Since(timer->StartTime) : VQ::TimeDelta::Zero;
}

void InAppTimeController::ResetTimer(std::string_view timerName) {
  engine::DateTime now = Owner().Now();
  if (TimeBlockState* timer = _timers.Find(std::string(timerName))) *timer = {now, {}, now};
}

bool InAppTimeController::PassedOneDay() const {
  return Owner().Now().Date() - _firstRunTime.Date() == engine::TimeSpan{engine::TimeSpan::PerDay};
}

void InAppTimeController::Load(VQ::XmlNode node) {
  HadDayOneEvent = VQ::GetAttrValue(node, "was_d1_event", false);
  _firstRunTime = VQ::GetAttrValue(node, "FirstRunTime", Owner().Now());
  const engine::DateTime now = Owner().Now();
  auto saved =
      VQ::LoadNodeDict(node, "timers", "timer", [&](const std::string&) { return TimeBlockState{now, {}, now}; });
  for (auto& [name, timer] : _timers)
    if (const TimeBlockState* state = saved.Find(name)) timer = *state;
}

void InAppTimeController::Save(VQ::XmlElement element) {
  for (auto& [name, timer] : _timers) timer = Counted(timer);
  VQ::AddAttrValue(element, "was_d1_event", HadDayOneEvent);
  VQ::AddAttrValue(element, "FirstRunTime", _firstRunTime);
  VQ::SaveNodeDictWithParent(element, "timers", "timer", _timers);
}

const TimeBlockState* InAppTimeController::Find(std::string_view timerName, std::string_view question) const {
  const TimeBlockState* timer = _timers.Find(std::string(timerName));
  if (!timer)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Trying to get {0} from not registered timer {1}", question,
                              timerName);
  return timer;
}

// The time on the world map is counted once the player is back on a farm level.
TimeBlockState InAppTimeController::Counted(const TimeBlockState& timer) const {
  if (_gameplayController.IsOnMeta()) return timer;
  return {timer.StartTime, timer.SpendInApp + Since(timer.LastInAppTimerUpdateTime), Owner().Now()};
}

}  // namespace Verdalis
