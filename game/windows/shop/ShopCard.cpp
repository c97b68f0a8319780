#include "game/windows/shop/ShopCard.h"

#include "game/shell/sprites/RobotLook.h"
#include "game/ui/PriceColor.h"
#include "game/ui/kit/ButtonStateBasedSprite.h"
#include "game/values/LogTags.h"

namespace Verdalis {

void ShowGoods(engine::Image& image, std::shared_ptr<engine::Sprite> picture, engine::FigureGraphic& figure,
               const RobotState* robot) {
  image.SetEnabled(picture != nullptr);
  image.Sprite = std::move(picture);
  figure.Owner().SetActive(robot != nullptr);
  if (robot) Dress(figure, *robot);
}

void ShopCard::Describe(engine::Fields& f) { FIELDS(f, Title, PriceText, Picture, Buy, Coin, BoughtMark, Robot) }

void ShopCard::WhenCreated() { Buy->Clicked.Add({this, &ShopCard::BuyIt}); }

void ShopCard::Show(Offer offer) {
  Title->SetText(offer.Title);
  ShowGoods(*Picture, std::move(offer.Picture), *Robot, offer.Robot.get());
  PriceText->SetText(offer.Price);
  PriceText->Color = PriceColor(!offer.IsTooDear);
  Coin->SetActive(!offer.IsForMoney);
  Buy->Owner().SetActive(!offer.IsBought);
  Buy->SetInteractable(offer.CanBuy || offer.IsExplained);
  Buy->Get<ButtonStateBasedSprite>()->LooksOff = !offer.CanBuy;
  BoughtMark->SetActive(offer.IsBought);
  _buy = std::move(offer.Buy);
}

void ShopCard::ShowAll(const std::vector<engine::Handle<ShopCard>>& cards, std::vector<Offer> offers) {
  if (offers.size() > cards.size())
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "The shop has {0} offers, but only {1} cards", offers.size(),
                              cards.size());
  for (size_t i = 0; i < cards.size(); ++i) {
    cards[i]->Owner().SetActive(i < offers.size());
    if (i < offers.size()) cards[i]->Show(std::move(offers[i]));
  }
}

void ShopCard::BuyIt() {
  if (auto buy = _buy) buy();
}

}  // namespace Verdalis
