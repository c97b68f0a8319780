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

}  // namespace
}  // namespace Verdalis
