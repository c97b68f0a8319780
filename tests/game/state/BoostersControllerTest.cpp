#include "game/events/FarmEvents.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/state/GameplayController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct BoostersTest : StateTest {
  GameplayController Gameplay{*this, Farm, Defs};
  BoostersController Boosters{*this, Defs, Gameplay};

  BoostersTest() {
    DefsConfig& config = Configs.Edit<DefsConfig>();
    config.IncomeBooster.Multiplier = 3;
    config.SuperBarnBoosterInfo.BoosterMult = 2;
    Defs.Init();
  }
};

TEST_F(BoostersTest, TheFirstOneUnlocksThePanel) {
  Listen<Events::BoosterAdded>();
  EXPECT_TRUE(Boosters.TryAddBooster(BoosterType::Delivery, 2));
  EXPECT_THAT(WhatHappened(), ElementsAre("save", "BoosterAdded"));
  EXPECT_TRUE(Boosters.TryAddBooster(BoosterType::Delivery, 1));
  EXPECT_THAT(WhatHappened(), ElementsAre("BoosterAdded"));
  EXPECT_EQ(Boosters.GetBoosterAmount(BoosterType::Delivery), 3);

  EXPECT_FALSE(Boosters.TryAddBooster(BoosterType::Delivery, 0));
  EXPECT_FALSE(Boosters.TryAddBooster(BoosterType::Unknown, 1));
  EXPECT_THAT(TakeErrors(), ElementsAre("Can't add 0 of fast_robots booster: invalid conditions",
                                        "Not found state for booster Unknown"));
}

TEST_F(BoostersTest, OneRunsUntilTheLevelChanges) {
  Listen<Events::BoosterActivated, Events::BarnBoosterActivated>();
  EXPECT_FALSE(Boosters.TryActivateBooster(BoosterType::Income));
  Boosters.TryAddBooster(BoosterType::Income, 2);
  Boosters.TryAddBooster(BoosterType::TimeSkip, 1);
  WhatHappened();
  EXPECT_TRUE(Boosters.TryActivateBooster(BoosterType::Income));
  EXPECT_THAT(WhatHappened(), ElementsAre("boost_extra_income_in_storage=1", "save", "BoosterActivated"));
  EXPECT_FALSE(Boosters.TryActivateBooster(BoosterType::Income));
  EXPECT_THAT(WhatHappened(), IsEmpty());
  EXPECT_EQ(Boosters.CurMultiplier(), 3);

  EXPECT_TRUE(Boosters.TryActiveBarnBooster());
  EXPECT_THAT(WhatHappened(), ElementsAre("super_barn=True", "BarnBoosterActivated", "save"));
  EXPECT_FALSE(Boosters.TryActiveBarnBooster());
  EXPECT_EQ(Boosters.CurMultiplier(), 6);

  EXPECT_TRUE(Boosters.TryActivateBooster(BoosterType::TimeSkip, true));
  EXPECT_FALSE(Boosters.IsBoosterActive(BoosterType::TimeSkip));
  EXPECT_EQ(Boosters.GetBoosterAmount(BoosterType::TimeSkip), 0);

  VQ::EventManager::Fire(Events::CurLevelChanged{{0, 1}});
  EXPECT_EQ(Boosters.CurMultiplier(), 2);
  EXPECT_EQ(Boosters.GetBoosterAmount(BoosterType::Income), 1);
  EXPECT_EQ(TakeErrors().size(), 2U);  // one for each refusal
}

TEST_F(BoostersTest, SuspendedOnesWaitInTheirOrder) {
  for (BoosterType type : {BoosterType::QuestSkip, BoosterType::Unknown, BoosterType::TimeSkip})
    Boosters.AddSuspendedBooster(type);
  std::string save = SavedBy(Boosters);
  LoadInto(Boosters, save);
  EXPECT_EQ(SavedBy(Boosters), save);
  EXPECT_EQ(Boosters.PeekSuspendedBooster(), BoosterType::QuestSkip);
  Boosters.RemoveTopSuspendedBooster();
  EXPECT_EQ(Boosters.PeekSuspendedBooster(), BoosterType::TimeSkip);
  Boosters.RemoveTopSuspendedBooster();
  Boosters.RemoveTopSuspendedBooster();
  EXPECT_EQ(Boosters.PeekSuspendedBooster(), BoosterType::Unknown);
}

TEST_F(BoostersTest, AnUnreadableRecordHidesNoOther) {
  LoadInto(Boosters, R"(<save ingame_boosters_unlocked="true">
      <boosters_state booster_type="Incme" stored_boosters="9"/>
      <boosters_state booster_type="Income" stored_boosters="4" enabled="true"/>
      <boosters_state booster_type="Income" stored_boosters="1"/></save>)");
  EXPECT_EQ(Boosters.GetBoosterAmount(BoosterType::Income), 4);
  EXPECT_EQ(Boosters.GetBoosterAmount(BoosterType::Price), 0);
  EXPECT_EQ(Boosters.CurMultiplier(), 3);
  EXPECT_NE(SavedBy(Boosters).find(R"(stored_boosters="9")"), std::string::npos);
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("'Incme'")));
}

TEST_F(BoostersTest, ReportsCallThemByOldNames) {
  EXPECT_EQ(Boosters.GetBoosterName(BoosterType::Price), "cheaper_update");
  EXPECT_EQ(BoosterTypeGroups::GetBoosterName(BoosterType::Price), "cheaper_update_booster");
  EXPECT_EQ(BoosterTypeGroups::GetAnalyticsBoosterName(BoosterType::Price), "boost_cheaper_update");
  EXPECT_EQ(BoosterTypeGroups::GetAnalyticsBoosterName(BoosterType::QuestSkip), "QuestSkip");
  EXPECT_EQ(BoosterTypeGroups::GetBoosterName(BoosterType::Unknown), "Unknown");
}

}  // namespace
}  // namespace Verdalis
