#include "game/ads/WatchAdButton.h"

#include "game/shell/context/InternetConnection.h"
#include "game/state/GameState.h"

namespace Verdalis {

void WatchAdButton::WhenCreated() {
  GameComponent::WhenCreated();
  Button->Clicked.Add({this, &WatchAdButton::Watch});
}

void WatchAdButton::Offer(std::string_view placement, std::function<void()> pay, BaseAdProvider::Answer whenClosed) {
  _placement = placement;
  _pay = std::move(pay);
  _whenClosed = std::move(whenClosed);
  Owner().SetActive(true);
  WhenUpdated();
}

void WatchAdButton::WhenUpdated() {
  const bool canWatch = InternetConnection::Available() && Player<AdvertisementController>().CanShowVideoAd();
  Button->SetInteractable(canWatch);
  InternetRoot->SetActive(canWatch);
  NoInternetRoot->SetActive(!canWatch);
}

// The answer may come when its window has long gone, and it may offer the next film here.
void WatchAdButton::Watch() {
  auto& ads = Player<AdvertisementController>();
  if (ads.CanShowVideoAd())
    ads.ShowVideoAd(_placement, engine::WhileLives(*this, _pay), engine::WhileLives(*this, _whenClosed));
}

}  // namespace Verdalis
