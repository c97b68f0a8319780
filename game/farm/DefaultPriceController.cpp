#include "game/farm/DefaultPriceController.h"

#include "framework/log/Log.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

UpgradePriceInfo RefuseNegative(int level) {
  VQ::Log::TraceError(VerdalisLogTag::Gameplay, "One of the object parameters less than zero");
  return {level, SoftCurrency::Zero};
}

}  // namespace

SoftCurrency DefaultPriceController::PriceFormula(const UpgradeCosts& costs, int level) {
  return level == 0 ? costs.InitUpgradePrice
                    : SoftCurrency::Multiply(costs.InitUpgradePrice, costs.UpgradePriceCoef, level, true);
}

UpgradePriceInfo DefaultPriceController::GetUpgradePrice(const UpgradeCosts& costs, int currentLevel, int desiredLevel,
                                                         float priceCoeff) {
  if (desiredLevel < 0 || costs.InitUpgradePrice < 0 || costs.UpgradePriceCoef < 0) return RefuseNegative(currentLevel);
  SoftCurrency price;
  for (int level = currentLevel + 1; level <= desiredLevel; ++level) price += PriceFormula(costs, level);
  return {desiredLevel, price * priceCoeff};
}

UpgradePriceInfo DefaultPriceController::GetMaxUpgradePrice(const UpgradeCosts& costs, int currentLevel,
                                                            int maxAllowedLevel, const SoftCurrency& maxAllowedCurrency,
                                                            float priceCoeff) {
  if (currentLevel < 0 || costs.InitUpgradePrice < 0 || costs.UpgradePriceCoef < 0 || maxAllowedCurrency < 0)
    return RefuseNegative(currentLevel);
  UpgradePriceInfo reached{currentLevel, SoftCurrency::Zero};
  while (reached.Level + 1 < maxAllowedLevel) {
    SoftCurrency price = reached.Price + PriceFormula(costs, reached.Level + 1) * priceCoeff;
    if (price > maxAllowedCurrency) break;
    reached = {reached.Level + 1, std::move(price)};
  }
  return reached;
}

}  // namespace Verdalis
