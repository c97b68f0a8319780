#pragma once

#include "game/records/RewardInfo.h"

namespace Verdalis {

ENUM(RewardType, SuperBarn, MetaSoft, Soft, Hard, MetaBuilding, Booster, Robot)

// What has a card of its own: a currency, or one entry of a list.
struct RewardPart {
  RewardType Type = RewardType::Soft;
  size_t Index = 0;
  bool operator==(const RewardPart&) const = default;
};

std::vector<RewardPart> PartsOf(const RewardInfo& reward);  // in the order of their cards

// Films multiply money and buildings; boosters and robots stay as they are.
bool CanBeMultiplied(const RewardPart& part);
RewardInfo TakeOut(const RewardInfo& reward, const RewardPart& part);  // nothing but that

}  // namespace Verdalis
