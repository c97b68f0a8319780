#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using enum BoosterType;
using testing::ElementsAre;
using testing::IsEmpty;

struct BoostersManagerTest : FarmTest {
  BoostersManagerTest() {
    Enter();
    for (BoosterType type : {Income, Price, InstantConveyor, QuestSkip, TimeSkip}) Storage().TryAddBooster(type, 1);
  }
  static BoostersController& Storage() { return Player<BoostersController>(); }
  static std::vector<BoosterType> Waiting() {
    std::vector<BoosterType> waiting;
    for (const SuspendedBoosterState& each : Storage().SuspendedBoosters()) waiting.push_back(each.Type);
    return waiting;
  }
};

TEST_F(BoostersManagerTest, SkipsAreConfirmedAndLightningOnItsFirstTimeAndTheOthersStartAtOnce) {
  Scene->BoostersManager().ProcessBooster(Price);
  EXPECT_TRUE(Storage().IsBoosterActive(Price));
  EXPECT_THAT(WhatWasAsked(), IsEmpty());
  Scene->BoostersManager().ProcessBooster(TimeSkip);
  EXPECT_THAT(WhatWasAsked(), ElementsAre("TimeSkip"));
  Scene->BoostersManager().ProcessBooster(InstantConveyor);
  EXPECT_THAT(WhatWasAsked(), ElementsAre("InstantConveyor"));
  EXPECT_FALSE(Storage().IsBoosterActive(InstantConveyor));
  Activate(InstantTruck);
  Progress().SetCurLevelId(NextLevel);  // it has ended
  Restart();
  Storage().TryAddBooster(InstantTruck, 1);
  Scene->BoostersManager().ProcessBooster(InstantTruck);
  EXPECT_THAT(WhatWasAsked(), IsEmpty()) << "he knows it";
  EXPECT_TRUE(Storage().IsBoosterActive(InstantTruck));
}

TEST_F(BoostersManagerTest, SeveralAreUsedOneAfterTheOtherSkipsFirst) {
  Scene->BoostersManager().ProcessBoosters({Income, InstantConveyor, QuestSkip, Price});
  EXPECT_THAT(WhatWasAsked(), ElementsAre("QuestSkip"));
  EXPECT_THAT(Waiting(), ElementsAre(QuestSkip, InstantConveyor, Income, Price));
  Scene->BoostersManager().ProcessBoosters({TimeSkip});  // while the first window is open
  EXPECT_THAT(WhatWasAsked(), IsEmpty());
  WhenConfirmationHidden();
  EXPECT_THAT(WhatWasAsked(), ElementsAre("TimeSkip"));
  EXPECT_THAT(Waiting(), ElementsAre(TimeSkip));
  for (BoosterType type : {Income, InstantConveyor, Price}) EXPECT_TRUE(Storage().IsBoosterActive(type));
  WhenConfirmationHidden();
  EXPECT_THAT(Waiting(), IsEmpty());
}

TEST_F(BoostersManagerTest, OneThatCouldntBeAskedForComesWithTheNextLevel) {
  HasRoomForWindows = false;
  Scene->BoostersManager().ProcessBoosters({QuestSkip, Income});
  WhatWasAsked();
  // The window of a booster that the player has chosen says nothing about one that waits.
  HasRoomForWindows = true;
  Scene->BoostersManager().ProcessBooster(TimeSkip);
  EXPECT_FALSE(WhenConfirmationHidden);
  EXPECT_THAT(Waiting(), ElementsAre(QuestSkip, Income));
  WhatWasAsked();
  Enter();
  EXPECT_THAT(WhatWasAsked(), ElementsAre("QuestSkip"));
}

TEST_F(BoostersManagerTest, ASkipWorksAsOftenAsThePlayerHasOne) {
  LevelInfo().Quests = {Quest(QuestType::UpgradeTruck, 9), Quest(QuestType::UpgradeTruck, 9)};
  Open(3);
  Enter();
  EXPECT_TRUE(Scene->BoostersManager().TrySkipQuest({Road, 0}));
  EXPECT_FALSE(Scene->BoostersManager().TrySkipQuest({Road, 1}));
  EXPECT_THAT(Scene->FarmQuestsManager().GetActiveQuestsIndexes(), ElementsAre(GlobalQuestIndex{Road, 1}));
  EXPECT_EQ(Hard().Hard(), 1);
  EXPECT_TRUE(Scene->BoostersManager().TrySkipTime(70));
  EXPECT_FALSE(Scene->BoostersManager().TrySkipTime(70));
  EXPECT_EQ(Money(), 70);
  EXPECT_EQ(TakeErrors().size(), 2U);
}

// How many more of each kind are of use, and whether one can be used now.
TEST_F(BoostersManagerTest, OnlyWhatStillHasSomethingToDoIsOfUse) {
  LevelInfo().Quests = {Quest(QuestType::UpgradeTruck, 9), Quest(QuestType::UpgradeTruck, 10)};
  Farm.FarmInfo.Regions[0].Levels[1].Quests = LevelInfo().Quests;
  Open(3);
  Enter();
  const auto use = [&] {
    std::string text;
    for (BoosterType each : {Delivery, InstantTruck, TimeSkip, LevelSkip, QuestSkip}) {
      const int usable = Storage().GetUsableAmount(each);
      text += (usable > 99 ? "*" : engine::Print(usable)) + (Storage().CanUse(each) ? "! " : " ");
    }
    return text;
  };
  const auto reach = [&](int quest) {
    Progress().GetQuestState(Progress().CurLevelId(), {Road, quest})->Progress = 99;
    return GlobalQuestIndex{Road, quest};
  };
  EXPECT_EQ(use(), "1 2! *! 2! *! ");
  const GlobalQuestIndex first = reach(0);
  EXPECT_EQ(use(), "1 2! *! 2! * ") << "it waits for its reward";
  EXPECT_TRUE(Scene->FarmQuestsManager().TryEndQuest(first, true, nullptr));
  Activate(InstantTruck);
  EXPECT_EQ(use(), "1 1 *! 2! *! ") << "one truck is enough";
  const GlobalQuestIndex last = reach(1);
  EXPECT_EQ(use(), "1 1 * 1 * ") << "only the reward is left";
  EXPECT_FALSE(Scene->BoostersManager().TrySkipLevel() || Scene->BoostersManager().TrySkipTime(70));
  EXPECT_TRUE(Scene->FarmQuestsManager().TryEndQuest(last, true, nullptr));
  EXPECT_TRUE(Scene->TryEndLevel(nullptr));
  EXPECT_EQ(use(), "1! 1 * 1 1 ") << "before the last level: there are two quests, and one skip is his";
  Enter();
  EXPECT_FALSE(Storage().CanUse(LevelSkip) || Storage().CanUse(QuestSkip)) << "no field is open yet";
  for (int field = 0; field < 3; ++field) Progress().TryOpenField(NextLevel, field);
  Enter();
  EXPECT_EQ(use(), "0 1! *! 1! 1! ");
  Scene->FarmQuestsManager().EndAllQuestsOnLevel();
  EXPECT_EQ(use(), "0 0 0 0 0 ") << "only the fair is left";
}

}  // namespace
}  // namespace Verdalis
