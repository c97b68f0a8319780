/*
 * Names the fields under which the remembered state is stored, and clears the farm's counts when a
 * level begins.
 */
#include "game/services/AnalyticsState.h"

namespace Verdalis {

void FarmAnalyticsState::BeginLevel() {
  // Assigning an empty value puts every field back to its default, both quest indexes to -1
  // included, so the taps are carried across. With 7 taps and 3 map visits, 7 and 0 remain.
  const int taps = SparrowTapsCount;
  *this = {};
  SparrowTapsCount = taps;
}

// Stored names differ from the members', as sparrow_clicks does from SparrowTapsCount, so a member
// can be renamed without touching them.
void FarmAnalyticsState::Describe(engine::Fields& f) {
  f("sparrow_clicks", SparrowTapsCount);
  f("first_quest_skip_quest_index", FirstQuestSkipQuestIndex);
  f("first_time_skip_quest_index", FirstTimeSkipQuestIndex);
  f("used_boosters", UsedOnLevelBoosters);
  f("meta_screen_visited", MetaScreenVisited);
  f("meta_buildings_merged", MetaMergedCount);
  f("meta_new_fields_count", MetaFieldsOpened);
}

void CountryAnalyticsState::Describe(engine::Fields& f) { f("country_tier", CountryTier); }

void SessionAnalyticsState::Describe(engine::Fields& f) {
  f("previous_session_end", PreviousSessionEnd);
  f("previous_session_id", PreviousSessionId);
  f("is_session_started", IsSessionStarted);
}

void CommonAnalyticsState::Describe(engine::Fields& f) { f("force_set_payer_state", ForceSetPayerState); }

void AnalyticsState::Describe(engine::Fields& f) {
  f("farm_analytics", FarmAnalyticsState);
  f("country_analytics", CountryAnalyticsState);
  f("session_analytics", SessionAnalyticsState);
  f("common_analytics", CommonAnalyticsState);
}

}  // namespace Verdalis
