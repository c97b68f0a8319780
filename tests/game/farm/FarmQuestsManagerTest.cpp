#include "game/events/QuestEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/farm/FarmNeighbours.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/state/InAppTimeController.h"
#include "game/state/RewardCollector.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using enum QuestType;
using testing::ElementsAre;
using testing::IsEmpty;

struct FarmQuestsManagerTest : FarmTest {
  std::unique_ptr<RewardCollector> Collector;
  std::unique_ptr<FarmQuestsManager> Quests;

  ~FarmQuestsManagerTest() override { Quests.reset(); }

  void StartQuests() {
    Quests.reset();
    Collector = std::make_unique<RewardCollector>(GameState::Instance());
    Quests = std::make_unique<FarmQuestsManager>(Progress(), *Info, Player<MetaController>(), *Collector,
                                                 Player<InAppTimeController>(), *this, *this);
  }
  void SetQuests(std::vector<FarmQuestInfo> ofSecondField, std::vector<FarmQuestInfo> ofRoad) {
    LevelInfo().Fields[1].Quests = std::move(ofSecondField);
    LevelInfo().Quests = std::move(ofRoad);
  }
  void SendQuestAnalytics(int left, int completed, const GlobalQuestIndex&, bool boosterUsed) override {
    Asked.push_back(engine::Format("{0} left, {1} completed", left, completed) + (boosterUsed ? ", skipped" : ""));
  }
  void ShowReward(const RewardInfo& reward, const engine::Object*) override {
    Asked.push_back(engine::Format("{0} fly", reward.Hard));
  }
};

TEST_F(FarmQuestsManagerTest, QuestsFollowEachOtherFieldByFieldAndThenOnTheRoad) {
  SetQuests({Quest(CollectSoft, 10), Quest(UpgradeTruck, 2)}, {Quest(UpgradeConveyor, 2)});
  StartQuests();
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), IsEmpty());  // the first field has none
  Open(1);
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), ElementsAre(GlobalQuestIndex{Field(1), 0}));
  EXPECT_FALSE(Quests->TryEndQuest({Field(1), 0}, false, nullptr));
  Soft().AddSoft(Level, 10);
  EXPECT_TRUE(Quests->TryEndQuest({Field(1), 0}, false, nullptr));
  EXPECT_THAT(WhatWasAsked(), ElementsAre("1 fly", "2 left, 1 completed"));
  EXPECT_FALSE(Quests->TryEndQuest({Field(1), 0}, false, nullptr));
  EXPECT_EQ(Hard().Hard(), 1);

  StartQuests();  // as after a restart
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), ElementsAre(GlobalQuestIndex{Field(1), 1}));
  Progress().TryUpgradeTruckToLevel(Level, 1);
  EXPECT_TRUE(Quests->TryEndQuest({Field(1), 1}, true, nullptr));
  EXPECT_THAT(WhatWasAsked(), ElementsAre("1 left, 2 completed"));
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), IsEmpty());
  Open(3);
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), ElementsAre(GlobalQuestIndex{Road, 0}));
}

TEST_F(FarmQuestsManagerTest, ABoosterEndsAQuestWithoutProgress) {
  SetQuests({}, {Quest(UpgradeTruck, 9), Quest(UpgradeTruck, 9)});
  Open(3);
  StartQuests();
  Quests->QuestSkipIndex = {Road, 0};
  Quests->EndQuest({Road, 0});
  EXPECT_THAT(WhatWasAsked(), ElementsAre("1 fly", "1 left, 1 completed, skipped"));
  Quests->EndQuest({Road, 0});
  EXPECT_THAT(WhatWasAsked(), IsEmpty());
}

TEST_F(FarmQuestsManagerTest, AFieldThatOpensEndsItsQuest) {
  SetQuests({Quest(UpgradeTruck, 9)}, {});
  LevelInfo().Fields[2].Quests = {Quest(UpgradeTruck, 9)};
  Open(1);
  StartQuests();
  Open(2);
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), ElementsAre(GlobalQuestIndex{Field(2), 0}));
}

TEST_F(FarmQuestsManagerTest, AllQuestsOfALevelCanBeEnded) {
  SetQuests({}, {Quest(UpgradeTruck, 9), Quest(SpendSoft, 1), Quest(CollectSoft, 9), Quest(UpgradeRobot, 1)});
  Open(3);
  StartQuests();
  Quests->EndAllQuestsOnLevel();
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), IsEmpty());
  EXPECT_EQ(Info->GetEndedQuestsNum(), 4);
  EXPECT_EQ(Hard().Hard(), 4);
}

