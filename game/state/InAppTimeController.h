#pragma once

#include "engine/base/OrderedMap.h"
#include "game/records/TimeRecords.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class GameplayController;

namespace TimerName {
inline constexpr std::string_view LevelTime = "level";
inline constexpr std::string_view LevelQuestTime = "quest";
inline constexpr std::string_view MetaQuestTime = "meta_quest";
}  // namespace TimerName

// How long the player has played, for the reports. Nothing here saves.
class InAppTimeController final : public BaseStateController {
 public:
  InAppTimeController(IGameState& owner, const GameplayController& gameplayController);

  bool HadDayOneEvent = false;  // the return on the day after the first one has been reported

  // Never negative, even when the clock has been set back. Unknown timers are reported and show zero.
  VQ::TimeDelta GetInAppTime(std::string_view timerName) const;  // spent in the game
  VQ::TimeDelta GetTotalTime(std::string_view timerName) const;  // since the timer was set back
  void ResetTimer(std::string_view timerName);
  VQ::TimeDelta GetFromAppStartTime() const { return Since(_appStartTime); }
  bool PassedOneDay() const;  // it is the day after the first one

  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;

 private:
  const TimeBlockState* Find(std::string_view timerName, std::string_view question) const;
  VQ::TimeDelta Since(engine::DateTime moment) const {
    return std::max(VQ::TimeDelta::Zero, VQ::TimeDelta::FromSpan(Owner().Now() - moment));
  }
  TimeBlockState Counted(const TimeBlockState& timer) const;  // up to now

  const GameplayController& _gameplayController;
  engine::DateTime _appStartTime = Owner().Now();
  engine::DateTime _firstRunTime = _appStartTime;
  engine::OrderedMap<std::string, TimeBlockState> _timers;
};

}  // namespace Verdalis
