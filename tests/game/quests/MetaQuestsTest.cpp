#include "game/events/MetaEvents.h"
#include "game/quests/MetaQuestsProcessor.h"
#include "game/quests/QuestWatchers.h"
#include "game/world_map/MetaInfoProvider.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using namespace Events::Meta;
using enum QuestType;

// A map with three open zones and two kinds of buildings, whose levels earn 1, 10, 100 … a second.
struct MetaQuestsTest : FarmTest {
  MetaController& Meta = Player<MetaController>();
  MetaInfoProvider Map{Player<FarmController>(), Meta, Player<BalanceController>(), Progress()};
  std::vector<MetaQuestInfo>& Quests = MapRules.QuestControllerInfo.QuestGroups.emplace_back().Quests;

  MetaQuestsTest() {
    for (const char* type : {"wheat", "carrot"}) {
      MetaObjectInfo& building = MapRules.ObjectInfos.emplace_back();
      building.Type = type;
      for (int productivity = 1; productivity <= 1000; productivity *= 10) {
        building.LevelInfos.emplace_back().Productivity = productivity;
        building.LevelInfos.back().ProductionPeriod = VQ::TimeDelta::FromSec(1);
      }
    }
  }
  static MetaQuestInfo Quest(QuestType type, int k, std::string building = {}, int count = 0) {
    MetaQuestInfo quest;
    quest.QuestType = type;
    quest.K = k;
    quest.BuildingType = std::move(building);
    quest.BuildingCount = count;
    return quest;
  }
  // The quest's progress is written into the record.
  std::shared_ptr<BaseMetaQuestWatcher> Watch(MetaQuestInfo quest, const std::shared_ptr<MetaQuestState>& state) {
    Quests = {std::move(quest)};
    return MetaQuestWatcherFactory::CreateQuestWatcher(state, Map);
  }
};

TEST_F(MetaQuestsTest, AsManyBuildingsEarnAsThereAreOpenZones) {
  EXPECT_EQ(Map.GetTotalProductivity(60), 0);
  Meta.StoreObject("wheat", 0, 3);
  Meta.StoreObject("carrot", 1, 2);
  EXPECT_EQ(Map.GetTotalProductivity(1), 21);
  EXPECT_EQ(Map.GetTotalProductivity(60), 1260);
  MapRules.ObjectInfos[0].LevelInfos[3].ProductionPeriod = {};  // the best, but when?
  Meta.StoreObject("wheat", 3, 1);
  EXPECT_EQ(Map.GetTotalProductivity(60), 1260);
  EXPECT_EQ(Map.GetLevelInfo("wheat", 9)->Productivity, 1000);
  EXPECT_EQ(Map.GetLevelInfo("cabbage", 0), nullptr);
  EXPECT_EQ(TakeErrors().size(), 3U);
}

TEST_F(MetaQuestsTest, LandWithAChestIsCountedWhetherOpenOrNot) {
  auto chest = std::make_shared<RewardInfo>();
  chest->Hard = 1;
  MapRules.ZoneInfos = {{3, 0, 0, chest, 1}, {4, 0, 0, chest, 1}, {5, 0, 0, std::make_shared<RewardInfo>(), 1}};
  for (int x : {3, 5}) Meta.OpenZone({x, 0});
  EXPECT_EQ(Map.GetOpenedZonesWithRewardCount(), 1);
  EXPECT_EQ(Map.GetClosedZonesWithRewardCount(), 1);
}

TEST_F(MetaQuestsTest, TargetsComeFromWhatIsOnTheMap) {
  Meta.StoreObject("wheat", 1, 1);  // earns 10 a second
  MetaSoft().AddMetaSoft(1060);
  auto reward = std::make_shared<RewardInfo>();
  reward->Hard = 1;
  MapRules.ZoneInfos = {{3, 0, 0, reward, 1}};

  struct Case {
    MetaQuestInfo Quest;
    bool IsReachable;
    int Target;
    int BuildingLevel = 0;
    SoftCurrency Balance = {};
  };
  for (const Case& each : std::vector<Case>{
           {Quest(CollectMetaSoft, 123), true, 0, 0, 1200},
           {Quest(CollectMetaSoft, 9), true, 0, 0, 90},
           {Quest(CollectMetaSoft, 0), false, 0},
           {Quest(ReachMetaSoft, 25), true, 0, 0, 1300},
           {Quest(MergeAnyBuildings, 4), true, 4},
           {Quest(OpenTerritory, 24), true, 24},
           {Quest(OpenTerritory, 25), false, 0},
           {Quest(OpenTerritoryWithChest, 1), true, 1},
           {Quest(OpenTerritoryWithChest, 2), false, 0},
           {Quest(OpenNewBuilding, 1, "carrot"), true, 1, 1},
           {Quest(OpenNewBuilding, 3, "wheat"), false, 0},
           {Quest(LevelUpBuilding, 1, "carrot", 2), false, 0},
           {Quest(LevelUpBuilding, 2, "carrot", 2), true, 2, 1},
           {Quest(LevelUpAnyBuilding, 2, "", 3), true, 3, 3},
           {Quest(LevelUpAnyBuilding, 3, "", 3), false, 0},
           {Quest(CompleteFarmLevel, 2), true, 2},
           {Quest(CompleteFarmLevel, 3), false, 0},
       }) {
    MetaQuestState state;
    EXPECT_EQ(MetaQuestsProcessor(Map).QuestTargetsAreReachable(each.Quest), each.IsReachable);
    EXPECT_EQ(MetaQuestsProcessor(Map).TryProcessQuestState(state, each.Quest), each.IsReachable);
    EXPECT_EQ(std::tuple(state.Target, state.ParametricBuildingLevel, state.BalanceTarget),
              std::tuple(each.Target, each.BuildingLevel, each.Balance))
        << engine::Print(each.Quest.QuestType) << " " << each.Quest.K;
  }
  MetaQuestState state;
  EXPECT_FALSE(MetaQuestsProcessor(Map).TryProcessQuestState(state, Quest(UpgradeTruck, 1)));
  EXPECT_EQ(TakeErrors().back(), "Can't find quest processor for meta quest type UpgradeTruck - type isn't supported");
}

