#include "game/events/MetaEvents.h"
#include "game/state/RewardCollector.h"
#include "game/world_map/MetaInfoProvider.h"
#include "game/world_map/MetaQuestManager.h"
#include "tests/game/farm/FarmTest.h"
#include "tests/game/farm/PlayedLevel.h"

namespace Verdalis {
namespace {

// Three groups of quests, of which two may run. All ask for something that can be completed by writing it down.
struct MetaQuestManagerTest : FarmTest {
  MetaController& Meta = Player<MetaController>();
  MetaInfoProvider Map{Player<FarmController>(), Meta, Player<BalanceController>(), Progress()};
  RewardCollector Collector{GameState::Instance()};
  std::vector<int> Paid;  // gems
  bool HasRoomForWindows = true;

  MetaQuestManagerTest() {
    MapRules.QuestControllerInfo.MaxSimulQuests = 2;
    for (int group = 0; group < 3; ++group) {
      MapRules.QuestControllerInfo.QuestGroups.emplace_back();
      for (int quest = 0; quest < 3; ++quest) AddQuest(group, QuestType::OpenTerritory, 1);
    }
    for (int hard : {1, 2}) {
      auto reward = std::make_shared<RewardInfo>();
      reward->Hard = hard;
      MapRules.QuestControllerInfo.Rewards.push_back(reward);
    }
  }
  void AddQuest(int group, QuestType type, int k) {
    MetaQuestInfo& quest = MapRules.QuestControllerInfo.QuestGroups[static_cast<size_t>(group)].Quests.emplace_back();
    quest.QuestType = type;
    quest.K = k;
  }
  MetaQuestManager Visit() {
    return {Collector, Meta, Map, [this](const RewardInfo& reward, const auto& whenTaken) {
              if (!HasRoomForWindows) return false;
              Paid.push_back(reward.Hard);
              whenTaken(reward);
              return true;
            }};
  }
  bool Claim(MetaQuestManager& quests, MetaQuestIndex index) {
    Meta.GetQuestState(index)->Progress = 1;
    return quests.TryEndQuest(index);
  }
};

using Indexes = std::vector<MetaQuestIndex>;

TEST_F(MetaQuestManagerTest, RewardsThatAreOfNoUseLoseTheirTurn) {
  auto truck = std::make_shared<RewardInfo>();
  truck->Hard = 9;
  truck->Boosters = {{BoosterType::InstantTruck, 1}};
  MapRules.QuestControllerInfo.Rewards.insert(MapRules.QuestControllerInfo.Rewards.begin(), truck);
  MetaQuestManager quests = Visit();
  EXPECT_TRUE(Claim(quests, {0, 0}));
  Progress().SetCurLevelId(NextLevel);
  Progress().GetLevelState(NextLevel)->IsLevelPassed = true;
  for (const MetaQuestIndex& each : {MetaQuestIndex{1, 0}, {0, 1}, {1, 1}}) EXPECT_TRUE(Claim(quests, each));
  EXPECT_THAT(Paid, testing::ElementsAre(9, 1, 2, 1)) << "no farm is left for another truck";
}

TEST_F(MetaQuestManagerTest, EachGroupHasOneQuestAndGoesOnInACircle) {
  MetaQuestManager quests = Visit();
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{0, 0}, {1, 0}}));
  EXPECT_FALSE(quests.TryEndQuest({0, 0}));
  MapRules.QuestControllerInfo.QuestGroups[0].Quests[1].K = 99;  // nobody can
  EXPECT_TRUE(Claim(quests, {0, 0}));
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{1, 0}, {0, 2}}));
  EXPECT_TRUE(Claim(quests, {0, 2}));
  EXPECT_TRUE(Claim(quests, {1, 0}));
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{0, 0}, {1, 1}}));
  EXPECT_EQ(Paid, (std::vector{1, 2, 1}));
  EXPECT_EQ(Meta.GetCompletedQuestsCount(), 3);
}

TEST_F(MetaQuestManagerTest, AQuestIsTakenUpAgainAtTheNextVisit) {
  { Visit(); }
  Meta.GetQuestState({1, 0})->Target = 7;
  MetaQuestManager quests = Visit();
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{0, 0}, {1, 0}}));
  EXPECT_EQ(Meta.GetQuestState({1, 0})->Target, 7);
}

TEST_F(MetaQuestManagerTest, AQuestThatNoBuildingsAreThereForMakesWayForTheNextOne) {
  { Visit(); }
  MapRules.QuestControllerInfo.QuestGroups[0].Quests[0].QuestType = QuestType::MergeAnyBuildings;
  EXPECT_EQ(Visit().GetActiveQuestsIndexes(), (Indexes{{0, 1}, {1, 0}}));
}

TEST_F(MetaQuestManagerTest, AGroupWithoutAQuestLooksAgainWhenBuildingsCome) {
  MapRules.QuestControllerInfo.QuestGroups[0].Quests.clear();
  AddQuest(0, QuestType::MergeAnyBuildings, 1);
  MapRules.ObjectInfos.emplace_back().Type = "hut";
  MapRules.ObjectInfos.back().LevelInfos.resize(2);
  MetaQuestManager quests = Visit();
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{1, 0}}));
  Meta.StoreObject("hut", 0, 1);
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{1, 0}}));
  Meta.StoreObject("hut", 0, 1);
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{1, 0}, {0, 0}}));
}

