#pragma once

#include "game/shell/sprites/Catalogue.h"
#include "game/values/Kinds.h"

namespace Verdalis {

// Content may name them by their numbers, which stay.
ENUM(SharedSpriteType, None = -1, RobotCardNewPBBack_NoRobot = 309, RobotCardNameBack = 310,
     RewardIcon_RobotCards = 401, RewardIcon_Diamonds, RewardIcon_Soft, RewardIcon_BoosterIncome = 405,
     RewardIcon_BoosterDelivery, RewardIcon_BoosterPrice, RewardIcon_Chestbronze, RewardIcon_Chestsilver,
     RewardIcon_Chestgolden, RewardIcon_Chestcrystal, RewardIcon_BoosterPack, RewardIcon_MetaSoft,
     RewardIcon_BoosterLevelSkip, RewardIcon_BoosterQuestSkip, RewardIcon_BoosterTimeSkip,
     RewardIcon_BoosterInstantConveyor, RewardIcon_BoosterInstantTruck, BotImage = 427, FastBotImage,
     RewardIcon_BoosterPack_BIG = 430, RewardIcon_BoosterIncome_BIG, RewardIcon_BoosterDelivery_BIG,
     RewardIcon_BoosterPrice_BIG, RewardIcon_SuperBarn = 441, RewardIcon_BoosterLevelSkip_BIG,
     RewardIcon_BoosterQuestSkip_BIG, RewardIcon_BoosterTimeSkip_BIG, RewardIcon_BoosterInstantConveyor_BIG,
     RewardIcon_BoosterInstantTruck_BIG, ZoneRewardIcon_CoreSoft = 500, ZoneRewardIcon_MetaSoft, ZoneRewardIcon_Hard,
     ZoneRewardIcon_BoosterIncome, ZoneRewardIcon_BoosterDelivery, ZoneRewardIcon_BoosterPrice, CounterRhombus,
     CounterCircle, ZoneRewardIcon_BoosterLevelSkip, ZoneRewardIcon_BoosterQuestSkip, ZoneRewardIcon_BoosterTimeSkip,
     ZoneRewardIcon_BoosterInstantConveyor, ZoneRewardIcon_BoosterInstantTruck, ConfirmBoosterIcon_LevelSkip = 520,
     ConfirmBoosterIcon_TimeSkip)

// Pictures that windows in all scenes use.
class SharedSpriteSetup final : public engine::DataAsset {
 public:
  engine::OrderedMap<SharedSpriteType, SpritePtr> Entries;
  engine::OrderedMap<BoosterType, SpritePtr> BoosterEntries;

  SpritePtr GetSharedSprite(SharedSpriteType type) const {
    return GetEntry(Entries, type, "SharedSpriteSetup.GetEntry: can't find entry for type {0}");
  }
  SpritePtr GetBoosterPackRewardSprite(bool bigImage) const {
    return GetSharedSprite(bigImage ? SharedSpriteType::RewardIcon_BoosterPack_BIG
                                    : SharedSpriteType::RewardIcon_BoosterPack);
  }
  // One bottle for each kind; rewards, cards, the shop and questions show the same one.
  SpritePtr GetBoosterRewardSprite(BoosterType type) const {
    return GetEntry(BoosterEntries, type, "No sprite for booster type {0}");
  }

  void Describe(engine::Fields& f) override;
  void CheckDescription() override;
};

}  // namespace Verdalis
