#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/records/RewardInfo.h"
#include "game/state/BoostersController.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using namespace Events::Meta;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct MetaTest : StateTest {
  GameplayController Gameplay{*this, Farm, Defs};
  MetaConfig& Rules = Configs.Edit<MetaConfig>();
  BoostersController Boosters{*this, Defs, Gameplay};
  MetaController Meta{*this, Gameplay, Farm, Boosters, *this};

  MetaTest() {
    Meta.Init();
    Meta.PostProcess();
    Listen<MetaObjectPlaced, MetaObjectStored, MetaObjectRemoved, StoredMetaObjectsCountChanged>();
  }
  static MetaController::Reward HardReward(int hard) {
    auto reward = std::make_shared<RewardInfo>();
    reward->Hard = hard;
    return reward;
  }
  int ZonesIn(ZoneStatus status) const {
    return static_cast<int>(std::ranges::count(Meta.ZoneStates(), status, &ZoneState::CurStatus));
  }
};

TEST_F(MetaTest, EveryZoneOfTheMapHasItsState) {
  EXPECT_EQ(ZonesIn(ZoneStatus::Opened), 3);
  EXPECT_EQ(ZonesIn(ZoneStatus::Closed), 24);
  for (GridCoords open : {GridCoords{0, 0}, GridCoords{1, 0}, GridCoords{1, 1}})
    EXPECT_EQ(Meta.GetZoneStatus(open), ZoneStatus::Opened);
  Meta.PostProcess();
  EXPECT_EQ(Meta.ZoneStates().size(), 27U);

  // A save from a map of another shape.
  LoadInto(Meta, R"(<m><zone_states><state status="2"><coords x="7" y="0"/></state>
                    <state status="2"><coords x="0" y="1"/></state><state status="1"><coords x="3" y="2"/></state>
                    <state status="2"/></zone_states></m>)");
  Meta.PostProcess();
  EXPECT_EQ(Meta.ZoneStates().size(), 27U);
  EXPECT_EQ(Meta.GetZoneStatus({3, 2}), ZoneStatus::RewardWaiting);
  EXPECT_EQ(ZonesIn(ZoneStatus::Closed), 26);
}

TEST_F(MetaTest, AFullyOpenedLayerUnlocksTheNext) {
  Rules.ZoneInfos = {{1, 0, 0, nullptr, 1}, {2, 0, 5, nullptr, 1}, {2, 1, 0, nullptr, 1}, {3, 0, 0, nullptr, 2}};
  Meta.OpenZone({2, 0});
  EXPECT_EQ(Meta.CurMaxLayer(), 1);
  Meta.OpenZone({2, 1});
  EXPECT_EQ(Meta.CurMaxLayer(), 2);
  Meta.SetZoneRewardCollected({2, 1});
  EXPECT_EQ(Meta.GetZoneStatus({2, 1}), ZoneStatus::Opened);
  EXPECT_EQ(Meta.GetZoneOpenPrice({2, 0}), 5);
  EXPECT_EQ(Meta.GetZoneOpenPrice({6, 2}), 0);

  Meta.OpenZone({2, 1});
  Meta.SetZoneRewardCollected({2, 1});
  Meta.OpenZone({9, 9});
  EXPECT_EQ(Meta.CurMaxLayer(), 2);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("wrong state Opened"), HasSubstr("wrong state Opened"),
                                        HasSubstr("wrong state Unknown")));
}

TEST_F(MetaTest, BuildingsMoveBetweenStorageAndMap) {
  Meta.StoreObject("barn", 1, 1);
  Meta.StoreObject("barn", 1, 1);
  EXPECT_EQ(Meta.GetStoredObjectAmount("barn", 1), 2);
  EXPECT_EQ(Meta.StoredObjectStates().size(), 1U);
  EXPECT_THAT(WhatHappened(), ElementsAre("StoredMetaObjectsCountChanged", "MetaObjectStored",
                                          "StoredMetaObjectsCountChanged", "MetaObjectStored"));

  auto barn = Meta.PrepareNewPlacedObjectState("barn", 1);
  EXPECT_TRUE(Meta.TryPlaceStored(barn, {2, 3}, true));
  EXPECT_THAT(WhatHappened(), ElementsAre("StoredMetaObjectsCountChanged", "MetaObjectPlaced"));
  EXPECT_EQ(Meta.GetPlacedObjectState(barn->Id)->Coords, (GridCoords{2, 3}));
  EXPECT_TRUE(Meta.TryUpdateObject(barn->Id, {4, 4}, false));

  EXPECT_TRUE(Meta.TryStorePlacedObject(barn->Id));
  EXPECT_EQ(Meta.GetStoredObjectAmount("barn", 1), 2);
  EXPECT_TRUE(Meta.TryPlacePurchasable(barn, {0, 0}, false));
  EXPECT_EQ(Meta.GetStoredObjectAmount("barn", 1), 2);
  WhatHappened();
  EXPECT_TRUE(Meta.TryRemoveObject(barn->Id));
  EXPECT_THAT(WhatHappened(), ElementsAre("MetaObjectRemoved"));
  EXPECT_THAT(Meta.PlacedObjectStates(), IsEmpty());
}

