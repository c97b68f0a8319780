#include "game/farm/IFarmQuestManager.h"
#include "game/quests/FarmQuestsProcessor.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using enum QuestType;
using testing::ElementsAre;
using testing::SizeIs;

struct FarmQuestsProcessorTest : FarmTest {
  struct NoQueue final : IFarmQuestManager {
    std::vector<GlobalQuestIndex> Active;
    std::vector<GlobalQuestIndex> GetActiveQuestsIndexes() const override { return Active; }
    void EndQuest(const GlobalQuestIndex&) override {}
    bool TryEndQuest(const GlobalQuestIndex&, bool, const engine::Object*) override { return false; }
    void EndAllQuestsOnLevel() override {}
    void EndAllCompletedQuests() override {}
  } Queue;

  FarmQuestsProcessorState& Shared() { return *Info->GetCurQuestProcessorState(); }

  // The record of a quest of the road that has just become active.
  FarmQuestState Process(const FarmQuestInfo& quest) {
    Shared() = {};
    LevelInfo().Quests.push_back(quest);
    GlobalQuestIndex index{Road, static_cast<int>(LevelInfo().Quests.size()) - 1};
    FarmQuestsProcessor(*Info, Player<MetaController>(), Queue).TryProcessQuests({index});
    FarmQuestState state = *Info->GetQuestState(index);
    EXPECT_TRUE(state.IsProcessed);
    LevelInfo().Quests.pop_back();
    std::erase_if(Progress().GetLevelState(Level)->AllQuestStates,
                  [&](const auto& each) { return each->QuestIndex == index; });
    return state;
  }
  FarmQuestState ProcessDynamic(QuestType type, float share = 1) {
    FarmQuestInfo quest = Quest(type, 0);
    quest.IsStatic = false;
    quest.QuestTime = share;
    return Process(quest);
  }
  // The quests of the first field, which are ended.
  void SetHistory(const std::vector<std::pair<QuestType, int>>& typesAndFields) {
    std::vector<FarmQuestInfo>& quests = LevelInfo().Fields[0].Quests;
    quests.resize(typesAndFields.size());
    for (int i = 0; auto [type, field] : typesAndFields) {
      std::shared_ptr<FarmQuestState> quest = Info->GetQuestState({Field(0), i++});
      quest->IsProcessed = true;
      quest->QuestType = type;
      quest->FieldIndex = field;
    }
  }
};

TEST_F(FarmQuestsProcessorTest, StaticQuestsHaveTheirConfiguredTargets) {
  Open(2);
  struct Case {
    FarmQuestInfo Quest;
    int Target, Field, RobotLevel;
    SoftCurrency Balance;
  };
  for (const Case& each : std::vector<Case>{
           {Quest(CollectSoft, 50), 0, 0, 0, 50},
           {Quest(SpendSoft, 50), 0, 0, 0, 50},
           {Quest(UpgradeField, 7, "carrot"), 7, 1, 0, 0},
           {Quest(UpgradeField, 99, "carrot"), 30, 1, 0, 0},
           {Quest(UpgradeAnyField, 99), 60, 0, 0, 0},
           {Quest(HireManager, 1, "carrot"), 1, 1, 0, 0},
           {Quest(AutomateAllOpenedFields, 9), 3, 0, 0, 0},
           {Quest(CollectSoftFromField, 5, "carrot"), 0, 1, 0, 5},
           {Quest(UpgradeTruck, 99), 30, 0, 0, 0},
           {Quest(UpgradeConveyor, 5), 5, 0, 0, 0},
           {Quest(UpgradeRobot, 2), 2, 0, 0, 0},
           {Quest(SetRobotOnFieldWithLevel, 99, "carrot"), 1, 1, 1, 0},
       }) {
    FarmQuestState state = Process(each.Quest);
    EXPECT_EQ(state.QuestType, each.Quest.QuestType);
    EXPECT_EQ(std::tuple(state.Target, state.FieldIndex, state.RobotLevel, state.BalanceTarget),
              std::tuple(each.Target, each.Field, each.RobotLevel, each.Balance))
        << engine::Print(state.QuestType) << each.Quest.Target;
  }
  EXPECT_THAT(TakeErrors(), SizeIs(5));  // one for each target that was too high
}

