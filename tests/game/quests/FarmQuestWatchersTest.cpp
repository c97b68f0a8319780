#include "game/events/FarmEvents.h"
#include "game/events/QuestEvents.h"
#include "game/quests/QuestWatchers.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using enum QuestType;
using testing::ElementsAre;
using testing::IsEmpty;

struct FarmQuestWatchersTest : FarmTest {
  std::vector<std::string> Told;  // "progress" and "completed"
  std::shared_ptr<FarmQuestState> State;
  std::shared_ptr<BaseFarmQuestWatcher> Watcher;

  FarmQuestWatchersTest() {
    VQ::EventManager::Subscribe<Events::QuestProgressAdded>(this, {this, &FarmQuestWatchersTest::OnProgress});
    VQ::EventManager::Subscribe<Events::QuestCompleted>(this, {this, &FarmQuestWatchersTest::OnCompleted});
    LevelInfo().Quests = {Quest(CollectSoft, 1)};
  }
  ~FarmQuestWatchersTest() override { Watcher.reset(); }

  void Watch(QuestType type, int target, int field = 0, int robotLevel = 0) {
    if (Watcher) Watcher->Deinit();
    State = std::make_shared<FarmQuestState>(GlobalQuestIndex{Road, 0});
    State->QuestType = type;
    State->Target = target;
    State->BalanceTarget = target;
    State->FieldIndex = field;
    State->RobotLevel = robotLevel;
    Watcher = FarmQuestWatcherFactory::CreateQuestWatcher(State, *Info);
  }
  void OnProgress(const Events::QuestProgressAdded&) { Told.emplace_back("progress"); }
  void OnCompleted(const Events::QuestCompleted&) { Told.emplace_back("completed"); }
  std::vector<std::string> WhatWasTold() { return std::exchange(Told, {}); }
};

