/*
 * Keeps the rules of one ad kind, on the shared history and the current configuration.
 * TryGetMatchingAds picks an ad, CreateAdUnitForPlacement loads it, and the result is remembered
 * in _isValid, so that an ad that failed to load is passed over next time. TrackAdWatched writes
 * the entries from which the limits, the spacing and the choice are worked out.
 */
#include "ads/system/AdSystemLogic.h"

namespace Tovarel::AdSystem {

const AdCommonRules& AdSystemLogic::Rules() const {
  const AdConfig& config = *_resources.Config();
  return _kind == AdKind::Interstitial ? static_cast<const AdCommonRules&>(config.InterstitialRules)
                                       : config.RewardedRules;
}

const AdRulesShowSettings& AdSystemLogic::ShowRules() const {
  // Without the callback a player counts as not paying.
  const bool isPayer = _settings.IsPlayerPayerCallback && _settings.IsPlayerPayerCallback();
  return isPayer ? Rules().Paying : Rules().Normal;
}

void AdSystemLogic::TrackAdWatched(const std::string& id, const std::string& placementName, bool isThirdParty,
                                   bool isOffline) {
  // The flush comes first, so that the entry falls into the day that has just begun and not into
  // the old one.
  _globalState.TryFlushAdHistory();
  const DailyHistoryEntry entry{id, isThirdParty, isOffline, placementName};
  OwnHistory().CurrentDayEntries.push_back(entry);
  OwnHistory().CurrentWeekEntries.push_back(entry);
  _globalState.SaveGlobalState();
}

bool AdSystemLogic::IsInternalAdWatchLimitReached() const {
  // A negative limit means none, and 0 is reached at once. With a limit of 3, the third ad is
  // still allowed and the fourth isn't.
  const auto isReached = [](int limit, int count) { return limit >= 0 && count >= limit; };
  const AdRulesShowSettings& rules = ShowRules();
  return isReached(rules.DailyLimit, History().InternalCurrentDayWatchCount()) ||
         isReached(rules.WeeklyLimit, History().InternalCurrentWeekWatchCount());
}

bool AdSystemLogic::ShouldShowAdBasedOnHistory() const {
  const auto& today = History().CurrentDayEntries;
  const auto lastOwn = std::find_if(today.rbegin(), today.rend(), [](const auto& each) { return !each.IsThirdParty; });
  const int next = lastOwn == today.rend() ? Rules().FirstShowCount : ShowRules().NextShowCount;
  // The distance is the number of third-party ads since our last one today, or of all today's if
  // there was none. With a NextShowCount of 3, two of them make ours due as the third.
  return lastOwn - today.rbegin() >= next - 1;
}

std::vector<const AdCommonConfig*> AdSystemLogic::GetAdConfigs(bool useFallbackConfig) const {
  const AdConfig& config = useFallbackConfig ? *_resources.FallbackConfig() : *_resources.Config();
  // The pointers lead into the configuration and hold only as long as it is kept.
  std::vector<const AdCommonConfig*> ads;
  if (_kind == AdKind::Interstitial)
    for (const auto& each : config.Interstitials) ads.push_back(&each);
  else
    for (const auto& each : config.RewardedVideos) ads.push_back(&each);
  return ads;
}

const AdCommonConfig* AdSystemLogic::TryGetMatchingAds(bool useFallbackConfig) const {
  std::vector<const AdCommonConfig*> ads = GetAdConfigs(useFallbackConfig);
  // An ad that was never loaded has no validity yet and counts as valid, or it would never get its
  // first try.
  std::erase_if(ads, [&](const AdCommonConfig* ad) {
    return _settings.IsAppInstalledCallback(ad->AppId) || (useFallbackConfig && !ad->Video.empty()) ||
           !IsValid(ad->Id).value_or(true) ||
           !(_resources.IsResourceReady(ad->Image) || _resources.IsResourceReady(ad->Video));
  });
  // On a tie the first in the configuration wins, so the order there decides between ads not yet
  // seen.
  const auto leastWatched = std::ranges::min_element(
      ads, {}, [&](const AdCommonConfig* ad) { return History().GetCurrentWeekAdWatchCountById(ad->Id); });
  return leastWatched == ads.end() ? nullptr : *leastWatched;
}

std::optional<AdUnitState> AdSystemLogic::CreateAdUnitForPlacement(const std::string& placementName,
                                                                   bool useFallbackConfig) {
  const AdCommonConfig* ad = TryGetMatchingAds(useFallbackConfig);
  if (!ad) return {};
  const AdConfig& config = useFallbackConfig ? *_resources.FallbackConfig() : *_resources.Config();
  AdUnitState state{.Id = ad->Id, .Placement = placementName, .Version = config.Version, .Unit = LoadAdUnit(*ad)};
  // LoadAdUnit has just set this entry while the state was being built.
  if (_isValid[ad->Id]) return state;
  _commonSettings.LogWarning("Tovarel.AdSystemLogic.CreateAdUnitForPlacement: {0} '{1}' is invalid", _kind, ad->Id);
  return {};
}

AdCommon::AdUnit AdSystemLogic::LoadAdUnit(const AdCommonConfig& ad) {
  AdCommon::AdUnit unit{.Image = _resources.LoadSprite(ad.Image),
                        .VideoUrl = _resources.LoadVideoUrl(ad.Video),
                        .Url = ad.Url,
                        .AppMetadata = {ad.AppTitle, ad.AppDescription, _resources.LoadSprite(ad.AppIcon)}};
  // One of the two is enough. The key is the id alone, so ads with the same id in both
  // configurations share one result.
  _isValid[ad.Id] = unit.Image || !unit.VideoUrl.empty();
  return unit;
}

void AdSystemLogic::ValidateAll() {
  for (const AdCommonConfig* ad : GetAdConfigs(false)) {
    // A known id is taken for a duplicate, so validity must be forgotten before this runs.
    if (!_isValid.contains(ad->Id)) {
      LoadAdUnit(*ad);
      continue;
    }
    // This rules out both ads with that id, since they share the entry.
    _isValid[ad->Id] = false;
    _commonSettings.LogError("Tovarel.AdSystem.TryValidateEmbeddedResources: duplicated interstitial id '{0}' found",
                             ad->Id);
  }
}

std::optional<bool> AdSystemLogic::IsValid(const std::string& id) const {
  const auto found = _isValid.find(id);
  return found == _isValid.end() ? std::optional<bool>() : found->second;
}

}  // namespace Tovarel::AdSystem
