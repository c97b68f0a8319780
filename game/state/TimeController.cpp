#include "game/state/TimeController.h"

#include "engine/base/Clock.h"
#include "framework/events/EventManager.h"
#include "framework/xml/XmlRecord.h"
#include "game/events/ApplicationEvents.h"

namespace Verdalis {

void TimeControllerState::Describe(engine::Fields& f) {
  f("last_server_time", LastServerTimeOnStart);
  f("total_cheat_time", TotalCheatOffset);
}

TimeController::TimeController(IGameState& owner) : BaseStateController(owner) { Refresh(); }

void TimeController::Load(VQ::XmlNode node) {
  TimeControllerState state;
  VQ::LoadRecord(node, state);
  _poller.TryUpdateInterpolateTime(state.LastServerTimeOnStart);
  _previousCheatOffset = state.TotalCheatOffset.Span;
  Refresh();
}

void TimeController::Save(VQ::XmlElement element) {
  VQ::SaveRecord(element,
                 TimeControllerState{_poller.InterpolatedTime(), VQ::TimeDelta::FromSpan(TotalCheatTimeOffset())});
}

void TimeController::Update() {
  _poller.Update();
  Refresh();
}

void TimeController::Refresh() {
  _now = _poller.InterpolatedTime();
  if (!IsAvailable()) _now = std::max(_now, engine::Clock::UtcNow());
  if (IsAvailable() == _wasAvailable) return;
  _wasAvailable = IsAvailable();
  VQ::EventManager::Fire(Events::TimeChanged());
}

}  // namespace Verdalis
