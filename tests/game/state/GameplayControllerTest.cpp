#include "framework/scenes/EngineContext.h"
#include "game/events/FarmEvents.h"
#include "game/events/QuestEvents.h"
#include "game/events/RobotEvents.h"
#include "game/state/GameplayController.h"
#include "game/state/InAppTimeController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// One region of six levels. Each has three fields, the second with a quest, and a quest of the road.
struct GameplayTest : StateTest {
  GameplayController Gameplay{*this, Farm, Defs};
  const LevelId First{0, 0};
  const GlobalQuestIndex FieldQuest{{QuestGroup::Field, 1}, 0}, RoadQuest{{QuestGroup::Road, -1}, 0};

  GameplayTest() {
    FarmRegionInfo& region = Configs.Edit<FarmConfig>().FarmInfo.Regions.emplace_back();
    region.Levels.resize(6);
    for (int index = 0; FarmLevelInfo & level : region.Levels) {
      level.LevelId = {0, index++};
      level.Fields.resize(3);
      level.Fields[1].Quests.resize(1);
      level.Quests.resize(1);
    }
    Configs.Edit<DefsConfig>().CommonInfo.SavePeriod = VQ::TimeDelta::FromSec(1);
    Farm.Init();
    Defs.Init();
  }

  void Complete(const GlobalQuestIndex& quest) {
    std::shared_ptr<FarmQuestState> state = Gameplay.GetQuestState(First, quest);
    state->QuestType = QuestType::UpgradeAnyField;
    state->IsProcessed = true;
    state->Progress = state->Target = 3;
  }
};

TEST_F(GameplayTest, FieldsOpenInTheirOrder) {
  Listen<Events::FieldOpened>();
  EXPECT_FALSE(Gameplay.TryOpenField(First, 1));
  EXPECT_TRUE(Gameplay.TryOpenField(First, 0));
  EXPECT_THAT(WhatHappened(), ElementsAre("FieldOpened", "save"));
  EXPECT_FALSE(Gameplay.TryOpenField(First, 0));
  EXPECT_TRUE(Gameplay.TryOpenField(First, 1));
  EXPECT_FALSE(Gameplay.TryOpenField(First, 3));
  EXPECT_EQ(Gameplay.GetFieldUpgradeLevel(First, 1), 0);
  EXPECT_EQ(Gameplay.GetFieldUpgradeLevel(First, 2), -1);
  EXPECT_THAT(TakeErrors(), ElementsAre("Opening field 1 when previous fields aren't opened yet, level: (0, 0)",
                                        "There's no field 3 on level (0, 0)"));
}

TEST_F(GameplayTest, UpgradesOnlyGoUpAndAreSavedBeforeTheyAreTold) {
  Listen<Events::FieldUpgraded, Events::TruckUpgraded, Events::ConveyorsUpgraded>();
  EXPECT_FALSE(Gameplay.TryUpgradeFieldToLevel(First, 0, 1));  // closed
  Gameplay.TryOpenField(First, 0);
  WhatHappened();
  EXPECT_TRUE(Gameplay.TryUpgradeFieldToLevel(First, 0, 3));
  EXPECT_TRUE(Gameplay.TryUpgradeTruckToLevel(First, 2));
  EXPECT_TRUE(Gameplay.TryUpgradeConveyorsToLevel(First, 1));
  EXPECT_THAT(WhatHappened(),
              ElementsAre("save", "FieldUpgraded", "save", "TruckUpgraded", "save", "ConveyorsUpgraded"));
  EXPECT_FALSE(Gameplay.TryUpgradeFieldToLevel(First, 0, 3));
  EXPECT_FALSE(Gameplay.TryUpgradeTruckToLevel(First, -1));
  EXPECT_FALSE(Gameplay.TryUpgradeTruckToLevel({0, 9}, 4));
  EXPECT_THAT(WhatHappened(), IsEmpty());
  EXPECT_EQ(Gameplay.GetTruckUpgradeLevel(First), 2);
  EXPECT_EQ(TakeErrors().size(), 5U);  // of the refusals
}

