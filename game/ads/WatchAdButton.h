#pragma once

#include "game/ads/AdvertisementController.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Offers a film for a reward. Where none can be shown, the button says so.
class WatchAdButton final : public GameComponent {
 public:
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Object> NoInternetRoot, InternetRoot;

  void Offer(std::string_view placement, BaseAdProvider::Answer whenWatched);
  void Withdraw() { Owner().SetActive(false); }
  void Describe(engine::Fields& f) override { FIELDS(f, Button, NoInternetRoot, InternetRoot) }

 protected:
  void WhenCreated() override;
  void WhenUpdated() override;

 private:
  void Watch();
  std::string _placement;  // one of GamePlaces
  BaseAdProvider::Answer _whenWatched;
};

}  // namespace Verdalis
