#pragma once

#include "game/configs/DefsConfig.h"
#include "game/configs/DroneConfig.h"
#include "game/configs/SalesConfig.h"
#include "game/configs/ShopConfig.h"
#include "game/state/BaseStateController.h"
#include "game/values/Places.h"

namespace Verdalis {

class AbTestController;

// The rules of the game beside the farm's levels: its gates, boosters, drone, shop and sales. References and pointers
// are good until the next refresh of the configurations.
class DefsController final : public BaseStateController {
 public:
  DefsController(IGameState& owner, IGameStateContext& context, const AbTestController& abTestController)
      : BaseStateController(owner), _context(context), _abTestController(abTestController) {}

  VQ::TimeDelta MinOfflineTime() const { return Common().MinOfflineTime; }
  VQ::TimeDelta MaxOfflineTime() const { return Common().MaxOfflineTime; }
  VQ::TimeDelta SavePeriod() const { return Common().SavePeriod; }
  float FieldStorageMaxCoef() const { return Common().FieldStorageMaxCoef; }
  float OfflineIncomeAdCoef() const { return Common().OfflineIncomeAdCoef; }
  VQ::TimeDelta OfflineIncomeButtonDelay() const { return Common().OfflineIncomeButtonDelay; }
  VQ::TimeDelta ConveyorsMovingTime() const { return Common().ConveyorsMovingTime; }
  int CheckpointPeriod() const { return CommonDefsInfo::CheckpointPeriod; }
  int MaxLevelWithoutMeta() const { return Common().MaxLevelWithoutMeta; }
  int MaxRobotBonusDisabledGameplayLevel() const { return Common().MaxRobotBonusDisabledGameplayLevel; }
  int MaxLevelWithoutRobotUpgrade() const { return Common().MaxLevelWithoutRobotUpgrade; }
  int MaxLevelWithoutNoviceBundles() const { return Common().MaxLevelWithoutNoviceBundles; }
  int MaxLevelWithoutFair() const { return Common().MaxLevelWithoutFair; }
  int MinSurveyLevel() const { return Common().SurveyLevel; }

  bool IsFeatureAvailable(const std::string& featureName) const;  // off unless it is switched on
  const Verdalis::RateFreqInfo& RateFreqInfo() const { return _defs->RateFreqInfo; }
  const Verdalis::NotificationInfo& NotificationInfo() const { return _defs->NotificationInfo; }
  const std::vector<std::string>& Tutorials() const { return _defs->Tutorials; }
  const FarmDefsQuestGeneratorInfo& GeneratorInfo() const { return _defs->FarmQuestGeneratorInfo; }

  // Boosters, the drone and the balloon

  int GetIncomeBoosterMultiplier() const { return _defs->IncomeBooster.Multiplier; }
  int GetDeliverySpeedMultiplier() const { return _defs->DeliveryBooster.Multiplier; }
  int GetPriceSalePercent() const { return _defs->PriceBooster.SalePercent; }
  VQ::TimeDelta GetTimeSkipBoosterTime() const { return _defs->TimeSkipBooster.SkipTime; }
  const BarnBoosterInfo& SuperBarnBoosterInfo() const { return _defs->SuperBarnBoosterInfo; }
  const std::vector<BalloonRewardSlotInfo>& BalloonSlotInfos() const { return _defs->BalloonSlotInfos; }
  const DroneConfig& DroneInfo() const { return *_drone; }
  const std::string& GetDroneConfigVersion() const { return _drone->Version.Value; }

  // What players get who come from an older save

  const Verdalis::MigrationInfo& MigrationInfo() const { return _defs->MigrationInfo; }
  std::shared_ptr<const RewardInfo> GetBaseMigrationReward(int purchasedCrystals) const;
  std::shared_ptr<const RewardInfo> GetDelayedMigrationReward(
      const LevelId& oldLevel) const;  // of the last step reached

  // The shop and the sales

  const Verdalis::SalesConfig& SalesConfig() const { return *_sales; }
  int GetUpperHardThresholdForSales() const { return _sales->UpperHardThreshold; }
  VQ::TimeDelta GetNonSalePeriod() const { return _sales->NoSalePeriod; }
  const std::vector<SaleInfo>& GetSaleInfos() const { return _sales->Sales; }
  const std::vector<ShopSpecialInfo>& GetSpecialInfos() const { return _shop->SpecialInfos; }
  const std::vector<ShopSpecialInfo>& GetTimedSpecialInfos() const { return _shop->TimedSpecialInfos; }
  const ShopRobotInfo& GetShopRobotInfo() const { return _shop->RobotsInfo; }
  float GetScrollDuration() const { return _shop->ScrollingDuration; }
  std::vector<std::string> GetShopChestTypes() const;
  const ShopChestInfo* GetShopChestInfo(std::string_view chestType) const;
  int GetShopRobotCardBasePrice(std::string_view name) const { return RobotCardPrice(name).BasePrice; }
  int GetShopRobotCardPriceInc(std::string_view name) const { return RobotCardPrice(name).PriceInc; }
  int GetShopDetailsPrice(CurrencyType type) const { return RobotDetails(type).Price; }  // -1 for an unknown currency
  int GetShopDetailsAmountPerUnit(CurrencyType type) const { return RobotDetails(type).AmountPerUnit; }
  const std::vector<ShopBoosterInfo>& GetShopBoostersInfos() const { return _shop->Boosters; }
  int GetShopBoosterPrice(BoosterType type) const;  // -1 for one that isn't sold
  const std::vector<ShopSoftPackInfo>& GetShopSoftPackInfos() const { return _shop->SoftPacks; }
  const std::vector<ShopMetaSoftPackInfo>& GetShopMetaSoftPackInfos() const { return _shop->MetaSoftPacks; }
  const std::vector<ShopHardPackInfo>& GetShopHardPackInfos() const { return _shop->HardPacks; }
  const std::vector<ShopMetaPackInfo>& GetShopMetaPackInfos() const { return _shop->MetaPacks; }

  void Init() override { TryRefreshConfig(); }
  void TryRefreshConfig() override;

 private:
  const CommonDefsInfo& Common() const { return _defs->CommonInfo; }
  RobotCardPriceInfo RobotCardPrice(std::string_view name) const;
  ShopRobotDetailsInfo RobotDetails(CurrencyType type) const;

  IGameStateContext& _context;
  const AbTestController& _abTestController;
  std::shared_ptr<const DefsConfig> _defs = std::make_shared<DefsConfig>();
  std::shared_ptr<const DroneConfig> _drone = std::make_shared<DroneConfig>();
  std::shared_ptr<const ShopConfig> _shop = std::make_shared<ShopConfig>();
  std::shared_ptr<const Verdalis::SalesConfig> _sales = std::make_shared<Verdalis::SalesConfig>();
};

}  // namespace Verdalis
