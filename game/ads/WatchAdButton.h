#pragma once

#include "game/ads/AdvertisementController.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Offers a film for a reward. Where none can be shown, the button says so. The film is paid when it has ended, still
// unseen; what shows that begins when the player has closed it.
class WatchAdButton final : public GameComponent {
 public:
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Object> NoInternetRoot, InternetRoot;

  void Offer(std::string_view placement, std::function<void()> pay, BaseAdProvider::Answer whenClosed);
  void Withdraw() { Owner().SetActive(false); }
  void Describe(engine::Fields& f) override { FIELDS(f, Button, NoInternetRoot, InternetRoot) }

 protected:
  void WhenCreated() override;
  void WhenUpdated() override;

 private:
  void Watch();
  std::string _placement;  // as reports name it
  std::function<void()> _pay;
  BaseAdProvider::Answer _whenClosed;
};

}  // namespace Verdalis
