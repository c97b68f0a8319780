/*
 * Adds up, multiplies and describes rewards. Amounts that are plain integers go through the
 * limited sums and products, while money uses its own operators. Buildings have their own Load and
 * Save, because their level counts from 0 in memory and from 1 in files.
 */
#include "game/records/RewardInfo.h"

#include "framework/xml/XmlRecord.h"
#include "game/values/Counts.h"

namespace Verdalis {
namespace {

// Items that were just appended are searched too, so a kind that occurs twice in `others` still
// ends as one entry with the summed amount.
template <class T, class F>
void AddItems(std::vector<T>& items, const std::vector<T>& others, F isSame) {
  for (const T& other : others) {
    auto found = std::find_if(items.begin(), items.end(), [&](const T& item) { return isSame(item, other); });
    if (found == items.end())
      items.push_back(other);
    else
      found->Amount = LimitedSum(found->Amount, other.Amount);
  }
}

}  // namespace

void BoosterRewardInfo::Describe(engine::Fields& f) {
  f("type", Type);
  f("amount", Amount);
}

void MetaBuildingInfo::Describe(engine::Fields& f) {
  f("type", Type);
  f("level", Level);
  f("amount", Amount);
}

void MetaBuildingInfo::Load(VQ::XmlNode node) {
  *this = {};
  // Starts from a fresh record, whose level is 1 as in a file, and then shifts it once: a 3 in the
  // file becomes 2, a 1 becomes 0.
  VQ::LoadFields(node, *this);
  OnAfterParsing();
}

void MetaBuildingInfo::Save(VQ::XmlElement element) const {
  // The shift is undone on a copy, since Save must not change the building: level 2 is written as
  // 3.
  MetaBuildingInfo written = *this;
  ++written.Level;
  VQ::SaveFields(element, written);
}

void RandomRobotInfo::Describe(engine::Fields& f) {
  f("amount", Amount);
  f("level", Level);
  f("bonus_chance", BonusChance);
}

bool RewardInfo::IsEmpty() const {
  return Soft.IsZero() && MetaSoft.IsZero() && Hard <= 0 && !SuperBarn && Boosters.empty() && MetaBuildings.empty() &&
         RobotStates.empty() && RandomRobotInfos.empty();
}

RewardInfo RewardInfo::MultiplyAllItems(int multiplier) const {
  RewardInfo reward = *this;
  reward.Soft = Soft * multiplier;
  reward.MetaSoft = MetaSoft * multiplier;
  reward.Hard = LimitedProduct(Hard, multiplier);
  for (BoosterRewardInfo& booster : reward.Boosters) booster.Amount = LimitedProduct(booster.Amount, multiplier);
  for (MetaBuildingInfo& building : reward.MetaBuildings) building.Amount = LimitedProduct(building.Amount, multiplier);
  return reward;
}

void RewardInfo::Accumulate(RewardInfo& reward, const RewardInfo& other) {
  reward.Soft += other.Soft;
  reward.MetaSoft += other.MetaSoft;
  reward.Hard = LimitedSum(reward.Hard, other.Hard);
  // A flag, not a count: two rewards with a super barn still give one.
  reward.SuperBarn |= other.SuperBarn;
  AddItems(reward.Boosters, other.Boosters, [](const auto& a, const auto& b) { return a.Type == b.Type; });
  // The same building at another level stays a separate entry.
  AddItems(reward.MetaBuildings, other.MetaBuildings,
           [](const auto& a, const auto& b) { return a.Type == b.Type && a.Level == b.Level; });
  reward.RobotStates.insert(reward.RobotStates.end(), other.RobotStates.begin(), other.RobotStates.end());
  reward.RandomRobotInfos.insert(reward.RandomRobotInfos.end(), other.RandomRobotInfos.begin(),
                                 other.RandomRobotInfos.end());
}

void RewardInfo::Describe(engine::Fields& f) {
  f("soft", Soft);
  f("hard", Hard);
  f("time_soft", TimeSoft, {.Format = "cmplx"});
  f("meta_soft", MetaSoft);
  f("super_barn", SuperBarn);
  f("booster", Boosters, {.In = "boosters"});
  f("meta_building", MetaBuildings, {.In = "meta_buildings"});
  f("robot", RandomRobotInfos, {.In = "robots"});
}

}  // namespace Verdalis
