#include "game/ads/AdvertisementController.h"

#include <nlohmann/json.hpp>

#include "framework/core/SafeCallWrapper.h"
#include "framework/xml/XmlRecord.h"
#include "game/ads/AdPlaces.h"
#include "game/events/FarmEvents.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DefsController.h"
#include "game/state/Reports.h"
#include "game/ui/Attention.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

using Counts = engine::OrderedMap<std::string, int>;

// For each place that offers ads, and their sum, by the names that reports have for them.
Counts CountByPlace(const Counts& watched) {
  Counts counts;
  int sum = 0;
  for (const std::string_view place : AdPlaces::AllPlaces) {
    const int* count = watched.Find(std::string(place));
    counts.Set("ad_watched_" + std::string(place), count ? *count : 0);
    sum += count ? *count : 0;
  }
  counts.Set("ad_watched", sum);
  return counts;
}

bool IsMilestone(int count) {
  constexpr std::array others = {1, 5, 10, 25, 750, 1000, 1500};
  return std::ranges::count(others, count) > 0 || (count % 50 == 0 && count <= 500);
}

}  // namespace

void AdvertisementControllerState::Describe(engine::Fields& f) {
  f("ad_counts", TotalAdWatchedCounts);
  f("level_ad_counts", LevelAdWatchedCounts);
  f("af_campaign", AppsflyerCampaignName);
  f("ad_system_state", AdSystemState);
  f("is_user_properties_migrated", IsUserPropertiesMigrated);
}

void AdvertisementController::ShowVideoAd(const std::string& source, std::function<void()> pay,
                                          BaseAdProvider::Answer onFinish) {
  struct Film {
    Verdalis::Attention Attention;
    std::function<void()> Pay;
    bool IsPaid = false;
    void PayOnce() {
      if (!std::exchange(IsPaid, true)) Pay();
    }
  };
  const auto film = std::make_shared<Film>();
  film->Pay = std::move(pay);
  film->Attention.Take();
  _adProvider->ShowAd(
      AdType::RewardAd, source, [film] { film->PayOnce(); },
      [film, onFinish = std::move(onFinish)](bool isRewarded) {
        if (isRewarded) film->PayOnce();
        film->Attention.Free();
        onFinish(film->IsPaid);
      });
}

Counts AdvertisementController::GetLevelAdWatchCounts() const { return CountByPlace(_state.LevelAdWatchedCounts); }

void AdvertisementController::SaveAdSystemState(const std::string& json) {
  _state.AdSystemState = json;
  Owner().Save();
}

bool AdvertisementController::IsAdSystemEnabled() const { return _defsController.IsFeatureAvailable("ad_system"); }

void AdvertisementController::Load(VQ::XmlNode node) { VQ::LoadRecord(node, _state); }
void AdvertisementController::Save(VQ::XmlElement element) { VQ::SaveRecord(element, _state); }

void AdvertisementController::PostProcess() {
  VQ::Hear<Events::AdWatched>(this, &AdvertisementController::IncrementViews);
  VQ::Hear<Events::CurLevelChanged>(this, &AdvertisementController::ResetLevelAdWatchedCounts);
  VQ::SafeCallWrapper::Call([this] { SetupUserProperties(); }, "AdvertisementController.SetupUserProperties");
}

// A reload has made another controller, which counts from now on.
void AdvertisementController::Reset() {
  VQ::EventManager::Unsubscribe<Events::AdWatched>({this, &AdvertisementController::IncrementViews});
  VQ::EventManager::Unsubscribe<Events::CurLevelChanged>({this, &AdvertisementController::ResetLevelAdWatchedCounts});
  _adProvider->Deinit();
}

void AdvertisementController::IncrementViews(const Events::AdWatched& event) {
  if (event.Source.empty()) {
    VQ::Log::TraceError(VerdalisLogTag::Ad,
                        "AdvertisementController.IncrementViews: Can't increment views, source is null or empty");
  } else {
    ++_state.TotalAdWatchedCounts[event.Source];
    ++_state.LevelAdWatchedCounts[event.Source];
  }
  if (!IsAdSystemEnabled()) return SendViewsAnalytics(event);
  if (event.IsInternal) return;  // the ad system reports its own
  const VQ::Json impressionData = event.ImpressionData ? *event.ImpressionData : VQ::Json::object();
  if (event.AdType == AdType::RewardAd)
    _adSystem.SendThirdPartyRewardedWatchEvents(event.Source, impressionData);
  else
    _adSystem.SendThirdPartyInterstitialWatchEvents(event.Source, impressionData);
}

int AdvertisementController::TotalAdWatchedCount() const {
  int total = 0;
  for (const auto& [place, count] : _state.TotalAdWatchedCounts) total += count;
  return total;
}

void AdvertisementController::SendViewsAnalytics(const Events::AdWatched& event) {
  const int total = TotalAdWatchedCount();
  SetupUserProperties();
  if (IsMilestone(total)) {
    Reports().LogEvent(Events::Analytics::AdWatchedFormatEvent(total));
    Reports().LogAttribution(engine::Format("ad_watched_{0}", total));
  }
  Reports().LogAttribution("ad_watched");
  if (total % 5 == 0) Reports().LogAttribution("ad_watched_plus5");
  Reports().LogEvent(Events::Analytics::AdRewardWatchedEvent(event.Source, event.AdType, event.ImpressionData.get()));
}

void AdvertisementController::SetupUserProperties() {
  if (IsAdSystemEnabled()) return TryMigrateUserProperties();
  for (const auto& [name, count] : CountByPlace(_state.TotalAdWatchedCounts))
    Reports().SetUserProperty(name, engine::Print(count));
}

void AdvertisementController::TryMigrateUserProperties() {
  if (std::exchange(_state.IsUserPropertiesMigrated, true)) return;
  if (Owner().IsFirstSession()) return;  // all counts are 0, and a save would end the first session
  _adSystem.MigrateUserProperties(0, 0, TotalAdWatchedCount());
  Owner().Save();
}

}  // namespace Verdalis
