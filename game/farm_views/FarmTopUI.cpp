#include "game/farm_views/FarmTopUI.h"

#include "game/ui/Texts.h"

namespace Verdalis {

void FarmTopUI::Describe(engine::Fields& f) {
  FIELDS(f, CurSoftBalanceText, CurHardBalanceText, CurMetaBalanceText, LevelText, BuyHardCurrencyButton,
         OpenSettingsButton)
}

void FarmTopUI::Init() {
  OpenSettingsButton->Clicked.Add({this, &FarmTopUI::OpenSettings});
  BuyHardCurrencyButton->Clicked.Add({this, &FarmTopUI::OpenShop});
}

void FarmTopUI::Refresh() {
  CurSoftBalanceText->SetNextValue(Info().CurSoft());
  CurHardBalanceText->SetNextValue(Info().CurHard());
  CurMetaBalanceText->SetNextValue(Info().CurMeta());
  CurMetaBalanceText->Owner().Parent()->SetActive(Info().CanOpenMeta());
  LevelText->SetText(TransFormat("Common.LevelTitleInverted", Info().LevelId().GlobalIndex() + 1));
}

void FarmTopUI::OpenSettings() { Farm().WindowsHelper.TryShowSettingsWindow(); }
void FarmTopUI::OpenShop() { Farm().WindowsHelper.ShowShopWindowAndScrollToHard(); }

}  // namespace Verdalis
