#include "framework/xml/XmlNodeExtensions.h"
#include "game/events/BalanceEvents.h"
#include "game/events/MetaEvents.h"
#include "game/state/BalanceController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct BalanceTest : StateTest {
  BalanceController Balance{*this};
  CoreSubBalanceController& Soft = Balance.CoreSoftBalanceController;
  HardSubBalanceController& Hard = Balance.HardBalanceController;
  MetaSubBalanceController& Meta = Balance.MetaBalanceController;
};

TEST_F(BalanceTest, EveryLevelHasItsOwnSoftCurrency) {
  Listen<Events::BalanceSoftChanged, Events::BalanceSoftAdded>();
  LevelId level{0, 2};
  Soft.AddSoft(level, 70);
  EXPECT_THAT(WhatHappened(), ElementsAre("gameplay_level_\u0441oins=70", "BalanceSoftChanged", "BalanceSoftAdded"));
  Soft.AddSoft(level, 30, true);
  EXPECT_EQ(Soft.GetSoft(level), 100);
  EXPECT_EQ(Soft.GetCheatSoft(level), 30);
  EXPECT_EQ(Soft.GetSoft({0, 1}), 0);
  EXPECT_TRUE(Soft.IsEnoughSoft(level, 100));
  EXPECT_FALSE(Soft.IsEnoughSoft(level, 101));

  Soft.SubSoft(level, 50);  // what developers gave is spent first
  EXPECT_EQ(Soft.GetSoft(level), 50);
  EXPECT_EQ(Soft.GetCheatSoft(level), 0);
  Soft.SubSoft(level, 150);
  EXPECT_EQ(Soft.GetSoft(level), 0);
}

TEST_F(BalanceTest, AnInvalidLevelOwnsNothing) {
  Listen<Events::BalanceSoftChanged>();
  Soft.AddSoft(LevelId::Invalid, 5);
  EXPECT_FALSE(Soft.IsEnoughSoft(LevelId::Invalid, 0));
  EXPECT_THAT(Happened, IsEmpty());
  EXPECT_THAT(TakeErrors(), ElementsAre("LevelId is invalid", "LevelId is invalid"));
  EXPECT_EQ(SavedBy(Balance).find("<level"), std::string::npos);
}

TEST_F(BalanceTest, HardCurrencyIsSavedBeforeItIsTold) {
  Listen<Events::BalanceHardChanged, Events::BalanceHardAdded>();
  Hard.AddHard(15, "free");
  EXPECT_THAT(WhatHappened(), ElementsAre("hard_currency=15", "save", "BalanceHardChanged", "BalanceHardAdded"));
  Hard.SubHard(20);
  EXPECT_THAT(WhatHappened(), ElementsAre("hard_currency=0", "save", "BalanceHardChanged"));
  EXPECT_EQ(Hard.MaxHardValue(), 15);
  Hard.AddHard(-1, "free");
  EXPECT_THAT(WhatHappened(), IsEmpty());
  Hard.AddHard(3, "free");
  EXPECT_EQ(*Hard.HardCurrencyDistribution().Find("free"), 18);
  Hard.ResetDistribution();
  EXPECT_EQ(SavedBy(Balance).find("collected_hard_distribution"), std::string::npos);
  EXPECT_THAT(TakeErrors(), ElementsAre("Adding negative hard currency value: -1"));
}

TEST_F(BalanceTest, HardCurrencyNeverTurnsNegative) {
  Hard.AddHard(INT_MAX - 1, "purchase");
  Hard.AddHard(5, "purchase");
  EXPECT_EQ(Hard.Hard(), INT_MAX);
  EXPECT_EQ(Hard.MaxHardValue(), INT_MAX);
  EXPECT_EQ(*Hard.HardCurrencyDistribution().Find("purchase"), INT_MAX);
}

TEST_F(BalanceTest, MetaCurrencyIsTakenWholeOrNotAtAll) {
  Listen<Events::Meta::MetaSoftSpent, Events::Meta::MetaSoftChanged>();
  Meta.AddMetaSoft(10);
  EXPECT_THAT(WhatHappened(), ElementsAre("MetaSoftChanged"));
  EXPECT_FALSE(Meta.TrySubMetaSoft(11, "merge"));
  EXPECT_THAT(WhatHappened(), IsEmpty());
  EXPECT_TRUE(Meta.TrySubMetaSoft(10, "merge"));
  EXPECT_THAT(WhatHappened(), ElementsAre("MetaSoftSpent", "MetaSoftChanged"));
  EXPECT_EQ(Meta.MetaSoft(), 0);
}

TEST_F(BalanceTest, IsSavedToTheLastCoin) {
  Soft.AddSoft({1, 3}, 123456789);
  Soft.AddSoft({0, 0}, 5, true);
  Hard.AddHard(7, "ad");
  Hard.SubHard(3);
  Meta.AddMetaSoft(1234567);
  std::string save = SavedBy(Balance);
  EXPECT_EQ(save, R"xml(<save hard="4" max_hard="7" meta_soft="1234567">)xml"
                  R"xml(<level name="(1, 3)" soft="123456789" cheatSoft="0"/>)xml"
                  R"xml(<level name="(0, 0)" soft="5" cheatSoft="5"/>)xml"
                  R"xml(<collected_hard_distribution name="ad" value="7"/></save>)xml");
  BalanceController loaded(*this);
  LoadInto(loaded, save);
  EXPECT_EQ(SavedBy(loaded), save);
}

TEST_F(BalanceTest, ReadsWhatOlderSavesHave) {
  LoadInto(Balance, R"(<save hard="9"><level name="old one" soft="1.5K"/></save>)");
  EXPECT_EQ(Hard.MaxHardValue(), 9);
  EXPECT_NE(SavedBy(Balance).find(R"(<level name="old one" soft="1500")"), std::string::npos);
  EXPECT_THROW(LoadInto(Balance, "<save><level soft='1'/></save>"), VQ::InvalidOperationException);
}

}  // namespace
}  // namespace Verdalis
