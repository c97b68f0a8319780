// How often a player may still take an offer to watch an ad, by its place. The game sets no such limits yet.
#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/TimeDelta.h"

namespace Verdalis {

struct BasicAdLimitState {
  int Activations = 0;                         // of the offer
  int Uses = std::numeric_limits<int>::min();  // none yet
  void Describe(engine::Fields& f) {
    f("reset_count", Activations);
    f("uses", Uses);
  }
};

struct TimerAdLimitState : BasicAdLimitState {
  engine::DateTime TimeStarted;
  VQ::TimeDelta Duration;
  bool Complete = false;

  void Start(engine::DateTime timeStarted, VQ::TimeDelta duration, int uses) {
    TimeStarted = timeStarted;
    Duration = duration;
    Uses = uses;
    Complete = false;
  }
  void Stop() { Complete = true; }
  void Describe(engine::Fields& f) {
    BasicAdLimitState::Describe(f);
    f("started", TimeStarted);
    f("duration", Duration);
    f("complete", Complete);
  }
};

class AdLimitsState {
 public:
  BasicAdLimitState& GetOrCreateBasicAdLimitState(const std::string& type) { return _basicAdLimitStates[type]; }
  TimerAdLimitState& GetOrCreateTimerAdLimitState(const std::string& type) { return _timerAdLimitStates[type]; }
  void Reset() { *this = {}; }
  void Describe(engine::Fields& f) {
    f("basic_ad_limit_state", _basicAdLimitStates);
    f("timer_ad_limit_state", _timerAdLimitStates);
  }

 private:
  engine::OrderedMap<std::string, BasicAdLimitState> _basicAdLimitStates;
  engine::OrderedMap<std::string, TimerAdLimitState> _timerAdLimitStates;
};

}  // namespace Verdalis
