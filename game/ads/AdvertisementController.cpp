#include "game/ads/AdvertisementController.h"

#include "framework/xml/XmlRecord.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

constexpr std::array AllPlaces = {"level_complete", "meta_level_complete", "quest", "meta_quest", "drone",
                                  "income_for_return", "extra_income", "balloon", "new_robot", "merge",
                                  "increase_reward_card_packs", "skip_time_robot_card_pack", "migration", "free_chest",
                                  "balloon_reward_robot_pack", "fair_win"};

}  // namespace

void AdvertisementControllerState::Describe(engine::Fields& f) {
  f("ad_counts", TotalAdWatchedCounts);
  f("level_ad_counts", LevelAdWatchedCounts);
  f("af_campaign", AppsflyerCampaignName);
  f("ad_system_state", AdSystemState);
  f("is_user_properties_migrated", IsUserPropertiesMigrated);
}

void AdvertisementController::ShowVideoAd(const std::string& placement, IAdProvider::Answer onFinish) {
  const auto answer = [onFinish = std::move(onFinish)](bool isRewarded) {
    engine::Changes::Note();
    onFinish(isRewarded);
  };
  if (CanShowVideoAd())
    _provider->ShowAd(AdType::RewardAd, placement, answer);
  else
    answer(false);
}

engine::OrderedMap<std::string, int> AdvertisementController::GetLevelAdWatchCounts() const {
  engine::OrderedMap<std::string, int> counts;
  int sum = 0;
  for (const std::string place : AllPlaces) {
    const int* count = _state.LevelAdWatchedCounts.Find(place);
    counts.Set("ad_watched_" + place, count ? *count : 0);
    sum += count ? *count : 0;
  }
  counts.Set("ad_watched", sum);
  return counts;
}

void AdvertisementController::Load(VQ::XmlNode node) { VQ::LoadRecord(node, _state); }
void AdvertisementController::Save(VQ::XmlElement element) { VQ::SaveRecord(element, _state); }

void AdvertisementController::PostProcess() {
  VQ::Hear<Events::AdWatched>(this, &AdvertisementController::OnAdWatched);
  VQ::Hear<Events::CurLevelChanged>(this, &AdvertisementController::OnCurLevelChanged);
}

void AdvertisementController::OnAdWatched(const Events::AdWatched& event) {
  if (event.Source.empty()) {
    VQ::Log::TraceError(VerdalisLogTag::Ad,
                        "AdvertisementController.IncrementViews: Can't increment views, source is null or empty");
    return;
  }
  ++_state.TotalAdWatchedCounts[event.Source];
  ++_state.LevelAdWatchedCounts[event.Source];
}

}  // namespace Verdalis
