#pragma once

#include "game/configs/FarmConfig.h"

namespace Verdalis {

// An upgrade on offer: the level that it reaches and what it costs.
struct UpgradePriceInfo {
  static const UpgradePriceInfo Invalid;

  int Level = -1;
  SoftCurrency Price = -1;
};
inline constinit const UpgradePriceInfo UpgradePriceInfo::Invalid{};

// What upgrade levels cost. Levels count from 0; `priceCoeff` is the share of the price that is left to be paid.
class DefaultPriceController {
 public:
  static SoftCurrency PriceFormula(const UpgradeCosts& costs, int level);
  // From one level to another.
  static UpgradePriceInfo GetUpgradePrice(const UpgradeCosts& costs, int currentLevel, int desiredLevel,
                                          float priceCoeff);
  // As many levels below the allowed one as the currency pays.
  static UpgradePriceInfo GetMaxUpgradePrice(const UpgradeCosts& costs, int currentLevel, int maxAllowedLevel,
                                             const SoftCurrency& maxAllowedCurrency, float priceCoeff);
};

}  // namespace Verdalis