TEST_F(GameplayTest, WorkersComeAndGo) {
  struct Listener : engine::Living {
    std::vector<std::string> Placed;
    void OnPlaced(const Events::RobotPlacedOnField& event) {
      Placed.push_back(event.OldRobotName + (event.IsReplaced ? "!" : ""));
    }
  } listener;
  VQ::EventManager::Subscribe<Events::RobotPlacedOnField>(&listener, {&listener, &Listener::OnPlaced});
  Listen<Events::RobotRemovedFromField, Events::RobotPlacedOnArea, Events::RobotRemovedFromArea>();
  EXPECT_FALSE(Gameplay.TrySetRobot(First, 0, "Bolo"));  // not open
  Gameplay.TryOpenField(First, 0);
  EXPECT_TRUE(Gameplay.TrySetRobot(First, 0, "farmer"));
  EXPECT_FALSE(Gameplay.IsFieldAutomated(First, 0));
  EXPECT_TRUE(Gameplay.TrySetRobot(First, 0, "Bolo"));
  EXPECT_TRUE(Gameplay.IsFieldAutomated(First, 0));
  EXPECT_THAT(listener.Placed, ElementsAre("farmer", "Bolo!"));
  WhatHappened();
  EXPECT_TRUE(Gameplay.TrySetRobot(First, 0, ""));
  EXPECT_TRUE(Gameplay.TrySetRobotOnTruck(First, "Bolo"));
  EXPECT_TRUE(Gameplay.TrySetRobotOnTruck(First, ""));
  EXPECT_THAT(WhatHappened(), ElementsAre("save", "RobotRemovedFromField", "save", "RobotPlacedOnArea", "save",
                                          "RobotRemovedFromArea"));
}

TEST_F(GameplayTest, ALevelEndsWithItsLastQuest) {
  Listen<Events::QuestEnded, Events::CurLevelChanged>();
  Gameplay.StartLevel();
  EXPECT_FALSE(Gameplay.TryEndQuest(First, RoadQuest));
  Complete(RoadQuest);
  EXPECT_TRUE(Gameplay.TryEndQuest(First, RoadQuest));
  EXPECT_FALSE(Gameplay.TryEndQuest(First, RoadQuest));
  EXPECT_THAT(WhatHappened(), ElementsAre("QuestEnded"));
  EXPECT_FALSE(Gameplay.CanEndLevel());
  Gameplay.TryOpenField(First, 0);
  Gameplay.TryOpenField(First, 1);  // its quest needs no reward any more
  EXPECT_EQ(Gameplay.GetEndedQuestsNum(First), 2);
  EXPECT_TRUE(Gameplay.TrySetFairWonState(true));
  WhatHappened();
  EXPECT_TRUE(Gameplay.TryEndLevel());
  EXPECT_THAT(WhatHappened(), ElementsAre("save", "CurLevelChanged", "save"));
  EXPECT_EQ(Gameplay.CurLevelId(), (LevelId{0, 1}));
  EXPECT_TRUE(Gameplay.IsLevelAlreadyPassed(First));
  EXPECT_FALSE(Gameplay.TryEndLevel());

  Gameplay.SetCurLevelId({0, 5});
  EXPECT_TRUE(Gameplay.TryEndLevel(true));
  EXPECT_EQ(Gameplay.CurLevelId(), (LevelId{0, 5}));  // the last one
  Gameplay.StartLevel();
  EXPECT_FALSE(Gameplay.CanEndLevel());

  EXPECT_TRUE(Gameplay.TryResetAllLevels(First));
  EXPECT_FALSE(Gameplay.IsLevelAlreadyPassed(First));
  EXPECT_FALSE(Gameplay.IsFieldOpen(First, 0));
  EXPECT_THAT(TakeErrors(), testing::Each(std::string("Can't end quest: invalid conditions")));
}

TEST_F(GameplayTest, IsSavedFromTimeToTime) {
  Gameplay.PostLoad();
  WhatHappened();
  for (int frame = 0; frame < 25; ++frame) {
    Frame(0.1F);
    Gameplay.Update();
  }
  EXPECT_THAT(WhatHappened(), ElementsAre("save", "save"));
}

