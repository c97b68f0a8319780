#include "game/farm_views/FarmBottomUI.h"

#include "game/shell/context/VerdalisContext.h"

namespace Verdalis {

void FarmBottomUI::Describe(engine::Fields& f) {
  FIELDS(f, Switcher, ShopButton, BackToMetaButton, SwitcherText, ShopLock, MetaLock)
}

void FarmBottomUI::Init() {
  Switcher->Clicked.Add({this, &FarmBottomUI::Switch});
  ShopButton->Clicked.Add({this, &FarmBottomUI::OpenShop});
  BackToMetaButton->Clicked.Add({this, &FarmBottomUI::GoToMap});
}

void FarmBottomUI::Refresh() {
  const bool isMax = Farm().FarmManager.CurUpgradeState() == UpgradeSwitchState::MAX;
  SwitcherText->SetText(isMax ? "max" : "x1");
  ShopButton->SetInteractable(Info().IsShopUnlocked());
  ShopLock->SetActive(!Info().IsShopUnlocked());
  BackToMetaButton->SetInteractable(Info().CanOpenMeta());
  MetaLock->SetActive(!Info().CanOpenMeta());
}

void FarmBottomUI::Switch() {
  FarmManager& farm = Farm().FarmManager;
  farm.SetCurUpgradeState(farm.CurUpgradeState() == UpgradeSwitchState::X1 ? UpgradeSwitchState::MAX
                                                                           : UpgradeSwitchState::X1);
}

void FarmBottomUI::OpenShop() { Farm().WindowsHelper.TryShowShopWindow(); }

void FarmBottomUI::GoToMap() {
  if (!VerdalisContext::Instance().LoadingService.IsActive()) Farm().FarmManager.GoToMap();
}

}  // namespace Verdalis