// A level would be blocked for ever by a quest that can't be completed.
TEST_F(FarmQuestsProcessorTest, AQuestThatNothingCanMakeBecomesOneForMoney) {
  Open(1);
  FarmQuestState state = Process(Quest(BuyField, 1));
  EXPECT_EQ(state.QuestType, CollectSoft);
  EXPECT_EQ(state.BalanceTarget, 1000);
  EXPECT_THAT(TakeErrors(),
              ElementsAre("Can't find quest processor for quest type BuyField - type isn't supported",
                          "Quest Type: BuyField can't be processed. Trying to convert to dynamic collect soft quest"));
}

TEST_F(FarmQuestsProcessorTest, DynamicMoneyQuestsAskForWhatCanBeEarned) {
  Open(2);
  Soft().AddSoft(Level, 300);
  EXPECT_EQ(ProcessDynamic(CollectSoft).BalanceTarget, 2000);
  EXPECT_EQ(ProcessDynamic(CollectSoft, 0.5F).BalanceTarget, 1000);
  EXPECT_EQ(ProcessDynamic(SpendSoft).BalanceTarget, 2300);
  AddRobot("Bolo", 1);
  Player<RobotsController>().GetRobotState("Bolo")->Income = 3;
  AddRobot("Roka", 1);
  AddRobot("Timu", 1);
  EXPECT_EQ(ProcessDynamic(CollectSoft).BalanceTarget, 2000);  // truck and conveyors take the two best ones
  Player<RobotsController>().GetRobotState("Roka")->Income = 2;
  Player<RobotsController>().GetRobotState("Timu")->Income = 2;
  EXPECT_EQ(ProcessDynamic(CollectSoft).BalanceTarget, 3000);
}

TEST_F(FarmQuestsProcessorTest, UpgradesOfAFieldGoAsFarAsTheMoneyDoes) {
  Open(2);
  Soft().AddSoft(Level, 1000);  // with the 2000 that the fields earn: half of it pays 15 levels
  FarmQuestState state = ProcessDynamic(UpgradeField);
  EXPECT_EQ(std::tuple(state.QuestType, state.FieldIndex, state.Target), std::tuple(UpgradeField, 0, 10));
  SetHistory({{UpgradeField, 0}});
  EXPECT_EQ(ProcessDynamic(UpgradeField).FieldIndex, 1);
  SetHistory({{UpgradeField, 0}, {UpgradeField, 1}});
  EXPECT_NE(ProcessDynamic(UpgradeField).QuestType, UpgradeField);
  SetHistory({});
  Soft().AddSoft(Level, 100000);
  EXPECT_EQ(ProcessDynamic(UpgradeField).Target, 30);                                // limited
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("Failed to validate")));  // no price of unknown levels
  Farm.FarmInfo.Fields[0].MaxUpgradeLevel = 8;
  EXPECT_EQ(ProcessDynamic(UpgradeField).FieldIndex, 1);
  TakeErrors();  // the same again
}

TEST_F(FarmQuestsProcessorTest, UpgradesOfAnyFieldAreCountedTogether) {
  Open(1);
  EXPECT_NE(ProcessDynamic(UpgradeAnyField).QuestType, UpgradeAnyField);
  Open(2);
  Progress().TryUpgradeFieldToLevel(Level, 0, 12);
  Progress().TryUpgradeFieldToLevel(Level, 1, 9);  // 23 levels, which earn 23000
  auto targetAtPrice = [this](int price) {
    for (FarmFieldInfo& field : Farm.FarmInfo.Fields) field.InitUpgradePrice = price;
    FarmQuestState state = ProcessDynamic(UpgradeAnyField);
    EXPECT_EQ(state.QuestType, UpgradeAnyField);
    return state.Target;
  };
  EXPECT_EQ(targetAtPrice(11500), 25);
  EXPECT_EQ(targetAtPrice(6000), 24);
  EXPECT_EQ(targetAtPrice(3000), 30);
}

