#include "game/windows/shop/PackSections.h"

#include "game/records/RewardInfo.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/DefsController.h"
#include "game/ui/Texts.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {
namespace {

std::shared_ptr<ShopSpriteSetup> Pictures() { return Player<SpriteSetupController>().ShopSpriteSetup(); }
const std::string& NameOf(const std::string& chestType) { return Trans("Gameplay.ShopWindow.Chests." + chestType); }

}  // namespace

void ShopSoftPackViewsController::Refresh() {
  if (!_scope) return;
  std::vector<ShopSoftPackInfo> packs = Player<DefsController>().GetShopSoftPackInfos();
  std::ranges::stable_sort(packs, {}, [](const ShopSoftPackInfo& each) { return each.Time.Sec(); });
  std::vector<ShopCard::Offer> offers;
  for (const ShopSoftPackInfo& each : packs) {
    const SoftCurrency value = _scope->FarmInfoProvider.GetTimeWarpMoney(each.Time, false, true);
    const auto picture = Pictures()->GetSoftPackSprite(static_cast<int>(offers.size()));
    offers.push_back({.Title = TransFormat("Gameplay.ShopWindow.SoftPacks.PackValue", value.ToString()),
                      .Picture = picture,
                      .Price = engine::Print(each.Price),
                      .Buy = [this, each, value, picture] {
                        _scope->Windows().TryShowConfirmSoftPackPurchaseWindow(each, value, picture);
                      }});
  }
  ShopCard::ShowAll(SoftPackViews, std::move(offers));
}

void ShopChestViewsController::Refresh() {
  if (!_scope) return;
  std::vector<ShopCard::Offer> offers;
  for (const std::string& each : Player<DefsController>().GetShopChestTypes())
    offers.push_back({.Title = NameOf(each),
                      .Picture = Pictures()->GetChestSprite(each),
                      .Price = engine::Print(_scope->ShopManager.GetShopChestInfo(each).Price),
                      .Buy = [this, each] { _scope->Windows().TryShowShopChestWindow(each); }});
  ShopCard::ShowAll(ChestViews, std::move(offers));
}

void ShopChestWindow::WhenOpened() {
  ChestTypeText->SetText(NameOf(ChestType));
  ChestPriceText->SetText(engine::Print(Chest.Price));
  ChestTypeIcon->Sprite = Pictures()->GetChestWindowSprite(ChestType);
  RewardViewsContainer->Show(
      Verdalis::RewardViewsContainer::LinesOf(Chest.RewardInfo ? *Chest.RewardInfo : RewardInfo(), *Scope));
  BuyChestButton->Clicked.Add({this, &ShopChestWindow::Hide});
}

}  // namespace Verdalis
