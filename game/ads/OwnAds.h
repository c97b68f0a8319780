// The game's own film for "watch an ad", where no other service has one.
#pragma once

#include "engine/drawing/Film.h"
#include "game/ads/AdvertisementController.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// Plays the film above all else. It can be closed once the film has ended, and answers once, however it ends.
class AdWindow final : public BaseWindow {
 public:
  std::string FilmPath;
  IAdProvider::Answer WhenFinished;

  engine::Handle<engine::Image> Screen;
  engine::Handle<engine::Label> CountdownText;
  engine::Handle<engine::Button> CloseButton;
  void Describe(engine::Fields& f) override { FIELDS(f, Screen, CountdownText, CloseButton) }

 protected:
  void WhenOpened() override;
  void WhenUpdated() override;

 private:
  std::unique_ptr<engine::Film> _film;
  double _seconds = 0;
};

class OwnAds final : public IAdProvider {
 public:
  static constexpr int FilmSeconds = 8;  // as long as it was recorded
  bool CanShowAd(AdType adType) override;
  void ShowAd(AdType adType, const std::string& placement, Answer onFinish) override;
};

}  // namespace Verdalis