// Its reward is given a moment after the map has opened.
TEST_F(MetaQuestManagerTest, AQuestWaitsForTheBuildingsOfALevelUntilTheyAreThere) {
  MapRules.ObjectInfos.emplace_back().Type = "hut";
  MapRules.ObjectInfos.back().LevelInfos.resize(2);
  auto huts = std::make_shared<RewardInfo>();
  huts->MetaBuildings.push_back({"hut", 0, 2});
  LevelInfo().MetaReward = huts;
  MapRules.QuestControllerInfo.QuestGroups[0].Quests[0].QuestType = QuestType::MergeAnyBuildings;
  {
    const MetaQuestManager quests = Visit();
    EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{0, 0}, {1, 0}}));
    EXPECT_TRUE(quests.WaitsForLevel({0, 0}));
    EXPECT_FALSE(quests.WaitsForLevel({1, 0}));
  }
  Progress().GetLevelState(Level)->IsLevelPassed = true;
  Progress().SetCurLevelId(NextLevel);
  const MetaQuestManager quests = Visit();
  ASSERT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{0, 0}, {1, 0}}));
  EXPECT_FALSE(quests.WaitsForLevel({0, 0}));
}

TEST_F(MetaQuestManagerTest, AQuestForALevelThatNoLongerExistsMakesWayButNotForOneThatIsDone) {
  MapRules.QuestControllerInfo.QuestGroups[0].Quests[0].QuestType = QuestType::CompleteFarmLevel;
  { Visit(); }
  Progress().SetCurLevelId(NextLevel);
  Progress().GetLevelState(NextLevel)->IsLevelPassed = true;
  EXPECT_EQ(Visit().GetActiveQuestsIndexes(), (Indexes{{0, 0}, {1, 0}}));
  Meta.GetQuestState({0, 0})->Target = 3;
  EXPECT_EQ(Visit().GetActiveQuestsIndexes(), (Indexes{{0, 1}, {1, 0}}));
}

TEST_F(MetaQuestManagerTest, AQuestEndsAlsoWhenThereIsNothingToPay) {
  MapRules.QuestControllerInfo.Rewards.clear();
  MetaQuestManager quests = Visit();
  EXPECT_TRUE(Claim(quests, {0, 0}));
  EXPECT_EQ(quests.GetActiveQuestsIndexes(), (Indexes{{1, 0}, {0, 1}}));
  EXPECT_EQ(Paid, std::vector<int>());
  EXPECT_EQ(TakeErrors().back(), "Can't find reward with index 0");
}

TEST_F(MetaQuestManagerTest, ARewardThatCouldntBeShownKeepsItsTurn) {
  MetaQuestManager quests = Visit();
  HasRoomForWindows = false;
  EXPECT_FALSE(Claim(quests, {0, 0}));
  HasRoomForWindows = true;
  EXPECT_TRUE(Claim(quests, {0, 0}));
  EXPECT_EQ(Paid, std::vector{1});
}

TEST_F(MetaQuestManagerTest, ThereAreNoneBeforeTheirLevel) {
  MapRules.QuestControllerInfo.MinLevel = 2;
  EXPECT_EQ(Visit().GetActiveQuestsIndexes(), Indexes());
}

// The map as it is shipped. Somebody merges all that he has, so that nothing is left over for the quests to come.
struct ShippedMapQuests : PlayedLevel {
  MetaController& Meta = Player<MetaController>();
  MetaInfoProvider Map{Player<FarmController>(), Meta, Player<BalanceController>(), Player<GameplayController>()};
  RewardCollector Collector{GameState::Instance()};

  void MergeAll() {
    for (bool again = true; std::exchange(again, false);)
      for (const MetaStoredObjectState& each : std::vector(Meta.StoredObjectStates()))
        if (each.Amount > 1 && !Map.IsMaxedLevel(each.Type, each.Level)) {
          for (int i = 0; i < 2; ++i)
            Meta.TryReduceStoredAmount(*Meta.PrepareNewPlacedObjectState(each.Type, each.Level));
          Meta.StoreObject(each.Type, each.Level + 1, 1);
          VQ::EventManager::Fire(Events::Meta::MetaObjectPlaced{"", each.Type, each.Level + 1, true});
          again = true;
          break;
        }
  }
};

TEST_F(ShippedMapQuests, AskForBuildingsThatThePlayerHasOrGetsForTheNextLevel) {
  const auto& farm = Player<FarmController>();
  int ended = 0;
  auto& progress = Player<GameplayController>();
  for (LevelId level{0, 0};; level = farm.GetNextLevelId(level)) {
    MetaQuestManager quests(Collector, Meta, Map, [](const RewardInfo& reward, const auto& whenTaken) {
      whenTaken(reward);
      return true;
    });
    const auto asked = quests.GetActiveQuestsIndexes();
    progress.SetCurLevelId(farm.GetNextLevelId(level));
    progress.SetCollectedMetaReward(level);
    Collector.CollectReward(*farm.GetMetaRewardInfo(level), "test");
    MergeAll();
    for (const MetaQuestIndex& quest : asked) {
      if (quest.GroupIndex != 0) continue;  // the others are about land and tokens
      EXPECT_TRUE(quests.TryEndQuest(quest))
          << engine::Print(Meta.GetQuestInfo(quest)->QuestType) << " before " << level.ToString();
      ++ended;
    }
    if (farm.IsLastLevel(level)) break;
  }
  EXPECT_GT(ended, 10);
}

}  // namespace
}  // namespace Verdalis
