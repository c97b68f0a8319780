#include "game/windows/rewards/RewardParts.h"

namespace Verdalis {

std::vector<RewardPart> PartsOf(const RewardInfo& reward) {
  using enum RewardType;
  std::vector<RewardPart> parts;
  const auto add = [&](RewardType type, size_t count) {
    for (size_t i = 0; i < count; ++i) parts.push_back({type, i});
  };
  add(SuperBarn, reward.SuperBarn);
  add(MetaSoft, !reward.MetaSoft.IsZero());
  add(Soft, !reward.Soft.IsZero());
  add(Hard, reward.Hard != 0);
  add(MetaBuilding, reward.MetaBuildings.size());
  add(Booster, reward.Boosters.size());
  add(Robot, reward.RobotStates.size());
  return parts;
}

bool CanBeMultiplied(const RewardPart& part) {
  return part.Type != RewardType::SuperBarn && part.Type != RewardType::Booster && part.Type != RewardType::Robot;
}

void Multiply(RewardInfo& reward, const RewardPart& part, int multiplier) {
  switch (part.Type) {
    case RewardType::MetaSoft: reward.MetaSoft = reward.MetaSoft * multiplier; break;
    case RewardType::Soft: reward.Soft = reward.Soft * multiplier; break;
    case RewardType::Hard: reward.Hard *= multiplier; break;
    case RewardType::MetaBuilding: reward.MetaBuildings.at(part.Index).Amount *= multiplier; break;
    default: break;
  }
}

}  // namespace Verdalis
