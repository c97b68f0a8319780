#include "ads/system/AdHistory.h"

#include "engine/files/SettingsStore.h"

namespace Tovarel::AdSystem {
namespace {

constexpr std::string_view StoreKey = "com.vq.adsystem_state";
constexpr int64_t SecondsPerDay = 24 * 60 * 60;

template <class F>
int CountWhere(const std::vector<DailyHistoryEntry>& entries, F&& fits) {
  return static_cast<int>(std::ranges::count_if(entries, fits));
}
bool IsInternal(const DailyHistoryEntry& entry) { return !entry.IsThirdParty; }
bool IsInternalOffline(const DailyHistoryEntry& entry) { return !entry.IsThirdParty && entry.IsOffline; }

// From the first Monday after the old day on.
bool IsNewWeek(int64_t oldDay, int64_t newDay) {
  const int64_t weekday = (oldDay / SecondsPerDay + 3) % 7;  // 0: Monday
  return newDay >= oldDay + (7 - weekday) * SecondsPerDay;
}

}  // namespace

int AdHistory::InternalCurrentDayWatchCount() const { return CountWhere(CurrentDayEntries, &IsInternal); }
int AdHistory::InternalCurrentWeekWatchCount() const { return CountWhere(CurrentWeekEntries, &IsInternal); }
int AdHistory::InternalWatchCount() const {
  return TotalInternalCount + InternalCurrentDayWatchCount() - CountWhere(CurrentDayEntries, &IsInternalOffline);
}
int AdHistory::InternalWatchOfflineCount() const {
  return TotalInternalOfflineCount + CountWhere(CurrentDayEntries, &IsInternalOffline);
}
int AdHistory::ThirdPartyWatchCount() const {
  return TotalThirdPartyCount + CountWhere(CurrentDayEntries, &DailyHistoryEntry::IsThirdParty);
}

int AdHistory::GetCurrentDayAdWatchCountByPlacement(std::string_view placementName) const {
  return CountWhere(CurrentDayEntries, [&](const auto& each) { return each.Placement == placementName; });
}
int AdHistory::GetCurrentDayAdWatchCountById(std::string_view id) const {
  return CountWhere(CurrentDayEntries, [&](const auto& each) { return each.Id == id; });
}
int AdHistory::GetCurrentWeekAdWatchCountById(std::string_view id) const {
  return GetCurrentDayAdWatchCountById(id) +
         CountWhere(CurrentWeekEntries, [&](const auto& each) { return each.Id == id; });
}

void AdHistory::FlushDay() {
  TotalInternalCount = InternalWatchCount();
  TotalInternalOfflineCount = InternalWatchOfflineCount();
  TotalThirdPartyCount = ThirdPartyWatchCount();
  CurrentDayEntries.clear();
}

void AdSystemGlobalStateManager::LoadGlobalState(const std::string& json) {
  if (json.empty()) return;
  try {
    State = VQ::JsonTextSerializer().ToObject<AdSystemGlobalState>(json);
  } catch (...) {
    _commonSettings.LogError(
        "Tovarel.AdSystemGlobalStateManager.LoadGlobalState: failed to load global state from '{0}' = {1}", json,
        engine::Capture()->Describe());
  }
}

void AdSystemGlobalStateManager::LoadFromDevice() { LoadGlobalState(engine::SettingsStore::GetText(StoreKey)); }

void AdSystemGlobalStateManager::SaveGlobalState() const {
  try {
    const std::string json = VQ::JsonTextSerializer().ToJson(State);
    if (_settings.SaveCallback)
      _settings.SaveCallback(json);
    else
      engine::SettingsStore::SetText(StoreKey, json);
  } catch (...) {
    _commonSettings.LogError("Tovarel.AdSystemGlobalStateManager.SaveGlobalState: failed to save global state = {0}",
                             engine::Capture()->Describe());
  }
}

void AdSystemGlobalStateManager::TryFlushAdHistory() {
  const int64_t today = _settings.GameTimeCallback().Date().UnixSeconds();
  if (today == State.CurrentDay) return;
  const bool isNewWeek = IsNewWeek(State.CurrentDay, today);
  for (AdHistory* history : {&State.InterstitialHistory, &State.RewardedHistory}) {
    if (isNewWeek) history->CurrentWeekEntries.clear();
    history->FlushDay();
  }
  State.CurrentDay = today;
}

}  // namespace Tovarel::AdSystem
