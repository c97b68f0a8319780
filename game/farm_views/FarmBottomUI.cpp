#include "game/farm_views/FarmBottomUI.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/Reports.h"
#include "game/ui/Texts.h"

namespace Verdalis {
namespace {

constexpr int UpgradesForSwitcher = 10;

}  // namespace

void FarmBottomUI::Describe(engine::Fields& f) {
  FIELDS(f, Switcher, ShopButton, BackToMetaButton, SwitcherText, SwitcherPulse, ShopLock, MetaLock, Ground)
}

void FarmBottomUI::Init() {
  Switcher->Clicked.Add({this, &FarmBottomUI::Switch});
  ShopButton->Clicked.Add({this, &FarmBottomUI::OpenShop});
  BackToMetaButton->Clicked.Add({this, &FarmBottomUI::GoToMap});
}

void FarmBottomUI::Refresh() {
  Ground->Color = engine::Camera::Main()->Background;
  const bool isMax = Farm().FarmManager.CurUpgradeState() == UpgradeSwitchState::MAX;
  SwitcherText->SetText(isMax ? Trans("Common.MaxLevel") : "x1");
  if (CanUseSwitcher())
    SwitcherPulse->Play();
  else
    SwitcherPulse->Stop();
  ShopButton->SetInteractable(Info().IsShopUnlocked());
  ShopLock->SetActive(!Info().IsShopUnlocked());
  BackToMetaButton->SetInteractable(Info().CanOpenMeta());
  MetaLock->SetActive(!Info().CanOpenMeta());
}

// There is money for ten upgrades of a field, which are tedious one by one.
bool FarmBottomUI::CanUseSwitcher() const {
  if (Player<GameplayController>().XmaxWasPressed()) return false;
  for (int field = 0; field < Info().GetOpenFieldsNum(); ++field) {
    const int next = Info().GetCurFieldUpgradeLevel(field, false) + 1;
    const int last = std::min(next + UpgradesForSwitcher, Info().GetMaxFieldUpgradeLevel(field));
    if (Info().CurSoft() >= Info().GetFieldUpgradePrice(field, next, last)) return true;
  }
  return false;
}

void FarmBottomUI::Switch() {
  Player<GameplayController>().SetXmaxWasPressed(true);
  FarmManager& farm = Farm().FarmManager;
  farm.SetCurUpgradeState(farm.CurUpgradeState() == UpgradeSwitchState::X1 ? UpgradeSwitchState::MAX
                                                                           : UpgradeSwitchState::X1);
}

void FarmBottomUI::OpenShop() {
  TryLogFirstAction();
  Farm().WindowsHelper.TryShowShopWindow();
}

void FarmBottomUI::GoToMap() {
  if (!VerdalisContext::Instance().LoadingService.IsActive()) Farm().FarmManager.GoToMap();
}

}  // namespace Verdalis