TEST_F(GameplayTest, WhatIsMissedWhileTheMapIsOpenIsStillToBePaidOnTheFarm) {
  Gameplay.SetPlayedUntilNow();
  const engine::DateTime left = Time;
  Time = Time + engine::TimeSpan{engine::TimeSpan::PerHour};
  Gameplay.SetIsOnMeta(true);
  Gameplay.SetPlayedUntilNow();
  EXPECT_LT((Gameplay.LastSaveTime() - left).Seconds(), 1);
  Gameplay.SetIsOnMeta(false);
  Gameplay.SetPlayedUntilNow();
  EXPECT_EQ(Gameplay.LastSaveTime(), Time);
}

TEST_F(GameplayTest, ALostLevelIsReplacedByOneBehindTheLastKnown) {
  LoadInto(Gameplay, R"xml(<save cur_level_id="(7, 7)"><level_state name="(0, 0)"/><level_state name="(0, 2)"/>
                               <level_state name="(9, 9)"/></save>)xml");
  EXPECT_EQ(Gameplay.CurLevelId(), (LevelId{0, 4}));
  Gameplay.SetCurLevelId(LevelId::Invalid);
  EXPECT_FALSE(Gameplay.CurLevelPassed());  // nothing breaks
  SavedBy(Gameplay);
}

struct PlayTimeTest : GameplayTest {
  InAppTimeController Timers{*this, Gameplay};

  void Pass(double seconds) { Time = Time + engine::TimeSpan::FromSeconds(seconds); }
};

TEST_F(PlayTimeTest, TimeOnTheMapIsCountedBackOnTheFarm) {
  Pass(10);
  SavedBy(Timers);
  Gameplay.SetIsOnMeta(true);
  Pass(5);
  SavedBy(Timers);
  EXPECT_EQ(Timers.GetInAppTime(TimerName::LevelTime).Sec(), 10);
  EXPECT_EQ(Timers.GetTotalTime(TimerName::LevelTime).Sec(), 15);
  Gameplay.SetIsOnMeta(false);
  std::string save = SavedBy(Timers);
  EXPECT_EQ(Timers.GetInAppTime(TimerName::LevelTime).Sec(), 15);

  Pass(100);  // the game is closed
  LoadInto(Timers, save);
  Timers.ResetTimer(TimerName::LevelQuestTime);
  Pass(1);
  SavedBy(Timers);
  EXPECT_EQ(Timers.GetInAppTime(TimerName::LevelTime).Sec(), 16);
  EXPECT_EQ(Timers.GetInAppTime(TimerName::LevelQuestTime).Sec(), 1);
  EXPECT_EQ(Timers.GetInAppTime("lunch").Sec(), 0);
  EXPECT_THAT(TakeErrors(), ElementsAre("Trying to get time from not registered timer lunch"));
}

TEST_F(PlayTimeTest, AClockThatIsSetBackTakesNothingAway) {
  Pass(10);
  SavedBy(Timers);
  Pass(-60);
  SavedBy(Timers);
  EXPECT_EQ(Timers.GetInAppTime(TimerName::LevelTime).Sec(), 10);
  EXPECT_EQ(Timers.GetTotalTime(TimerName::LevelTime).Sec(), 0);
  EXPECT_EQ(Timers.GetFromAppStartTime().Sec(), 0);
  Pass(5);
  SavedBy(Timers);
  EXPECT_EQ(Timers.GetInAppTime(TimerName::LevelTime).Sec(), 15);
}

TEST_F(PlayTimeTest, OneDayHasPassedOnTheNextDateOnly) {
  EXPECT_FALSE(Timers.PassedOneDay());
  Time = engine::DateTime::Of(2024, 2, 1);
  EXPECT_TRUE(Timers.PassedOneDay());
  Time = engine::DateTime::Of(2024, 2, 2);
  EXPECT_FALSE(Timers.PassedOneDay());
  Time = engine::DateTime::Of(2024, 3, 1);
  EXPECT_FALSE(Timers.PassedOneDay());
}

}  // namespace
}  // namespace Verdalis