TEST_F(MetaTest, NoBuildingComesFromNothing) {
  auto barn = Meta.PrepareNewPlacedObjectState("barn", 0);
  EXPECT_FALSE(Meta.TryPlaceStored(barn, {0, 0}, false));  // none is stored
  EXPECT_THAT(Meta.PlacedObjectStates(), IsEmpty());

  Meta.TryPlacePurchasable(barn, {0, 0}, false);
  Meta.StoreObject("barn", 0, 1);
  WhatHappened();
  EXPECT_FALSE(Meta.TryPlaceStored(barn, {1, 0}, false));  // it stands already
  EXPECT_FALSE(Meta.TryPlacePurchasable(barn, {1, 0}, false));
  EXPECT_FALSE(Meta.TryStorePlacedObject("nobody") || Meta.TryRemoveObject("nobody"));
  EXPECT_FALSE(Meta.TryUpdateObject("nobody", {}, false));
  EXPECT_EQ(Meta.GetStoredObjectAmount("barn", 0), 1);
  EXPECT_EQ(Meta.PlacedObjectStates().size(), 1U);
  EXPECT_THAT(WhatHappened(), IsEmpty());
  EXPECT_EQ(TakeErrors().size(), 6U);
}

TEST_F(MetaTest, MergesHaveRewardsCountsAndDiscounts) {
  Rules.MergeRewardInfos = {{"barn", {HardReward(1), HardReward(2)}}};
  EXPECT_EQ(Meta.GetMergeReward("barn", 1)->Hard, 2);
  EXPECT_EQ(Meta.GetMergeReward("barn", 2), nullptr);
  EXPECT_EQ(Meta.GetMergeReward("mill", 0), nullptr);
  Meta.IncFieldMergeCount("barn", 1);
  Meta.IncFieldMergeCount("barn", 1);
  EXPECT_EQ(Meta.GetMergeCount("barn", 1), 2);
  EXPECT_EQ(Meta.GetMergeCount("barn", 0), 0);

  Meta.StoreMetaDiscountState("barn", 1);
  Meta.StoreMetaDiscountState("barn", 1);
  EXPECT_TRUE(Meta.GetMetaDiscountState("barn", 1) && Meta.TryRemoveMetaDiscountState("barn", 1));
  EXPECT_FALSE(Meta.GetMetaDiscountState("barn", 1));
  EXPECT_FALSE(Meta.TryRemoveMetaDiscountState("barn", 1));
  EXPECT_EQ(TakeErrors().size(), 1U);
}

TEST_F(MetaTest, TheFreeChestDrawsByWeight) {
  const auto drawAt = [&](double roll) {
    engine::Random::Script([=] { return roll; });
    int hard = Meta.GetFreeChestReward()->Hard;
    engine::Random::Script(nullptr);
    return hard;
  };
  EXPECT_EQ(drawAt(0), 0);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Total items count 0")));
  for (int i = 0; i < 3; ++i) {
    MetaFreeChestResultInfo& result = Rules.MetaFreeChestInfo.Results.emplace_back();
    result.Chance = 5 * i;  // 0, 5 and 10
    result.Reward = HardReward(i);
  }
  EXPECT_EQ(drawAt(0), 1);
  EXPECT_EQ(drawAt(0.32), 1);
  EXPECT_EQ(drawAt(0.34), 2);
}

