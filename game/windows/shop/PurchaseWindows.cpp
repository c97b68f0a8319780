#include "game/windows/shop/PurchaseWindows.h"

#include "engine/frames/Routines.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/ui/PriceColor.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/CollectManager.h"
#include "game/ui/windows/GoByItself.h"
#include "game/windows/SharedWindowHelper.h"
#include "game/windows/shop/ShopCard.h"

namespace Verdalis {
namespace {

constexpr float HideTime = 3, HideTimeForFlyingItems = 1.5F;

}  // namespace

// --- Before

void ConfirmPurchaseWindow::WhenOpened() {
  TitleText->SetText(Title);
  DescText->SetText(Desc);
  ShowGoods(*PurchaseIcon, Picture, *Robot, SoldRobot.get());
  PurchasePriceText->SetText(engine::Print(Price));
  ConfirmPurchaseButton->Clicked.Add({this, &ConfirmPurchaseWindow::Confirm});
}

void ConfirmPurchaseWindow::Refresh() {
  PurchasePriceText->Color = PriceColor(Scope->ShopManager.IsHardEnough(Price));
  ConfirmPurchaseButton->SetInteractable(Scope->ShopManager.IsInReach(Price));
}

void ConfirmPurchaseWindow::WhenUpdated() {
  if (!IsOffered()) GoByItself(*this);
}

void ConfirmPurchaseWindow::Confirm() {
  if (!IsOffered()) return;
  Hide();
  if (!Scope->ShopManager.IsHardEnough(Price)) {
    Scope->Windows().ShowShopWindowAndScrollToHard();
    return;
  }
  SoundHelper::PlaySound(SoundHelper::BuyItemSoundId);
  WhenConfirmed();
}

void ShopQuantitySelectionWindow::WhenOpened() {
  BoosterName->SetText(Trans("Gameplay.Boosters." + engine::Print(BoosterType)));
  EffectText->SetText(Trans("Gameplay.BoosterEffects." + engine::Print(BoosterType)));
  if (auto shop = Player<SpriteSetupController>().ShopSpriteSetup())
    PurchaseItemIcon->Sprite = shop->GetBoosterSprite(BoosterType);
  BuyButton->Clicked.Add({this, &ShopQuantitySelectionWindow::Buy});
}

void ShopQuantitySelectionWindow::WhenUpdated() {
  if (Player<BoostersController>().GetUsableAmount(BoosterType) == 0) GoByItself(*this);
}

// A quest that completes itself meanwhile may leave less to be bought.
void ShopQuantitySelectionWindow::Refresh() {
  const int each = Scope->ShopManager.GetShopBoosterPrice(BoosterType);
  const int affordable = each > 0 ? Player<BalanceController>().HardBalanceController.Hard() / each : 0,
            most = std::min({MaxQuantity, affordable, Player<BoostersController>().GetUsableAmount(BoosterType)});
  QuantitySlider->SetRange(1, static_cast<float>(std::max(1, most)));
  QuantitySlider->Owner().SetActive(most > 1);
  OwnedText->SetText(engine::Print(Player<BoostersController>().GetBoosterAmount(BoosterType)));
  QuantityText->SetText(engine::Format("x{0}", Quantity()));
  const int price = each * Quantity();
  PriceText->SetText(engine::Print(price));
  PriceText->Color = PriceColor(Scope->ShopManager.IsHardEnough(price));
  BuyButton->SetInteractable(Scope->ShopManager.IsInReach(price));
}

void ShopQuantitySelectionWindow::Buy() {
  const int quantity = Quantity();
  ShopManager& shop = Scope->ShopManager;
  const bool isTooDear = !shop.IsHardEnough(shop.GetShopBoosterPrice(BoosterType) * quantity);
  if (!isTooDear && !shop.TryBuyBooster(BoosterType, quantity)) return;  // so many are no longer of use
  Hide();
  if (isTooDear)
    Scope->Windows().ShowShopWindowAndScrollToHard();
  else
    Scope->Windows().TryShowSuccessfulBoosterPurchaseWindow(BoosterType, quantity);
}

// --- After

void SuccessfulPurchaseWindow::WhenOpened() {
  PurchaseText->SetText(Text);
  ShowGoods(*PurchaseIcon, Picture, *Robot, BoughtRobot.get());
  OkButton->Clicked.Add({this, &SuccessfulPurchaseWindow::Hide});
  const bool letsMoneyFly = BoughtMoney.Hard > 0 || !BoughtMoney.Soft.IsZero();
  engine::After(*this, letsMoneyFly ? HideTimeForFlyingItems : HideTime, [this] { GoByItself(*this); });
  if (!BoughtMoney.IsEmpty())
    SetHidingCallback([this] {
      if (auto* flights = engine::Scenes::Find<CollectManager>())
        flights->ShowReward(BoughtMoney, &PurchaseIcon->Owner());
    });
}

}  // namespace Verdalis