TEST_F(FarmQuestWatchersTest, MoneyIsCountedWhenItComesOrGoes) {
  Watch(CollectSoft, 1000);
  Soft().AddSoft(Level, 50);
  Soft().SubSoft(Level, 30);
  Soft().AddSoft(Level, 20);
  Soft().AddSoft(Level, 500, true);  // given by a developer
  Soft().AddSoft({0, 1}, 99);
  EXPECT_EQ(State->BalanceProgress, 70);

  Soft().SubSoft(Level, 10'000);
  Soft().AddSoft(Level, 100);
  Watch(SpendSoft, 1000);
  for (int change : {-40, 20, -30}) change < 0 ? Soft().SubSoft(Level, -change) : Soft().AddSoft(Level, change);
  EXPECT_EQ(State->BalanceProgress, 70);

  Hard().AddHard(30, "free");
  Watch(SpendHard, 100);
  Hard().SubHard(10);
  Hard().AddHard(5, "free");
  Hard().SubHard(20);
  EXPECT_EQ(State->Progress, 30);
}

TEST_F(FarmQuestWatchersTest, ProgressStopsAtTheTargetAndIsToldOnce) {
  Watch(CollectSoft, 100);
  Soft().AddSoft(Level, 60);
  EXPECT_THAT(WhatWasTold(), ElementsAre("progress"));
  Soft().AddSoft(Level, 60);
  EXPECT_THAT(WhatWasTold(), ElementsAre("progress", "completed"));
  EXPECT_EQ(State->BalanceProgress, 100);
  Soft().AddSoft(Level, 60);
  EXPECT_THAT(WhatWasTold(), IsEmpty());

  Watch(CollectSoft, 100);
  Watcher->CompleteQuest();
  EXPECT_THAT(WhatWasTold(), ElementsAre("progress", "completed"));
  Watch(CollectSoft, 100);
  Watcher->Deinit();
  Soft().AddSoft(Level, 60);
  EXPECT_THAT(WhatWasTold(), IsEmpty());
}

TEST_F(FarmQuestWatchersTest, UpgradesCountFromTheFirstLevelOn) {
  GameplayController& gameplay = Progress();
  Open(1);
  Watch(UpgradeField, 9, 1);
  EXPECT_EQ(State->Progress, 0);
  Open(2);
  EXPECT_EQ(State->Progress, 1);
  gameplay.TryUpgradeFieldToLevel(Level, 1, 4);
  gameplay.TryUpgradeFieldToLevel(Level, 0, 7);
  EXPECT_EQ(State->Progress, 5);

  Watch(UpgradeAnyField, 99);
  EXPECT_EQ(State->Progress, 13);
  gameplay.TryUpgradeFieldToLevel(Level, 0, 9);
  EXPECT_EQ(State->Progress, 15);
  Open(3);
  gameplay.TryUpgradeFieldToLevel(Level, 2, 2);
  EXPECT_EQ(State->Progress, 17);

  Watch(UpgradeTruck, 9);
  EXPECT_EQ(State->Progress, 1);
  gameplay.TryUpgradeTruckToLevel(Level, 3);
  EXPECT_EQ(State->Progress, 4);
  Watch(UpgradeConveyor, 3);
  gameplay.TryUpgradeConveyorsToLevel(Level, 3);
  EXPECT_EQ(State->Progress, 3);

  Watch(BuyFields, 9);  // of an old save
  EXPECT_EQ(State->Progress, 3);
}

TEST_F(FarmQuestWatchersTest, RobotsCountWhereTheyWork) {
  GameplayController& gameplay = Progress();
  for (int level = 0; level < 5; ++level) RobotRules.Levels.push_back({.Meta = 1});
  Open(2);
  AddRobot("Bolo", 1);
  AddRobot("Roka", 3);

  Watch(HireManager, 1, 1);
  gameplay.TrySetRobot(Level, 0, "Bolo");
  gameplay.TrySetRobot(Level, 1, "farmer");
  EXPECT_EQ(State->Progress, 0);
  gameplay.TrySetRobot(Level, 1, "Roka");
  EXPECT_EQ(State->Progress, 1);
  Watch(HireManager, 1, 1);
  EXPECT_EQ(State->Progress, 1);
  WhatWasTold();
  gameplay.TrySetRobot(Level, 1, "Roka");
  EXPECT_THAT(WhatWasTold(), IsEmpty());  // it was completed from the start

  Watch(AutomateAllOpenedFields, 9);
  EXPECT_EQ(State->Progress, 2);
  gameplay.TrySetRobot(Level, 1, "");
  EXPECT_EQ(State->Progress, 1);
  Watch(AutomateAllOpenedFields, 1);
  gameplay.TrySetRobot(Level, 0, "");
  EXPECT_EQ(State->Progress, 1);  // it was reached
  Watcher->Deinit();
  Watcher = FarmQuestWatcherFactory::CreateQuestWatcher(State, *Info);  // at the next start
  EXPECT_EQ(State->Progress, 1);
  gameplay.TrySetRobot(Level, 0, "Bolo");

  Watch(SetRobotOnFieldWithLevel, 1, 0, 2);
  gameplay.TrySetRobot(Level, 0, "Roka");
  EXPECT_EQ(State->Progress, 0);
  gameplay.TrySetRobot(Level, 0, "Bolo");
  Player<RobotsController>().TryUpgradeRobot("Roka", 1);
  EXPECT_EQ(State->Progress, 0);
  Player<RobotsController>().TryUpgradeRobot("Bolo", 1);
  EXPECT_EQ(State->Progress, 1);

  Watch(UpgradeRobot, 9);
  Player<RobotsController>().TryUpgradeRobot("Bolo", 2);
  EXPECT_EQ(State->Progress, 2);
}

TEST_F(FarmQuestWatchersTest, WhatCantBeWatchedIsReported) {
  Watch(CollectHard, 1);
  EXPECT_EQ(Watcher, nullptr);
  Watch(CollectSoftFromField, 10, -1);
  EXPECT_THAT(TakeErrors(), ElementsAre("Can't get watcher for quest type CollectHard",
                                        "Can't find field with type  on level (0, 0)"));
  Watch(CollectSoftFromField, 10, 1);
  VQ::EventManager::Fire(Events::SoftCollected{Level, 0, 5});
  VQ::EventManager::Fire(Events::SoftCollected{Level, 1, 6});
  EXPECT_EQ(State->BalanceProgress, 6);
}

}  // namespace
}  // namespace Verdalis
