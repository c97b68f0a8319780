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

RewardInfo TakeOut(const RewardInfo& reward, const RewardPart& part) {
  RewardInfo taken;
  switch (part.Type) {
    case RewardType::SuperBarn: taken.SuperBarn = reward.SuperBarn; break;
    case RewardType::MetaSoft: taken.MetaSoft = reward.MetaSoft; break;
    case RewardType::Soft: taken.Soft = reward.Soft; break;
    case RewardType::Hard: taken.Hard = reward.Hard; break;
    case RewardType::MetaBuilding: taken.MetaBuildings = {reward.MetaBuildings.at(part.Index)}; break;
    case RewardType::Booster: taken.Boosters = {reward.Boosters.at(part.Index)}; break;
    case RewardType::Robot: taken.RobotStates = {reward.RobotStates.at(part.Index)}; break;
  }
  return taken;
}

}  // namespace Verdalis