TEST_F(MetaQuestsTest, WatchersCountWhatTheyAreAskedFor) {
  const MetaObjectPlaced Events[] = {
      {"1", "wheat", 2, true}, {"2", "wheat", 1, true}, {"3", "carrot", 2, true}, {"4", "wheat", 2, false}};
  for (auto [quest, progress] :
       {std::pair(Quest(MergeAnyBuildings, 9), 3), std::pair(Quest(MergeBuildings, 9, "wheat"), 2),
        std::pair(Quest(LevelUpBuilding, 9, "wheat"), 1), std::pair(Quest(LevelUpAnyBuilding, 9), 2),
        std::pair(Quest(OpenTerritory, 9), 1)}) {
    auto state = std::make_shared<MetaQuestState>();
    state->Target = 9;
    state->ParametricBuildingLevel = 2;
    auto watcher = Watch(quest, state);
    for (const MetaObjectPlaced& event : Events) VQ::EventManager::Fire(event);
    VQ::EventManager::Fire(ZoneUnlocked{{3, 0}});
    watcher->Deinit();
    for (const MetaObjectPlaced& event : Events) VQ::EventManager::Fire(event);
    EXPECT_EQ(state->Progress, progress) << engine::Print(quest.QuestType);
  }
  EXPECT_EQ(Watch(Quest(UpgradeTruck, 1), std::make_shared<MetaQuestState>()), nullptr);
}

TEST_F(MetaQuestsTest, ANewBuildingIsOneThatThePlayerNeverHad) {
  auto state = std::make_shared<MetaQuestState>();
  state->Target = 1;
  state->ParametricBuildingLevel = 1;
  Meta.StoreObject("wheat", 0, 1);
  auto watcher = Watch(Quest(OpenNewBuilding, 1, "wheat"), state);
  VQ::EventManager::Fire(MetaObjectPlaced{"1", "carrot", 1, true});
  EXPECT_EQ(state->Progress, 0);
  VQ::EventManager::Fire(MetaObjectPlaced{"1", "wheat", 1, true});
  EXPECT_EQ(state->Progress, 1);

  auto same = std::make_shared<MetaQuestState>(*state);
  same->Progress = 0;
  Meta.StoreObject("wheat", 1, 1);
  auto another = Watch(Quest(OpenNewBuilding, 1, "wheat"), same);
  EXPECT_EQ(same->Progress, 1);
}

TEST_F(MetaQuestsTest, AReachedAmountStaysReached) {
  MetaSubBalanceController& money = MetaSoft();
  auto reach = std::make_shared<MetaQuestState>(), collect = std::make_shared<MetaQuestState>();
  reach->BalanceTarget = collect->BalanceTarget = 100;
  money.AddMetaSoft(60);
  auto reachWatcher = Watch(Quest(ReachMetaSoft, 1), reach);
  auto collectWatcher = Watch(Quest(CollectMetaSoft, 1), collect);
  EXPECT_EQ(reach->BalanceProgress, 60);
  money.TrySubMetaSoft(50, "merge");
  EXPECT_EQ(reach->BalanceProgress, 10);
  money.AddMetaSoft(95);
  money.TrySubMetaSoft(80, "merge");
  EXPECT_EQ(reach->BalanceProgress, 100);
  EXPECT_EQ(collect->BalanceProgress, 95);
  reachWatcher->Deinit();
  reachWatcher = Watch(Quest(ReachMetaSoft, 1), reach);  // at the next visit
  EXPECT_EQ(reach->BalanceProgress, 100);
}

TEST_F(MetaQuestsTest, CompletedFarmLevelsAreSeenWhenTheMapIsEntered) {
  auto state = std::make_shared<MetaQuestState>();
  state->Target = 2;
  Progress().SetCurLevelId(NextLevel);
  Watch(Quest(CompleteFarmLevel, 1), state)->Deinit();
  EXPECT_EQ(state->Progress, 1);
  Progress().GetLevelState(NextLevel)->IsLevelPassed = true;
  Watch(Quest(CompleteFarmLevel, 1), state)->Deinit();
  EXPECT_EQ(state->Progress, 2);
  EXPECT_FALSE(MetaQuestsProcessor(Map).QuestTargetsAreReachable(Quest(CompleteFarmLevel, 1))) << "that was the last";
}

}  // namespace
}  // namespace Verdalis
