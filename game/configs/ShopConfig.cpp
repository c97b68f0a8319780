#include "game/configs/ShopConfig.h"

#include "game/records/RewardInfo.h"

namespace Verdalis {

void PurchaseableItem::Describe(engine::Fields& f) {
  f("purchase_tag", PurchaseTag);
  f("price_usd", PriceUsd);
}

void ShopSpecialInfo::Describe(engine::Fields& f) {
  PurchaseableItem::Describe(f);
  f("start", StartTime);
  f("duration", Duration, {.Format = "cmplx"});
  f("name", Name);
  f("reward", Pack);
}

void ShopRobotInfo::Describe(engine::Fields& f) {
  f("amount", Amount);
  f("robot_of_the_day_price", RobotOfTheDayPrice);
  f("default_robots_price", DefaultRobotsPrice);
  f("refresh_count", RefreshCount);
  f("refresh_interval", RefreshInterval, {.Format = "cmplx"});
  f("ability_bonus_chance", AbilityBonusChance);
  f("refresh_hard_price", RefreshRobotsPrice);
}

void RobotCardPriceInfo::Describe(engine::Fields& f) {
  f("name", Name);
  f("basePrice", BasePrice);
  f("priceInc", PriceInc);
}

void ShopChestInfo::Describe(engine::Fields& f) {
  f("type", ChestType);
  f("price", Price);
  f("maxRandomTypes", MaxRandomCardTypes);
  f("soft_time", SoftWorkTime);
  f("reward", RewardInfo, {.Hosted = true});
}

void ShopRobotDetailsInfo::Describe(engine::Fields& f) {
  f("detail", AmountPerUnit);
  f("price", Price);
  f("currency_type", CurrencyType);
}

void ShopBoosterInfo::Describe(engine::Fields& f) {
  f("type", Type);
  f("price", Price);
}

void ShopHardPackInfo::Describe(engine::Fields& f) {
  PurchaseableItem::Describe(f);
  f("hard", Hard);
}

void ShopMetaPackInfo::Describe(engine::Fields& f) {
  f("meta", Meta);
  f("price", Price);
}

void ShopSoftPackInfo::Describe(engine::Fields& f) {
  f("time", Time, {.Format = "cmplx"});
  f("price", Price);
}

void ShopConfig::Describe(engine::Fields& f) {
  f("scroll_duration", ScrollingDuration);
  f("special_info", TimedSpecialInfos, {.In = "timed_special_infos"});
  f("special_info", SpecialInfos, {.In = "special_infos"});
  f("robots", RobotsInfo);
  f("robot_card", RobotCards, {.In = "robot_cards"});
  f("chest", Chests, {.In = "chests"});
  f("robot_detail", RobotDetails, {.In = "robot_details"});
  f("booster", Boosters, {.In = "boosters"});
  f("soft_pack", SoftPacks, {.In = "soft_packs"});
  f("soft_pack", MetaSoftPacks, {.In = "meta_soft_packs"});
  f("hard_pack", HardPacks, {.In = "hard_packs"});
  f("meta_pack", MetaPacks, {.In = "meta_packs"});
}

std::string ShopConfig::Validate() const {
  // Amounts are bought with them: a price below 0 would give money for goods.
  const auto isBelowZero = [](const auto& item) { return item.Price < 0; };
  if (std::ranges::any_of(Boosters, isBelowZero) || std::ranges::any_of(MetaPacks, isBelowZero) ||
      std::ranges::any_of(SoftPacks, isBelowZero) || std::ranges::any_of(Chests, isBelowZero))
    return "a price is below 0";
  if (RobotsInfo.Amount > 0 && RobotsInfo.RefreshInterval <= VQ::TimeDelta::Zero)
    return "the robots of the day are renewed without a pause";
  return {};
}

}  // namespace Verdalis
