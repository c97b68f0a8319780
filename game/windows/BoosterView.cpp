#include "game/windows/BoosterView.h"

#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/ui/Texts.h"
#include "game/ui/tutorial/TutorialTarget.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void BoosterView::Describe(engine::Fields& f) {
  FIELDS(f, BoosterType, Toggle, Picture, BoosterName, EffectText, CounterText, BuyButton, CounterBase, SelectedMark,
         BoosterLockImage)
}

void BoosterView::Start(SceneScope& scope) {
  _scope = &scope;
  Get<BoosterButtonTrigger>()->SetBoosterType(BoosterType);
  auto& boosters = Player<BoostersController>();
  BuyButton->Clicked.Add({this, &BoosterView::Buy});
  Toggle->SetOn(scope.FarmInfoProvider.IsBoostersButtonUnlocked() && boosters.GetBoosterAmount(BoosterType) > 0 &&
                !boosters.IsBoosterActive(BoosterType) && !boosters.IsBoosterKept(BoosterType));
  Toggle->Changed.Add({this, &BoosterView::Keep});
  VQ::Hear<Events::BoosterAdded>(this, &BoosterView::OnAdded);
  const auto& defs = Player<DefsController>();
  const int effect = BoosterType == Verdalis::BoosterType::Income     ? defs.GetIncomeBoosterMultiplier()
                     : BoosterType == Verdalis::BoosterType::Delivery ? defs.GetDeliverySpeedMultiplier()
                                                                      : defs.GetPriceSalePercent();
  EffectText->SetText(TransFormat(engine::Format("Gameplay.StartLevelWindow.{0}", BoosterType), effect));
}

void BoosterView::Keep(const bool& isOn) { Player<BoostersController>().SetBoosterKept(BoosterType, !isOn); }

// One that was missing was bought to be used.
void BoosterView::OnAdded(const Events::BoosterAdded& event) {
  const auto& boosters = Player<BoostersController>();
  if (event.BoosterType == BoosterType && boosters.GetBoosterAmount(BoosterType) == event.BoosterAmount &&
      !boosters.IsBoosterActive(BoosterType))
    Toggle->SetOn(true);
}

void BoosterView::Refresh() {
  const auto& boosters = Player<BoostersController>();
  const int amount = boosters.GetBoosterAmount(BoosterType);
  const bool isActive = boosters.IsBoosterActive(BoosterType);
  const bool isUnlocked = _scope->FarmInfoProvider.IsBoostersButtonUnlocked(), isMissing = amount <= 0 && !isActive,
             hasShop = _scope->FarmInfoProvider.IsShopUnlocked();
  if (auto shared = Player<SpriteSetupController>().SharedSpriteSetup())
    Picture->Sprite = shared->GetBoosterRewardSprite(BoosterType);
  BoosterName->SetText(Trans("Gameplay.Boosters." + engine::Print(BoosterType)));
  CounterText->SetText(engine::Print(amount));
  CounterBase->SetActive(amount > 0 && !isActive && !Toggle->IsOn());
  Toggle->SetInteractable(isUnlocked && amount > 0 && !isActive);
  SelectedMark->SetActive(Toggle->IsOn() || isActive);
  BuyButton->Owner().SetActive(isUnlocked && isMissing && hasShop);
  BoosterLockImage->SetActive(!isUnlocked || (isMissing && !hasShop));
}

void BoosterView::Buy() { _scope->Windows().TryShowConfirmBoosterPurchaseWindow(BoosterType); }

}  // namespace Verdalis
