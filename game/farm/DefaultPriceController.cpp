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

SoftCurrency DefaultPriceController::PriceFormula(const SoftCurrency& initPrice, float upgradeCoeff, int level) {
  return level == 0 ? initPrice : SoftCurrency::Multiply(initPrice, upgradeCoeff, level, true);
}

UpgradePriceInfo DefaultPriceController::GetUpgradePrice(const SoftCurrency& initUpgradePrice, float upgradePriceCoeff,
                                                         int currentLevel, int desiredLevel, float priceCoeff) {
  if (desiredLevel < 0 || initUpgradePrice < 0 || upgradePriceCoeff < 0) return RefuseNegative(currentLevel);
  SoftCurrency price;
  for (int level = currentLevel + 1; level <= desiredLevel; ++level)
    price += PriceFormula(initUpgradePrice, upgradePriceCoeff, level);
  return {desiredLevel, price * priceCoeff};
}

UpgradePriceInfo DefaultPriceController::GetMaxUpgradePrice(const SoftCurrency& initUpgradePrice,
                                                            float upgradePriceCoeff, int currentObjectLevel,
                                                            int maxAllowedLevel, const SoftCurrency& maxAllowedCurrency,
                                                            float priceCoeff) {
  if (currentObjectLevel < 0 || initUpgradePrice < 0 || upgradePriceCoeff < 0 || maxAllowedCurrency < 0)
    return RefuseNegative(currentObjectLevel);
  UpgradePriceInfo reached{currentObjectLevel, SoftCurrency::Zero};
  while (reached.Level + 1 < maxAllowedLevel) {
    SoftCurrency price =
        reached.Price + PriceFormula(initUpgradePrice, upgradePriceCoeff, reached.Level + 1) * priceCoeff;
    if (price > maxAllowedCurrency) break;
    reached = {reached.Level + 1, std::move(price)};
  }
  return reached;
}

}  // namespace Verdalis
