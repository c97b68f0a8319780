#include "game/farm/DroneManager.h"

#include "game/farm/FarmInfoProvider.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/MetaController.h"
#include "game/values/RandUtils.h"

namespace Verdalis {

SoftCurrency DroneManager::GetDroneWorkSoftRaw() const {
  return _farmInfoProvider.GetTimeWarpMoney(_defsController.DroneInfo().RewardWorkTime, false, true);
}

int DroneManager::DroneAdSoftMultiplier() const { return _defsController.DroneInfo().AdIncomeMultiplier; }

const std::vector<RewardGenerator::Reward>& DroneManager::GetBalloonReward() {
  if (!_balloonReward) RegenerateBalloonReward();
  for (RewardGenerator::Reward& each : *_balloonReward)
    if (each && !Player<MetaController>().IsOfUse(*each)) each = nullptr;  // it may have been when the balloon started
  return *_balloonReward;
}

std::vector<RewardGenerator::Reward> RewardGenerator::GenerateBalloonSlotRewards() const {
  int randomInSectionValue = RandUtils::GetRandValue(0, 100);  // the same in every slot
  std::vector<Reward> rewards;
  for (const BalloonRewardSlotInfo& slot : _defsController.BalloonSlotInfos())
    rewards.push_back(GenerateSlotReward(slot, randomInSectionValue));
  return rewards;
}

RewardGenerator::Reward RewardGenerator::GenerateSlotReward(const BalloonRewardSlotInfo& slotInfo,
                                                            int randomInSectionValue) {
  // Chances may leave a rest without a pack.
  const auto pick = [&](const auto& packs) {
    return randomInSectionValue < RandUtils::GetTotalWeightOfCollection(packs)
               ? RandUtils::GetRandomWeightedElement(packs, randomInSectionValue)
               : nullptr;
  };
  const auto& [boosters, robotCards, hardPacks] = slotInfo;
  int section = RandUtils::GetRandValue(0, boosters.Chance + hardPacks.Chance + robotCards.Chance);
  auto reward = std::make_shared<RewardInfo>();
  if (section < boosters.Chance) {
    if (const BalloonBoosterInfo* pack = pick(boosters.Packs)) {
      reward->Boosters.push_back({pack->Type, pack->Amount});
      return reward;
    }
  } else {
    section -= boosters.Chance;
  }
  const WeighedAmount* pack = section < hardPacks.Chance ? pick(hardPacks.HardPacks) : nullptr;
  if (!pack) return nullptr;  // robot cards bring nothing
  reward->Hard = pack->Amount;
  return reward;
}

}  // namespace Verdalis
