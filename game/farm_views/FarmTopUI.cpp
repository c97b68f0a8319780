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
  FarmWindowsHelper* windows = &Farm().WindowsHelper;
  BuySoftCurrencyButton->Clicked.Add({windows, &FarmWindowsHelper::ShowShopWindowAndScrollToBoosters});  // they earn it
  BuyHardCurrencyButton->Clicked.Add({windows, &FarmWindowsHelper::ShowShopWindowAndScrollToHard});
  BuyMetaCurrencyButton->Clicked.Add({windows, &FarmWindowsHelper::ShowShopWindowAndScrollToTokens});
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

}  // namespace Verdalis
