#include "game/windows/shop/SaleWindow.h"

#include "game/records/RewardInfo.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/PurchasesController.h"
#include "game/ui/Texts.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void SaleWindow::WhenOpened() {
  const RewardInfo pack = Sale.Pack ? *Sale.Pack : RewardInfo();
  SaleButton->Button->Clicked.Add({this, &SaleWindow::Buy});
  RewardViewsContainer->Show(Verdalis::RewardViewsContainer::LinesOf(pack, *Scope));
  size_t line = 0;
  const auto say = [&](bool isThere, std::string_view text) {
    if (isThere && line < Texts.size()) Texts[line++]->SetText(Trans(text));
  };
  say(pack.SuperBarn, "Gameplay.SaleWindow.BarnDesc");
  say(pack.Hard != 0, "Gameplay.ItemInfoWindow.Title.Hard");
  say(!pack.Boosters.empty(), "Gameplay.ItemInfoWindow.Title.BoosterPack");
  for (; line < Texts.size(); ++line) Texts[line]->Owner().SetActive(false);
  Player<PurchasesController>().OnPurchaseSucceeded.Subscribe(this, {this, &SaleWindow::OnPurchaseSucceeded});
}

void SaleWindow::Refresh() {
  SaleButton->Show(Sale);
  SaleButton->Button->SetInteractable(!Player<PurchasesController>().IsBuying());
}

void SaleWindow::WhenUpdated() {
  const VQ::CustomTimer* timer = Scope->ShopManager.GetActiveSaleTimer();
  const bool isRunning = timer && Scope->ShopManager.SaleState().Name == Sale.PurchaseTag;
  TimerText->SetText(isRunning ? TransFormat("Gameplay.SaleWindow.OfferEnd", ShopManager::TimeLeft(*timer).Pretty())
                               : std::string());
}

void SaleWindow::Buy() {
  BuyForMoney(*Scope, [this] { return Scope->ShopManager.TryBuyBundle(Sale); });
}

void SaleWindow::OnPurchaseSucceeded(const std::string& purchaseTag) {
  if (purchaseTag == Sale.PurchaseTag) Hide();
}

}  // namespace Verdalis
