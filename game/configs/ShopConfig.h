// What the shop offers. Prices are in hard currency unless they say otherwise.
#pragma once

#include "game/configs/BaseConfig.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct RewardInfo;

// Something that is sold for real money.
struct PurchaseableItem {
  std::string PurchaseTag;  // under which the purchase is recorded and granted
  float PriceUsd = 0;
  void Describe(engine::Fields& f);
};

struct ShopSpecialInfo : PurchaseableItem {
  engine::DateTime StartTime;
  VQ::TimeDelta Duration;
  std::string Name;
  std::shared_ptr<const RewardInfo> Pack;
  void Describe(engine::Fields& f);
};

// The robots of the day.
struct ShopRobotInfo {
  int Amount = 0;
  int RobotOfTheDayPrice = 0;
  int DefaultRobotsPrice = 0;
  int RefreshCount = 0;  // paid renewals between two that come by themselves
  VQ::TimeDelta RefreshInterval;
  float AbilityBonusChance = 0;
  int RefreshRobotsPrice = 0;
  void Describe(engine::Fields& f);
};

struct RobotCardPriceInfo {
  std::string Name;
  int BasePrice = 0;
  int PriceInc = 0;
  void Describe(engine::Fields& f);
};

struct ShopChestInfo {
  std::string ChestType;
  int Price = 0;
  int MaxRandomCardTypes = 0;
  VQ::TimeDelta SoftWorkTime;
  std::shared_ptr<const Verdalis::RewardInfo> RewardInfo;  // written on the chest's own element
  void Describe(engine::Fields& f);
};

struct ShopRobotDetailsInfo {
  int AmountPerUnit = 0;
  int Price = 0;
  Verdalis::CurrencyType CurrencyType = Verdalis::CurrencyType::Unknown;
  void Describe(engine::Fields& f);
};

struct ShopBoosterInfo {
  BoosterType Type = BoosterType::Income;
  int Price = 0;
  void Describe(engine::Fields& f);
};

struct ShopHardPackInfo : PurchaseableItem {
  int Hard = 0;
  void Describe(engine::Fields& f);
};

struct ShopMetaPackInfo {
  SoftCurrency Meta;
  int Price = 0;
  void Describe(engine::Fields& f);
};

// Grants what the farm earns in a time.
struct ShopSoftPackInfo {
  VQ::TimeDelta Time;
  int Price = 0;
  void Describe(engine::Fields& f);
};
struct ShopMetaSoftPackInfo : ShopSoftPackInfo {};

struct ShopConfig : BaseConfig<ShopConfig> {
  float ScrollingDuration = 0;  // seconds over the whole height
  std::vector<ShopSpecialInfo> TimedSpecialInfos;
  std::vector<ShopSpecialInfo> SpecialInfos;
  ShopRobotInfo RobotsInfo;
  std::vector<RobotCardPriceInfo> RobotCards;
  std::vector<ShopChestInfo> Chests;
  std::vector<ShopRobotDetailsInfo> RobotDetails;
  std::vector<ShopBoosterInfo> Boosters;
  std::vector<ShopSoftPackInfo> SoftPacks;
  std::vector<ShopMetaSoftPackInfo> MetaSoftPacks;
  std::vector<ShopHardPackInfo> HardPacks;
  std::vector<ShopMetaPackInfo> MetaPacks;
  void Describe(engine::Fields& f);
  std::string Validate() const;
};

}  // namespace Verdalis
