#include "ads/network/CacheManager.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

constexpr engine::TimeSpan TimeToLive{engine::TimeSpan::PerHour};

}  // namespace

using AdCommon::CloseReason;

void CacheManager::Init() {
  _files.CleanupCacheDirectoryOnStartup();
  TryPerformPreload();
}

void CacheManager::TryPerformPreload() {
  for (CacheItem* item : {&_interstitial, &_rewarded}) {
    if (item->Ad || std::exchange(item->IsPreloading, true)) continue;
    const AdRequest request{.IsRewardedAd = item == &_rewarded};
    _commonSettings.Log("Tovarel.CacheManager.TryPerformPreload: trying to perform {0} preload", NameOf(*item));
    const auto timings = request.Timings;
    _services.ProcessAdRequest(
        request, [=, this](CloseReason reason, const AdData& data) { Fail(*item, reason, data, *timings); },
        [=, this](CompleteAdResponse ad) { HandleCompleteResponse(*item, std::move(ad), timings); });
  }
}

void CacheManager::HandleCompleteResponse(CacheItem& item, CompleteAdResponse ad,
                                          const std::shared_ptr<RequestTimings>& timings) {
  ad.IsCached = true;
  const auto keep = [this, &item, timings, cachedAt = engine::Clock::UtcNow()](CompleteAdResponse complete) {
    _commonSettings.Log("Tovarel.CacheManager.OnCompleteResponseHandled: cachingKey = {0}, ID = {1}", NameOf(item),
                        complete.Bid.Id);
    _analytics.SendAdCachedEvent(complete.Bid.CId, complete.Bid.AdId, complete.CustomCreativeId, *timings);
    item = {.Ad = std::move(complete), .CachedAt = cachedAt};
  };
  if (ad.AdUnit.VideoUrl.empty()) return keep(std::move(ad));
  const std::string url = ad.AdUnit.VideoUrl;
  _files.LoadFile(
      CachedFileType::Video, url, timings,
      [this, &item, timings, keep, ad = std::move(ad)](const CacheResultDto& film) mutable {
        if (film.File.empty())
          return Fail(item, CloseReason::Error_BackgroundVideoError,
                      {.Url = ad.RequestUrl, .ErrorName = film.ErrorName, .ErrorDetails = film.ErrorDetails}, *timings);
        ad.AdUnit.VideoUrl = film.File;
        keep(std::move(ad));
      });
}

void CacheManager::Fail(CacheItem& item, CloseReason reason, const AdData& data, const RequestTimings& timings) {
  item.IsPreloading = false;
  _commonSettings.LogWarning("Tovarel.CacheManager.OnCompleteResponseError: cachingKey = {0}, closeReason = {1}",
                             NameOf(item), reason);
  ReportFailure(_analytics, reason, {.Background = true}, data, timings);
}

bool CacheManager::TryConsumeCachedItem(bool isRewardedAd,
                                        const CommonServiceManager::CompleteAdResponseCallback& onRequestDone) {
  CacheItem& item = isRewardedAd ? _rewarded : _interstitial;
  if (!item.Ad) {
    _commonSettings.Log("Tovarel.CacheManager.TryConsumeCachedItem: no cache item found");
    return false;
  }
  CompleteAdResponse ad = *std::exchange(item.Ad, std::nullopt);
  const std::string film = ad.AdUnit.VideoUrl;
  const bool isExpired = item.CachedAt + TimeToLive < engine::Clock::UtcNow();
  const bool isWhole = film.empty() || std::filesystem::exists(film);  // newer films may have taken its place
  const bool isUsable = isWhole && !isExpired;
  _commonSettings.Log("Tovarel.CacheManager.TryConsumeCachedItem: cache item '{0}' {1}", NameOf(item),
                      isUsable    ? "is valid and will be used"
                      : isExpired ? "is expired, removing it"
                                  : "contains invalid data, removing it");
  if (isUsable) onRequestDone(std::move(ad));
  TryPerformPreload();
  return isUsable;
}

}  // namespace Tovarel::ZephrinAdNetwork
