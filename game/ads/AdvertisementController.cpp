#include "game/ads/AdvertisementController.h"

#include "framework/xml/XmlRecord.h"
#include "game/values/LogTags.h"

namespace Verdalis {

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