TEST_F(MetaTest, AQuestEndsWhenItsTargetIsReached) {
  Listen<Events::MetaQuestEnded>();
  Rules.QuestControllerInfo.QuestGroups.resize(2);
  Rules.QuestControllerInfo.QuestGroups[1].Quests.resize(2);
  auto quest = std::make_shared<MetaQuestState>(MetaQuestIndex{1, 0});
  quest->Target = 2;
  quest->Progress = 1;
  Meta.SetQuestState(quest);
  EXPECT_FALSE(Meta.TryEndQuest({1, 0}));
  EXPECT_FALSE(Meta.TryEndQuest({1, 1}));  // not active
  EXPECT_FALSE(Meta.TryEndQuest({0, 0}));  // not configured
  Meta.SetQuestState(std::make_shared<MetaQuestState>(MetaQuestIndex{1, 1}));
  EXPECT_THAT(Meta.GetActiveQuestsIndexes(), ElementsAre(MetaQuestIndex{1, 0}));
  EXPECT_THAT(TakeErrors(), testing::Contains("Can't add quest state. Quest state for group 1 already exists"));

  quest->Progress = 2;
  quest->BalanceTarget = 10;  // money counts, if there is any to reach
  EXPECT_FALSE(Meta.IsQuestCompleted({1, 0}));
  quest->BalanceProgress = 10;
  EXPECT_TRUE(Meta.TryEndQuest({1, 0}));
  EXPECT_THAT(WhatHappened(), ElementsAre("MetaQuestEnded"));
  EXPECT_FALSE(Meta.HasQuestState({1, 0}));
}

TEST_F(MetaTest, TheMapIsReadBackAsItWasSaved) {
  Meta.StoreObject("barn", 1, 3);
  auto mill = Meta.PrepareNewPlacedObjectState("mill", 2);
  mill->Storage = 1'234'567;
  Meta.TryPlacePurchasable(mill, {-2, 5}, true);
  Meta.StoreMetaDiscountState("barn", 1);
  Meta.IncFieldMergeCount("barn", 0);
  auto quest = std::make_shared<MetaQuestState>(MetaQuestIndex{1, 0});
  quest->Progress = 4;
  Meta.SetQuestState(quest);
  Meta.SetCurRewardIndex(3);
  Meta.IncCompletedQuestCount();
  Meta.ResetFreeChestTimer(engine::DateTime::Of(2024, 5, 15, 12));
  Meta.SetStartAnimationShown();
  Meta.OpenZone({2, 0});

  std::string saved = SavedBy(Meta);
  EXPECT_THAT(
      saved,
      HasSubstr(
          "type=\"mill\" flip=\"true\" level=\"2\" storage=\"1234567\" passed_period_time=\"0\" x=\"-2\" y=\"5\""));
  EXPECT_THAT(saved, HasSubstr("<quest_states reward_index=\"3\"><states><state"));
  EXPECT_THAT(saved, HasSubstr("<state status=\"1\"><coords x=\"2\" y=\"0\"/></state>"));
  MetaController loaded(*this, Gameplay, Farm, Boosters, *this);
  LoadInto(loaded, saved);
  EXPECT_EQ(SavedBy(loaded), saved);

  MetaController fresh(*this, Gameplay, Farm, Boosters, *this);  // its chest has never been started
  std::string savedFresh = SavedBy(fresh);
  LoadInto(loaded, savedFresh);
  EXPECT_EQ(SavedBy(loaded), savedFresh);
  EXPECT_EQ(loaded.FreeChestTimerState().TimeStarted, engine::DateTime());
}

TEST_F(MetaTest, TheGameIsCompleteOnlyWhileItsLastLevelIsPassed) {
  std::vector<FarmLevelInfo>& levels = Configs.Edit<FarmConfig>().FarmInfo.Regions.emplace_back().Levels;
  levels.resize(1);
  Farm.Init();
  Gameplay.SetCurLevelId({0, 0});
  EXPECT_FALSE(Meta.IsGameComplete());
  Gameplay.GetLevelState({0, 0})->IsLevelPassed = true;
  EXPECT_TRUE(Meta.IsGameComplete());
  LoadInto(Meta, "<m complete_game_shown=\"true\"/>");
  EXPECT_TRUE(Meta.IsCompleteMessageShown());
  levels.emplace_back();  // an update brings another level
  LoadInto(Meta, "<m complete_game_shown=\"true\"/>");
  EXPECT_FALSE(Meta.IsCompleteMessageShown());
}

}  // namespace
}  // namespace Verdalis
