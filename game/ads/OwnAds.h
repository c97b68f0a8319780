// The game's own film for "watch an ad", where no other service has one.
#pragma once

#include "ads/common/AdWindow.h"
#include "game/ads/AdvertisementController.h"

namespace Verdalis {

class OwnAds final : public IAdProvider {
 public:
  OwnAds();
  ~OwnAds() override;
  bool CanShowAd(AdType adType) override;
  void ShowAd(AdType adType, const std::string& placement, Answer onFinish) override;

 private:
  class Show;
  VQ::EngineLogger _logger;
  Tovarel::AdCommon::AdCommonSettings _settings;
  Tovarel::AdCommon::AdWindowManager _windows{_settings};
  std::shared_ptr<Show> _show;
};

}  // namespace Verdalis
