#include "game/configs/SalesConfig.h"

#include "game/records/RewardInfo.h"

namespace Verdalis {

void SaleInfo::Describe(engine::Fields& f) {
  PurchaseableItem::Describe(f);
  f("min_level", MinLevel);
  f("duration", Duration, {.Format = "cmplx"});
  f("reward", Pack);
  f("allowed_for_not_payers", AllowedForNotPayers);
  f("purchase", MaxPurchasesForSale, {.In = "max_purchases"});
  f("discount", Discount);
  f("buy_count", MaxBuyCount);
}

void SalesConfig::Describe(engine::Fields& f) {
  f("sale", Sales);
  f("upper_hard_threshold", UpperHardThreshold);
  f("no_sale_period", NoSalePeriod);
}

std::string SalesConfig::Validate() const {
  for (const SaleInfo& sale : Sales)  // the old price is price / (100 - discount)
    if (sale.Discount < 0 || sale.Discount >= 100) return "the sale " + sale.PurchaseTag + " has no possible discount";
  return {};
}

}  // namespace Verdalis
