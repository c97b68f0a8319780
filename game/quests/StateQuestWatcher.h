#pragma once

#include <optional>

#include "game/events/FarmEvents.h"
#include "game/events/RobotEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/quests/QuestWatchers.h"

namespace Verdalis {

// How far a quest is by now, for those that ask for a state of the farm, which can be read at any time. Nothing when
// the progress stays as it is.
using ReadProgress = std::optional<int> (*)(FarmInfoProvider& farm, const FarmQuestState& quest);

struct StateQuestTraits {
  bool IsAboutAllFields = false;  // not only about the quest's own
};

inline std::optional<int> ReachedWhen(bool isReached, const FarmQuestState& quest) {
  return isReached ? std::optional(quest.Target) : std::nullopt;
}

// Reads it when one of the events has happened on the level and, where quest and event are about one field, on that.
template <ReadProgress Read, StateQuestTraits Traits, class... Event>
class StateQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    (Listen(&StateQuestWatcher::On<Event>), ...);
    Update();
  }
  template <class E>
  void On(const E& event) {
    if (Concerns(event)) Update();
  }
  void Update() {
    if (std::optional<int> progress = Read(FarmInfoProvider(), *QuestState)) SetProgress(*progress);
  }

  bool Concerns(const Events::RobotLevelUpgraded& event) const {
    return event.RobotName == FarmInfoProvider().GetCurFieldRobotName(QuestState->FieldIndex, false);
  }
  bool Concerns(const Events::FieldOpened& event) const { return Concerns(event.Level, event.FieldIndex); }
  template <class E>
  bool Concerns(const E& event) const {
    if constexpr (requires { event.FieldIndex; })
      return Concerns(event.LevelId, event.FieldIndex);
    else
      return event.LevelId == FarmInfoProvider().LevelId();
  }
  bool Concerns(const LevelId& level, int field) const {
    return level == FarmInfoProvider().LevelId() && (Traits.IsAboutAllFields || field == QuestState->FieldIndex);
  }
};

}  // namespace Verdalis
