#include "framework/xml/XmlRecord.h"
#include "game/records/GameplayRecords.h"
#include "tests/framework/FrameworkTest.h"

namespace Verdalis {
namespace {

using engine::DateTime;

struct GameplayRecords : VQ::FrameworkTest {
  GameplayRecords() { LevelId::SetRegions({10, 10}); }
  ~GameplayRecords() override { LevelId::SetRegions({}); }

  template <class T>
  static std::string Saved(const T& record) {
    VQ::XmlDocument document;
    VQ::SaveRecord(document.AddChild("state"), record);
    return document.OuterXml();
  }
  template <class T>
  static T Loaded(std::string_view text) {
    VQ::XmlDocument document;
    EXPECT_EQ(document.Parse(text).Reason, "");
    T record;
    VQ::LoadRecord(document.FirstChild(), record);
    return record;
  }
};

TEST_F(GameplayRecords, ALevelHasTheFormThatOldSavesHave) {
  GameplayLevelState level({1, 2});
  level.IsShopShowed = level.HadFirstEnterEvent = true;
  level.TruckState->State = TruckPhase::MovingToBarn;
  level.ConveyorsState->GetOrCreateConveyorState(0)->Storage = 12;
  auto field = level.FieldStates.emplace_back(std::make_shared<FieldState>());
  field->Storage = SoftCurrency(1'234'567) * SoftCurrency(1'000'000'000'000);
  field->NormalizedProgress = 0.1F;
  field->ActiveWorkerName = "farmer";
  field->WorkerState.CurState = WorkerState::State::Working;
  level.PriceStates.push_back({0, 250});
  level.GetOrCreateNextQuestState({{QuestGroup::Field, 0}, 1})->QuestType = QuestType::UpgradeField;
  level.RobotFairState.FairRobot->Name = "Rolo";

  EXPECT_EQ(
      Saved(level),
      R"xml(<state shop_available="false" shop_showed="true" level="(1, 2)")xml"
      R"( meta_reward_collect="false" level_complete="false" had_first_enter="true" is_level_reward_taken="false">)"
      R"(<quest_processor_state missed_time="0"/>)"
      R"(<truck_state storage="0" state="MovingToBarn" dest_field_index="0" progress="0" upgrade_level="0")"
      R"( automated="true" active="true" robot_name=""/>)"
      R"(<conveyors_state storage="0" upgrade_level="0" automated="true" robot_name="">)"
      R"(<conveyor state="Waiting" storage="12" loading="0" progress="0" active="true"/>)"
      R"(<worker_state state="Pending" progress="0"/></conveyors_state>)"
      R"(<field_states><field_state storage="1234567000000000000" progress="0.1" bonus_progress="0" upgrade_level="0")"
      R"( active="false" robot_name="farmer"><worker_state state="Working" progress="0"/></field_state></field_states>)"
      R"(<automate_prices><automate_price field_index="0" automate_price="250"/></automate_prices>)"
      R"(<road_quest_states><quest_state progress="0" balance_progress="0" reward_collected="false" target="0")"
      R"( robot_level="0" balance_target="0" group_type="Field" sub_group="0" quest_index="1")"
      R"( quest_type="UpgradeField" quest_target_calculated="false" field_index="0"/></road_quest_states>)"
      R"(<robot_fair_state is_fair_completed="false" is_player_won="false" enemy_income="0" enemy_stars="0" is_prize_taken="false">)"
      R"(<fair_robot name="Rolo" level="0" speed="0" income="0" productivity="0" fair_wins="0"/></robot_fair_state>)"
      R"(</state>)");
}

TEST_F(GameplayRecords, AStateSurvivesAnyNumberOfRestarts) {
  GameplayControllerState state;
  state.CurLevelId = {1, 0};
  state.LastSaveTime = DateTime{};  // as early as can be
  state.MergeRewardStates = {{"mill", 3}, {"bakery", 1}};
  state.LevelProgressBeforeMigration = {0, 7};
  state.GetOrCreateLevelState({0, 10})->FieldStates.push_back(std::make_shared<FieldState>());
  state.GetOrCreateLevelState({0, 2})->TruckState->Storage = 1'005'001;
  state.LevelStates.At(0).second->FieldStates[0]->NormalizedProgress = 1 / 3.0F;
  std::string saved = Saved(state), again = saved;
  for (int i = 0; i < 3; ++i) again = Saved(Loaded<GameplayControllerState>(again));
  EXPECT_EQ(again, saved);
  EXPECT_EQ(Loaded<GameplayControllerState>(saved).LevelStates.At(1).second->TruckState->Storage, 1'005'001);
}

TEST_F(GameplayRecords, WhatAnOldSaveLacksHasItsOwnDefaults) {
  auto state = Loaded<GameplayControllerState>(R"xml(<gameplay cur_level_id="(1, 0)">
    <level_state name="(0, 3)" level="(1, 1)"><truck_state storage="1.005M"/>
      <conveyors_state><conveyor storage="1"/><conveyor storage="2"/><conveyor storage="3"/></conveyors_state>
    </level_state>
    <level_state name="(0, 4)" level_complete="TRUE"/><level_state name="(0, 4)" shop_showed="true"/>
    <merge_reward_state field_type="" field_level="0"/></gameplay>)xml");
  EXPECT_TRUE(state.MergeRewardStates.empty());
  EXPECT_TRUE(state.XMaxWasPressed);
  EXPECT_TRUE(state.MigrationRewardCollected);
  EXPECT_EQ(state.DeeplinkLevelQuestTarget, -1);
  ASSERT_EQ(state.LevelStates.Size(), 2U);

  GameplayLevelState& level = *state.LevelStates["(0, 3)"];
  EXPECT_EQ(level.LevelId, (LevelId{0, 3}));
  EXPECT_FALSE(level.TruckState->IsAutomated);
  EXPECT_EQ(level.TruckState->State, TruckPhase::Stationary);
  EXPECT_EQ(level.TruckState->Storage, 1'005'000);
  ASSERT_EQ(level.ConveyorsState->ConveyorStates.size(), 3U);
  EXPECT_EQ(level.ConveyorsState->ConveyorStates[2]->ConveyorIndex, 2);
  EXPECT_EQ(level.ConveyorsState->ConveyorStates[2]->Storage, 3);

  EXPECT_TRUE(state.LevelStates["(0, 4)"]->TruckState->IsAutomated);
  EXPECT_TRUE(state.LevelStates["(0, 4)"]->IsShopShowed);
  EXPECT_FALSE(state.LevelStates["(0, 4)"]->IsLevelPassed);
  EXPECT_FALSE(Loaded<GameplayControllerState>("<gameplay/>").CurLevelId.IsValid());
  EXPECT_ANY_THROW(Loaded<GameplayControllerState>("<gameplay><level_state/></gameplay>"));
}

TEST_F(GameplayRecords, TheTimeSinceTheLastSaveBelongsToOneScene) {
  const DateTime before = DateTime::Of(2024, 5, 1, 12), now = before + engine::TimeSpan::FromSeconds(30);
  struct {
    bool IsOnMeta, IsLevelInProgress;
    DateTime Farm;
  } const cases[] = {{false, true, before}, {false, false, before}, {true, true, before}, {true, false, {}}};
  for (const auto& each : cases) {
    GameplayControllerState state;
    state.LastFarmTime = state.LastMetaTime = {};
    state.LastSaveTime = before;
    state.CanSaveMeta = each.IsOnMeta;
    state.UpdateSaveTimes(now, each.IsLevelInProgress);
    EXPECT_EQ(state.LastSaveTime, now);
    EXPECT_EQ(state.LastFarmTime, each.Farm);
    EXPECT_EQ(state.LastMetaTime, DateTime()) << "only the map knows how far it has been paid";
  }
}

TEST_F(GameplayRecords, RecordsAreMadeWhenTheyAreAskedFor) {
  GameplayControllerState state;
  auto level = state.GetOrCreateLevelState({0, 1});
  EXPECT_EQ(state.GetOrCreateLevelState({0, 1}), level);
  auto quest = level->GetOrCreateNextQuestState({{QuestGroup::Road, -1}, 2});
  EXPECT_EQ(level->GetOrCreateNextQuestState({{QuestGroup::Road, -1}, 2}), quest);
  state.ResetLevelState({0, 1});
  state.ResetLevelState({0, 2});
  EXPECT_NE(state.GetOrCreateLevelState({0, 1}), level);
  EXPECT_EQ(state.LevelStates.Size(), 1U);

  ConveyorsState conveyors;
  EXPECT_TRUE(conveyors.GetOrCreateConveyorState(0)->IsActive);
  EXPECT_EQ(conveyors.GetOrCreateConveyorState(1)->ConveyorIndex, 1);
  TakeErrors();
  EXPECT_EQ(conveyors.GetOrCreateConveyorState(3), nullptr);
  EXPECT_EQ(conveyors.GetOrCreateConveyorState(-1), nullptr);
  EXPECT_EQ(state.GetOrCreateLevelState(LevelId::Invalid), nullptr);
  EXPECT_EQ(TakeErrors().size(), 3U);
}

TEST_F(GameplayRecords, AQuestWithoutAttributesIsUnknown) {
  auto quest = Loaded<FarmQuestState>("<quest_state/>");
  EXPECT_EQ(quest.QuestIndex, (GlobalQuestIndex{{QuestGroup::Unknown, 0}, 0}));
  EXPECT_EQ(quest.QuestType, QuestType::CollectSoft);
  EXPECT_FALSE(quest.IsProcessed);
  MetaQuestState meta({2, 5});
  meta.Target = 4;
  EXPECT_EQ(Saved(Loaded<MetaQuestState>(Saved(meta))), Saved(meta));
  EXPECT_EQ(Loaded<MetaQuestState>(Saved(meta)).QuestIndex, (MetaQuestIndex{2, 5}));
}

}  // namespace
}  // namespace Verdalis
