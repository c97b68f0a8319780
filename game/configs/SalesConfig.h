// The sales, and when one may start.
#pragma once

#include "game/configs/ShopConfig.h"

namespace Verdalis {

struct SaleInfo : PurchaseableItem {
  int MinLevel = 0;  // first level number
  VQ::TimeDelta Duration;
  std::shared_ptr<const RewardInfo> Pack;
  bool AllowedForNotPayers = false;
  std::vector<std::string> MaxPurchasesForSale;  // for players whose dearest purchase is one of these
  int Discount = 0;                              // percent of the crossed-out price
  int MaxBuyCount = 0;
  void Describe(engine::Fields& f);
};

struct SalesConfig : BaseConfig<SalesConfig> {
  std::vector<SaleInfo> Sales;
  int UpperHardThreshold = 0;  // the player once had as much and has less now
  VQ::TimeDelta NoSalePeriod;  // from the start of one sale to the next
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