TEST_F(FarmQuestsManagerTest, AQuestWaitsUntilItsRobotCanBeMade) {
  FarmQuestInfo quest = Quest(CollectSoft, 10);
  auto reward = std::make_shared<RewardInfo>();
  reward->RandomRobotInfos.push_back({.Amount = 1, .Level = 2});
  quest.RewardInfo = reward;
  SetQuests({quest}, {});
  StartQuests();
  Open(1);
  Soft().AddSoft(Level, 10);
  EXPECT_FALSE(Quests->TryEndQuest({Field(1), 0}, false, nullptr)) << "there is no robot to be had";
  EXPECT_THAT(Quests->GetActiveQuestsIndexes(), ElementsAre(GlobalQuestIndex{Field(1), 0}));
  Player<RobotsController>().ReturnNameToNameList("Timu");
  EXPECT_TRUE(Quests->TryEndQuest({Field(1), 0}, false, nullptr));
  EXPECT_TRUE(Player<RobotsController>().HasRobot("Timu"));
}

TEST_F(FarmQuestsManagerTest, AQuestThatCantEndHoldsNothingUp) {
  SetQuests({}, {Quest(UpgradeTruck, 9)});
  Open(3);
  StartQuests();
  Info->GetQuestState({Road, 0})->IsProcessed = false;
  Quests->EndAllQuestsOnLevel();
  EXPECT_EQ(TakeErrors().back(), "Can't end quest Road -1 0");
  EXPECT_EQ(Hard().Hard(), 0);
}

// Ends each quest as soon as it hears of it.
template <class Event>
struct Impatient : engine::Living {
  std::unique_ptr<FarmQuestsManager>& Quests;
  explicit Impatient(std::unique_ptr<FarmQuestsManager>& quests) : Quests(quests) {
    VQ::EventManager::Subscribe<Event>(this, {this, &Impatient::On});
  }
  void On(const Event& event) { Quests->TryEndQuest(event.QuestIndex, true, nullptr); }
};

// Then the watcher goes while it speaks, or even while it is being made.
template <class Event>
void ExpectQuestsToEndWithin(FarmQuestsManagerTest& test) {
  test.SetQuests({}, {test.Quest(CollectSoft, 9), test.Quest(UpgradeTruck, 1), test.Quest(UpgradeConveyor, 1),
                      test.Quest(UpgradeTruck, 2)});
  test.Open(3);
  test.StartQuests();
  Impatient<Event> impatient(test.Quests);
  test.Soft().AddSoft(test.Level, 9);  // the next two are completed from the start
  EXPECT_THAT(test.Quests->GetActiveQuestsIndexes(), ElementsAre(GlobalQuestIndex{test.Road, 3}));
  EXPECT_EQ(test.Hard().Hard(), 3);
  test.Progress().TryUpgradeTruckToLevel(test.Level, 1);
  EXPECT_THAT(test.Quests->GetActiveQuestsIndexes(), IsEmpty());
}

TEST_F(FarmQuestsManagerTest, AQuestMayEndWithinItsCompletion) {
  ExpectQuestsToEndWithin<Events::QuestCompleted>(*this);
}
TEST_F(FarmQuestsManagerTest, AQuestMayEndWithinItsProgress) {
  ExpectQuestsToEndWithin<Events::QuestProgressAdded>(*this);
}

TEST_F(FarmQuestsManagerTest, HalfOfTheQuestsIsACueForTutorials) {
  struct Listener : engine::Living {
    int Heard = 0;
    void OnHalf() { ++Heard; }
  } listener;
  VQ::EventManager::Subscribe<Events::Tutorials::TutorialHalfQuestsPassed>(&listener, {&listener, &Listener::OnHalf});
  SetQuests({}, std::vector(3, Quest(UpgradeTruck, 1)));
  Open(3);
  StartQuests();
  for (int heard : {0, 1, 1}) {
    Quests->EndAllCompletedQuests();
    EXPECT_EQ(listener.Heard, heard);
  }
  VQ::EventManager::Fire(Events::QuestEnded{{0, 1}, {Road, 0}});
  EXPECT_EQ(listener.Heard, 1);
}

TEST_F(FarmQuestsManagerTest, ARewardIsSavedWithTheEndOfItsQuest) {
  SetQuests({}, {Quest(UpgradeTruck, 1)});
  Open(3);
  StartQuests();
  EXPECT_TRUE(Quests->TryEndQuest({Road, 0}, true, nullptr));
  Frame();
  Quests.reset();
  Start();  // from the save
  EXPECT_EQ(Hard().Hard(), 1);
  EXPECT_TRUE(Info->IsQuestEnded({Road, 0}));
}

}  // namespace
}  // namespace Verdalis