TEST_F(FarmQuestsProcessorTest, TheStrongerMachineIsUpgraded) {
  Open(1);
  Soft().AddSoft(Level, 1000);  // and 1000 are earned: half of it pays ten levels
  Farm.FarmInfo.TruckInfo.InitProductivity = 40000;
  FarmQuestState state = ProcessDynamic(StorageQuest);
  EXPECT_EQ(std::tuple(state.QuestType, state.Target), std::tuple(UpgradeTruck, 11));
  Farm.FarmInfo.ConveyorsInfo.InitProductivity = 400000;
  state = ProcessDynamic(StorageQuest);
  EXPECT_EQ(state.QuestType, UpgradeConveyor);
  Farm.FarmInfo.ConveyorsInfo.InitUpgradePrice = 1000;
  EXPECT_NE(ProcessDynamic(StorageQuest).QuestType, UpgradeConveyor);  // the money is there for one level already
}

TEST_F(FarmQuestsProcessorTest, MoneyIsCollectedFromAFieldThatNoOtherQuestIsAbout) {
  Open(2);
  FarmQuestState state = ProcessDynamic(CollectSoftFromField);
  EXPECT_EQ(std::tuple(state.QuestType, state.FieldIndex, state.BalanceTarget),
            std::tuple(CollectSoftFromField, 0, SoftCurrency(5000)));  // as if it had its fifth level
  LevelInfo().Fields[1].Quests.resize(1);
  std::shared_ptr<FarmQuestState> other = Info->GetQuestState({Field(1), 0});
  other->QuestType = CollectSoftFromField;
  EXPECT_EQ(ProcessDynamic(CollectSoftFromField).FieldIndex, 1);
  LevelInfo().Fields[2].Quests.resize(1);
  Queue.Active = {{Field(2), 0}};
  Info->GetQuestState(Queue.Active[0])->QuestType = CollectSoftFromField;
  Info->GetQuestState(Queue.Active[0])->FieldIndex = 1;
  EXPECT_EQ(ProcessDynamic(CollectSoftFromField).QuestType, CollectSoft);
  EXPECT_THAT(TakeErrors(), ElementsAre("Can't process CollectSoftFromField quest - no available fields"));
}

// The quest would never end.
TEST_F(FarmQuestsProcessorTest, NothingIsAskedOfAFieldThatTheTruckDoesntReach) {
  Open(3);
  engine::Random::Script([] { return 0.99; });  // the last of all choices
  EXPECT_EQ(ProcessDynamic(CollectSoftFromField).FieldIndex, 2);
  Farm.FarmInfo.TruckInfo.InitProductivity = 50;  // 10 grow on each field in a second, a round takes more than four
  EXPECT_EQ(ProcessDynamic(CollectSoftFromField).FieldIndex, 0);
}

