#pragma once

#include "ads/common/AdCommonSettings.h"
#include "ads/system/AdSystemSettings.h"

namespace Tovarel::AdSystem {

struct DailyHistoryEntry {
  std::string Id;             // of a configured ad
  bool IsThirdParty = false;  // the mediation's
  bool IsOffline = false;     // seen without a network
  std::string Placement;
  void Describe(engine::Fields& f) { FIELDS(f, Id, IsThirdParty, IsOffline, Placement) }
};

// The ads of one kind that the player has seen. The totals are those of earlier days.
struct AdHistory {
  std::vector<DailyHistoryEntry> CurrentDayEntries, CurrentWeekEntries;  // today stands in both
  int TotalInternalCount = 0, TotalInternalOfflineCount = 0, TotalThirdPartyCount = 0;
  void Describe(engine::Fields& f) {
    FIELDS(f, CurrentDayEntries, CurrentWeekEntries, TotalInternalCount, TotalInternalOfflineCount,
           TotalThirdPartyCount)
  }

  // Internal: our own ads and those of our network.
  int InternalCurrentDayWatchCount() const;
  int InternalCurrentWeekWatchCount() const;
  int InternalWatchCount() const;  // ever, with a network
  int InternalWatchOfflineCount() const;
  int ThirdPartyWatchCount() const;
  int GetCurrentDayAdWatchCountByPlacement(std::string_view placementName) const;
  int GetCurrentDayAdWatchCountById(std::string_view id) const;
  int GetCurrentWeekAdWatchCountById(std::string_view id) const;  // what was seen today counts twice

  void FlushDay();
};

struct AdSystemGlobalState {
  int64_t CurrentDay = 0;  // its start in seconds since 1970, in the game's time
  AdHistory InterstitialHistory, RewardedHistory;
  int TotalThirdPartyBaseCount = 0;  // from before there was a history
  void Describe(engine::Fields& f) {
    FIELDS(f, CurrentDay, InterstitialHistory, RewardedHistory, TotalThirdPartyBaseCount)
  }
};

// Keeps the history in the game's save, or else in the device's settings.
class AdSystemGlobalStateManager {
 public:
  AdSystemGlobalStateManager(const AdCommon::AdCommonSettings& commonSettings, const AdSystemSettings& settings)
      : _commonSettings(commonSettings), _settings(settings) {}

  AdSystemGlobalState State;

  void LoadGlobalState(const std::string& json);  // an empty or damaged one changes nothing
  void LoadFromDevice();
  void SaveGlobalState() const;
  void TryFlushAdHistory();  // before the history is asked: another day may have begun

 private:
  const AdCommon::AdCommonSettings& _commonSettings;
  const AdSystemSettings& _settings;
};

}  // namespace Tovarel::AdSystem
