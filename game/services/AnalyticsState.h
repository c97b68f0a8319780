// What the reports remember from one start of the game to the next.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "game/values/Kinds.h"

namespace Verdalis {

// Since the current farm level began, except for the taps.
struct FarmAnalyticsState {
  engine::OrderedMap<BoosterType, int> UsedOnLevelBoosters;  // those that work at once
  int MetaScreenVisited = 0;
  int MetaMergedCount = 0;
  int MetaFieldsOpened = 0;
  int FirstTimeSkipQuestIndex = -1;  // quests that had ended when the booster was first used; -1: not yet
  int FirstQuestSkipQuestIndex = -1;
  int SparrowTapsCount = 0;

  void BeginLevel();
  void Describe(engine::Fields& f);
};

struct CountryAnalyticsState {
  int CountryTier = -1;  // found out once
  void Describe(engine::Fields& f);
};

struct SessionAnalyticsState {
  engine::DateTime PreviousSessionEnd = engine::Clock::UtcNow();  // as far as is known
  int PreviousSessionId = -1;
  bool IsSessionStarted = false;  // and its end has not been reported
  void Describe(engine::Fields& f);
};

struct CommonAnalyticsState {
  bool ForceSetPayerState = false;  // the player counts as one who has paid
  void Describe(engine::Fields& f);
};

struct AnalyticsState {
  Verdalis::FarmAnalyticsState FarmAnalyticsState;
  Verdalis::CountryAnalyticsState CountryAnalyticsState;
  Verdalis::SessionAnalyticsState SessionAnalyticsState;
  Verdalis::CommonAnalyticsState CommonAnalyticsState;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
