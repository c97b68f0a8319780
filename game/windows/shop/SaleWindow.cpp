#include "game/windows/shop/SaleWindow.h"

#include "game/records/RewardInfo.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/PurchasesController.h"
#include "game/ui/Texts.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void SaleWindow::WhenOpened() {
  const RewardInfo pack = Sale.Pack ? *Sale.Pack : RewardInfo();
  SaleButton->Show(Sale);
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
  auto& purchases = Player<PurchasesController>();
  purchases.OnPurchaseSucceeded.Subscribe(this, {this, &SaleWindow::OnPurchaseSucceeded});
  purchases.OnPurchaseProcessingFailed.Subscribe(this, {this, &SaleWindow::OnPurchaseFailed});
}

void SaleWindow::WhenUpdated() {
  const VQ::CustomTimer* timer = Scope->ShopManager.GetActiveSaleTimer();
  const bool isRunning = timer && Scope->ShopManager.SaleState().Name == Sale.PurchaseTag;
  TimerText->SetText(isRunning ? TransFormat("Gameplay.SaleWindow.OfferEnd", ShopManager::TimeLeft(*timer).Pretty())
                               : std::string());
}

void SaleWindow::Buy() { BuyBundle(Sale, *Scope); }

void SaleWindow::OnPurchaseSucceeded(const std::string& purchaseTag) {
  if (purchaseTag != Sale.PurchaseTag) return;
  Hide();
  if (Sale.Pack) Scope->Windows().TryShowRewardWindowViewOnly(*Sale.Pack);
}

void SaleWindow::OnPurchaseFailed(const Purchase_Failed& purchase) {
  if (purchase.PurchaseItem == Sale.PurchaseTag) Scope->Windows().ShowFailedPurchaseWindow();
}

}  // namespace Verdalis
