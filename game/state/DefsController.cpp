#include "game/state/DefsController.h"

#include "engine/base/Lists.h"
#include "game/records/RewardInfo.h"
#include "game/state/AbTestController.h"
#include "game/state/LatestConfig.h"
#include "game/values/Counts.h"

namespace Verdalis {

void DefsController::TryRefreshConfig() {
  VQ::IConfigsLoader& loader = _context.ConfigsLoader();
  _defs = LatestConfig<DefsConfig>(loader);
  _drone = LatestConfig<DroneConfig>(loader);
  // While this test runs, the players outside of it have its first segment's shop too.
  _shop = loader.GetLatest<ShopConfig>(_abTestController.GetSegment("super_bundle"));
  if (!_shop) _shop = LatestConfig<ShopConfig>(loader);
  _sales = LatestConfig<Verdalis::SalesConfig>(loader);
}

bool DefsController::IsFeatureAvailable(const std::string& featureName) const {
  const bool* flag = _defs->FeatureFlags.Find(featureName);
  return flag && *flag;
}

std::shared_ptr<const RewardInfo> DefsController::GetBaseMigrationReward(int purchasedCrystals) const {
  RewardInfo reward = MigrationInfo().Reward ? *MigrationInfo().Reward : RewardInfo();
  reward.Hard = LimitedSum(reward.Hard, LimitedProduct(purchasedCrystals, MigrationInfo().IapMultiplier));
  return std::make_shared<const RewardInfo>(std::move(reward));
}

std::shared_ptr<const RewardInfo> DefsController::GetDelayedMigrationReward(const LevelId& oldLevel) const {
  std::shared_ptr<const RewardInfo> reward;
  for (const LevelProgressDependentReward& step : MigrationInfo().DelayedRewards)
    if (step.LevelToAchieve <= oldLevel.GlobalIndex()) reward = step.Reward;
  return reward;
}

std::vector<std::string> DefsController::GetShopChestTypes() const {
  std::vector<std::string> types;
  for (const ShopChestInfo& chest : _shop->Chests) types.push_back(chest.ChestType);
  return types;
}

const ShopChestInfo* DefsController::GetShopChestInfo(std::string_view chestType) const {
  const ShopChestInfo* chest = engine::FindItem(_shop->Chests, chestType, &ShopChestInfo::ChestType);
  if (!chest) VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find info for chest {0}", chestType);
  return chest;
}

RobotCardPriceInfo DefsController::RobotCardPrice(std::string_view name) const {
  const RobotCardPriceInfo* card = engine::FindItem(_shop->RobotCards, name, &RobotCardPriceInfo::Name);
  return card ? *card : RobotCardPriceInfo();
}

ShopRobotDetailsInfo DefsController::RobotDetails(CurrencyType type) const {
  if (const auto* details = engine::FindItem(_shop->RobotDetails, type, &ShopRobotDetailsInfo::CurrencyType))
    return *details;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "No details with currency type: {0}", type);
  return {-1, -1, type};
}

int DefsController::GetShopBoosterPrice(BoosterType type) const {
  if (const auto* booster = engine::FindItem(_shop->Boosters, type, &ShopBoosterInfo::Type)) return booster->Price;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "No ShopBoosterInfo for booster {0}", type);
  return -1;
}

}  // namespace Verdalis
