#include "game/farm_views/FarmTopUI.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/state/BoostersController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void FarmTopUI::Describe(engine::Fields& f) {
  FIELDS(f, CurSoftBalanceText, CurHardBalanceText, CurMetaBalanceText, LevelText, BuySoftCurrencyButton,
         BuyHardCurrencyButton, BuyMetaCurrencyButton)
}

void FarmTopUI::Init() {
  BuySoftCurrencyButton->Clicked.Add({this, &FarmTopUI::BuySoft});
  BuyHardCurrencyButton->Clicked.Add({this, &FarmTopUI::BuyHard});
  BuyMetaCurrencyButton->Clicked.Add({this, &FarmTopUI::BuyMeta});
}

void FarmTopUI::Refresh() {
  CurMetaBalanceText->Owner().Parent()->SetActive(Info().CanOpenMeta());
  const bool hasShop = Info().IsShopUnlocked();
  BuySoftCurrencyButton->Owner().SetActive(hasShop && Player<BoostersController>().HasWorkAhead());
  BuyHardCurrencyButton->Owner().SetActive(hasShop && Farm().ShopManager.HasHardPacks());
  BuyMetaCurrencyButton->Owner().SetActive(hasShop);
  LevelText->SetText(TransFormat("Common.LevelTitleInverted", Info().LevelId().GlobalIndex() + 1));
  if (VerdalisContext::Instance().WindowManager.AreCountersHeld()) return;
  const SoftCurrency& uncollected = Farm().FarmManager.UncollectedIncome().Money;  // its window is still to come
  CurSoftBalanceText->SetNextValue(SoftCurrency::Max(Info().CurSoft() - uncollected, SoftCurrency::Zero));
  CurHardBalanceText->SetNextValue(Info().CurHard());
  CurMetaBalanceText->SetNextValue(Info().CurMeta());
}

void FarmTopUI::BuySoft() { Farm().WindowsHelper.ShowShopWindowAndScrollToBoosters(); }  // they earn it
void FarmTopUI::BuyHard() { Farm().WindowsHelper.ShowShopWindowAndScrollToHard(); }
void FarmTopUI::BuyMeta() { Farm().WindowsHelper.ShowShopWindowAndScrollToTokens(); }

}  // namespace Verdalis
