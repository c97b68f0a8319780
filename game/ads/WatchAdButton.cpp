#include "game/ads/WatchAdButton.h"

#include "game/shell/context/InternetConnection.h"
#include "game/state/GameState.h"

namespace Verdalis {

void WatchAdButton::WhenCreated() {
  GameComponent::WhenCreated();
  Button->Clicked.Add({this, &WatchAdButton::Watch});
}

void WatchAdButton::Offer(std::string_view placement, BaseAdProvider::Answer whenWatched) {
  _placement = placement;
  _whenWatched = std::move(whenWatched);
  Owner().SetActive(true);
  WhenUpdated();
}

void WatchAdButton::WhenUpdated() {
  const bool canWatch = InternetConnection::Available() && Player<AdvertisementController>().CanShowVideoAd();
  Button->SetInteractable(canWatch);
  InternetRoot->SetActive(canWatch);
  NoInternetRoot->SetActive(!canWatch);
}

// The answer may come when its window has long gone.
void WatchAdButton::Watch() {
  auto& ads = Player<AdvertisementController>();
  if (ads.CanShowVideoAd())
    ads.ShowVideoAd(_placement, engine::WhileLives(*this, [this](bool isRewarded) { _whenWatched(isRewarded); }));
}

}  // namespace Verdalis