TEST_F(FarmQuestsProcessorTest, TypesThatDontSuitTheFarmBecomeOthers) {
  EXPECT_EQ(ProcessDynamic(AutomateAllOpenedFields).QuestType, CollectSoft);
  Open(1);
  EXPECT_EQ(ProcessDynamic(AutomateAllOpenedFields).QuestType, HireManager);
  EXPECT_EQ(ProcessDynamic(SpendHard).QuestType, CollectSoftFromField);
  Hard().AddHard(10, "free");
  EXPECT_EQ(ProcessDynamic(SpendHard).Target, 10);
  EXPECT_EQ(ProcessDynamic(UpgradeTruck).QuestType, CollectSoft);
  EXPECT_EQ(Process(Quest(SoftQuest, 1)).QuestType, CollectSoft);
  EXPECT_EQ(ProcessDynamic(InstantQuest).QuestType, CollectSoftFromField);  // there is no robot
  SetHistory({{CollectSoftFromField, 0}});
  EXPECT_EQ(ProcessDynamic(FillerQuest).QuestType, CollectSoft);
  SetHistory({{UpgradeRobot, 0}});
  EXPECT_EQ(ProcessDynamic(InstantQuest).QuestType, HireManager);
  SetHistory({{UpgradeRobot, 0}, {HireManager, 0}});
  EXPECT_EQ(ProcessDynamic(InstantQuest).QuestType, CollectSoftFromField);
  Defs.FarmQuestGeneratorInfo.NotRepeatLength = 4;
  SetHistory({{UpgradeField, 0}, {UpgradeAnyField, 0}, {UpgradeTruck, 0}, {UpgradeConveyor, 0}});
  EXPECT_EQ(ProcessDynamic(RegularQuest).QuestType, CollectSoftFromField);
  EXPECT_EQ(Process(Quest(InstantQuest, 1)).BalanceProgress, 100);
  EXPECT_EQ(TakeErrors().size(), 5U);
}

TEST_F(FarmQuestsProcessorTest, RobotsAreToBeUpgradedAsFarAsTheMetaCurrencyGoes) {
  for (int meta : {100, 100, 100, 300}) RobotRules.Levels.push_back({.Meta = meta});  // five levels
  Open(2);
  AddRobot("Bolo", 1);
  AddRobot("Roka", 3);
  EXPECT_EQ(ProcessDynamic(UpgradeRobot).QuestType, CollectSoftFromField);
  EXPECT_EQ(ProcessDynamic(SetRobotOnFieldWithLevel).QuestType, CollectSoftFromField);
  MetaSoft().AddMetaSoft(330);  // two thirds of it are 219
  EXPECT_EQ(ProcessDynamic(UpgradeRobot).Target, 2);
  MetaSoft().AddMetaSoft(900);  // 819: the first one to the top for 600, then one level of the other one
  EXPECT_EQ(ProcessDynamic(UpgradeRobot).Target, 5);

  FarmQuestState state = ProcessDynamic(SetRobotOnFieldWithLevel);
  EXPECT_EQ(std::tuple(state.QuestType, state.FieldIndex, state.RobotLevel, state.Target),
            std::tuple(SetRobotOnFieldWithLevel, 0, 4, 1));
  for (int field : {0, 1}) {
    std::string name = "Maxi" + std::to_string(field);
    AddRobot(name, 5);
    EXPECT_EQ(ProcessDynamic(SetRobotOnFieldWithLevel).FieldIndex, field);
    Progress().TrySetRobot(Level, field, name);
  }
  EXPECT_EQ(ProcessDynamic(SetRobotOnFieldWithLevel).QuestType, CollectSoftFromField);
}

TEST_F(FarmQuestsProcessorTest, TheMoneyIsSharedOutAndTheRestKept) {
  Open(1);
  Soft().AddSoft(Level, 1000);
  LevelInfo().Quests = {Quest(SpendSoft, 5), Quest(UpgradeField, 5, "wheat"), Quest(CollectSoft, 5)};
  FarmQuestsProcessor processor(*Info, Player<MetaController>(), Queue);
  processor.TryProcessQuests({});
  EXPECT_EQ(Shared().BaseReservedMoney, 0);
  processor.TryProcessQuests({{Road, 0}});
  EXPECT_EQ(Shared().SoftForQuest, 1000);
  EXPECT_FLOAT_EQ(Shared().MissedTimeSec, 100);  // in which the farm earns as much
  processor.TryProcessQuests({{Road, 1}, {Road, 2}});
  EXPECT_EQ(Shared().SoftForQuest, 1000);  // half of 2000
  EXPECT_EQ(Shared().BaseReservedMoney, 1000);
  Soft().AddSoft(Level, 10'000'000);
  processor.TryProcessQuests({{Road, 0}});
  EXPECT_EQ(Shared().MissedTimeSec, FarmQuestsProcessor::MaxMissedSec);
}

}  // namespace
}  // namespace Verdalis
