#include "game/farm_views/SaleButton.h"

#include "game/state/AnalyticsEvents.h"
#include "game/state/Reports.h"

namespace Verdalis {

void SaleButton::Init() { Button->Clicked.Add({this, &SaleButton::OpenSale}); }

void SaleButton::Refresh() { ButtonRoot->SetActive(Farm().ShopManager.GetActiveSale() != nullptr); }

void SaleButton::WhenUpdated() {
  if (const VQ::CustomTimer* timer = Farm().ShopManager.GetActiveSaleTimer())
    TimerText->SetText(ShopManager::TimeLeft(*timer).Pretty());
}

void SaleButton::OpenSale() {
  const SaleInfo* sale = Farm().ShopManager.GetActiveSale();
  if (!sale) return;
  Reports().LogEvent(Events::Analytics::SaleIconClick());
  Farm().WindowsHelper.ShowSaleWindow(*sale);
}

}  // namespace Verdalis
