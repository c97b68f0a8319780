#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::pair<int, SoftCurrency> Offer(const UpgradePriceInfo& price) { return {price.Level, price.Price}; }
std::pair<int, SoftCurrency> Offer(int level, int price) { return {level, price}; }

struct FarmInfoProviderTest : FarmTest {
  FarmInfoProviderTest() { SetRisingMachines(); }
  static void SetSoft(int soft) {
    Soft().SubSoft(Level, Money());
    Soft().AddSoft(Level, soft);
  }
};

TEST(DefaultPriceController, PricesAreCeiledPowersOfThousandths) {
  std::vector<SoftCurrency> prices;
  for (int level = 0; level <= 5; ++level) prices.push_back(DefaultPriceController::PriceFormula({100, 1.15F}, level));
  EXPECT_THAT(prices, ElementsAre(100, 115, 133, 153, 175, 202));
  EXPECT_EQ(DefaultPriceController::PriceFormula({100, 1.0005F}, 40), 100);
}

TEST_F(FarmInfoProviderTest, FieldsSellOneLevelOrAllUpToTheNextTier) {
  Open({"farmer"});
  using enum UpgradeSwitchState;
  EXPECT_EQ(Offer(Info->GetFieldUpgradePrice(0, X1)), Offer(1, 115));
  struct {
    int Soft, Level, Price;
  } budgets[] = {{114, 1, 115}, {115, 1, 115}, {300, 2, 248}, {1'000'000, 9, 1935}};
  for (auto [soft, level, price] : budgets) {
    SetSoft(soft);
    EXPECT_EQ(Offer(Info->GetFieldUpgradePrice(0, MAX)), Offer(level, price)) << soft;
  }

  Progress().TryUpgradeFieldToLevel(Level, 0, 20);
  EXPECT_EQ(Info->GetFieldUpgradePrice(0, MAX).Level, -1);  // there is no tier any more
  EXPECT_EQ(Info->GetFieldUpgradePrice(0, X1).Level, 21);
  EXPECT_EQ(Info->GetFieldUpgradePrice(0, 51), SoftCurrency::MinusOne);
  EXPECT_THAT(TakeErrors(), testing::Contains("Invalid field 0 upgrade level: 51"));
}

TEST_F(FarmInfoProviderTest, ThePriceBoosterIsForMachinesOnly) {
  Open({"farmer"});
  using enum UpgradeSwitchState;
  SetSoft(300);
  EXPECT_EQ(Offer(Info->GetTruckUpgradePrice(MAX)), Offer(2, 248));
  Activate(BoosterType::Price);
  EXPECT_EQ(Offer(Info->GetTruckUpgradePrice(X1)), Offer(1, 92));
  EXPECT_EQ(Offer(Info->GetConveyorsUpgradePrice(X1)), Offer(1, 92));
  EXPECT_EQ(Offer(Info->GetFieldUpgradePrice(0, X1)), Offer(1, 115));
  Progress().TryUpgradeTruckToLevel(Level, 20);
  EXPECT_EQ(Info->GetTruckUpgradePrice(MAX).Level, 21);  // without a tier to reach: one level
}

TEST_F(FarmInfoProviderTest, ATierHoldsUntilTheNextOne) {
  Farm.FarmInfo.TruckInfo.Boosts.front().UpgradeLevel = 3;
  for (auto [level, stage] : {std::pair{0, 0}, {3, 0}, {8, 0}, {9, 2}, {40, 2}})
    EXPECT_EQ(Info->GetTruckBoostInfoAtLevel(level)->Stage, stage) << level;
  EXPECT_EQ(Info->GetTruckBoostInfos(3, 9).size(), 1U);
  EXPECT_EQ(Info->GetTruckBoostInfos(2, 8).size(), 1U);
  EXPECT_THAT(Info->GetTruckBoostInfos(9, 50), IsEmpty());
  EXPECT_EQ(Info->GetFieldBoostInfoAtLevel(7, 0), nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre("Invalid field index: 7"));
}

TEST_F(FarmInfoProviderTest, RobotsAddLevelsThatAreNotPaidFor) {
  Open({"farmer"});
  AddRobot("Bob", 1, {{"all_upgrade_while_working", 5, {RobotInstalledPlaceType::Truck}}});
  Progress().TrySetRobotOnTruck(Level, "Bob");
  EXPECT_EQ(Info->GetCurFieldUpgradeLevel(0, true), 5);
  EXPECT_EQ(Info->GetCurFieldUpgradeLevel(1, true), 4);  // closed, which is -1
  EXPECT_EQ(Info->GetCurTruckUpgradeLevel(true), 5);
  EXPECT_EQ(Info->GetFieldUpgradePrice(0, UpgradeSwitchState::X1).Level, 1);
  SetSoft(1'000'000);
  const Machine machines[] = {{AreaType::Field, 0}, {AreaType::Truck}, {AreaType::Conveyor}};
  for (const Machine& each : machines) EXPECT_EQ(Info->GetUpgradePrice(each, UpgradeSwitchState::MAX).Level, 4);
  Progress().TryUpgradeFieldToLevel(Level, 0, 6);
  EXPECT_EQ(Info->GetFieldUpgradePrice(0, UpgradeSwitchState::MAX).Level, 9);  // the robot may leave the last tier
  Progress().TryUpgradeFieldToLevel(Level, 0, 48);
  EXPECT_EQ(Info->GetCurFieldUpgradeLevel(0, true), 49);  // the last one
}

TEST_F(FarmInfoProviderTest, AClosedFieldHidesTheOpenOnesBehindIt) {
  Open({"farmer", "farmer", "farmer"});
  Progress().GetFieldState(Level, 1)->UpgradeLevel = -1;
  EXPECT_TRUE(Info->IsFieldOpen(2));
  EXPECT_EQ(Info->GetOpenFieldsNum(), 1);
}

TEST_F(FarmInfoProviderTest, PlainNumbersCountThroughTheFieldsQuestsAndTheRoads) {
  auto& fields = LevelInfo().Fields;
  fields[1].Quests.resize(2);
  fields[2].Quests.resize(1);
  LevelInfo().Quests.resize(1);
  GlobalQuestIndex expected[] = {{{QuestGroup::Field, 1}, 0},
                                 {{QuestGroup::Field, 1}, 1},
                                 {{QuestGroup::Field, 2}, 0},
                                 {{QuestGroup::Road, -1}, 0}};
  for (int number = 0; number < 4; ++number) EXPECT_EQ(Info->ConvertIntToGlobalQuestIndex(number), expected[number]);
}

TEST_F(FarmInfoProviderTest, WhatIsOpenDependsOnTheLevelsNumber) {
  struct {
    int Index;
    bool IsFirst, HasShop, HasMap;
  } levels[] = {{0, true, false, false}, {1, false, false, false}, {2, false, true, false}, {3, false, true, true}};
  for (auto [index, isFirst, hasShop, hasMap] : levels) {
    Info->SetCurLevelId({0, index});
    EXPECT_EQ(Info->IsFirstLevel(), isFirst) << index;
    EXPECT_EQ(Info->IsShopUnlocked(), hasShop) << index;
    EXPECT_EQ(Info->IsBoostersButtonUnlocked(), hasShop) << index;
    EXPECT_EQ(Info->IsMetaUnlocked(), hasMap) << index;
  }
}

TEST_F(FarmInfoProviderTest, RobotsThatWorkCanNotBeSelected) {
  Open({"Ann", "farmer"});
  AddRobot("Bob");
  AddRobot("Best")->Level = 3;
  AddRobot("truck");
  auto names = [](const RobotsController::RobotStates& robots) {
    std::vector<std::string> all;
    for (const auto& robot : robots) all.push_back(robot->Name);
    return all;
  };
  EXPECT_THAT(names(Info->GetAvailableToSelectRobots()), ElementsAre("Bob", "Best", "truck"));
  EXPECT_THAT(names(Info->GetRobotsForPaddock()), ElementsAre("Best", "Bob"));
}

TEST_F(FarmInfoProviderTest, ARobotsLastLevelHadItsOwnFactor) {
  RobotRules.Levels = {{.BonusIncomeMultiplier = 2}, {.BonusIncomeMultiplier = 3}, {.BonusIncomeMultiplier = 5}};
  AddRobot("Bob")->Level = 3;
  EXPECT_EQ(Info->GetPrevRobotIncomeMult("Bob"), 3);
}

TEST_F(FarmInfoProviderTest, TheTimeWarpIsTheLeastOfFieldsTruckAndConveyors) {
  EXPECT_EQ(Info->GetTimeWarpMoney(Sec(100), false, false), 0);
  EXPECT_EQ(Info->GetTimeWarpMoney(Sec(100), false, true), 250);
  Open({"farmer", "farmer"});
  EXPECT_EQ(Info->GetTimeWarpMoney(Sec(100), false, false), 500);
  EXPECT_EQ(Info->GetTimeWarpMoney(Sec(100), true, true), 250);  // no robot: as if the first field were just open
  EXPECT_EQ(Info->GetTruckTimeWarpMoney(Sec(1000), 10, false), 60000);  // 600 in 2 × 2 × 1.5 s and 2 × 2 s
  EXPECT_EQ(Info->GetConveyorsTimeWarpMoney(Sec(100), 1), 500);
  EXPECT_EQ(Info->GetMinProductivity(Sec(100)), 500);

  Player<BoostersController>().TryActiveBarnBooster();
  EXPECT_EQ(Info->GetConveyorsTimeWarpMoney(Sec(100), 3), 1500);
  EXPECT_EQ(Info->GetTimeWarpMoney(Sec(100), false, false), 500);            // the booster is not for the fields
  EXPECT_EQ(Info->GetTimeWarpMoney(Sec(100), 0, 0, false), 750);             // but for a single one it is
  EXPECT_EQ(Info->GetFieldIncome(Sec(100), 0, 9, false), 10 * 10 * 2 * 25);  // in the time of the field's own level
}

TEST_F(FarmInfoProviderTest, TheBarnSellsWholeLoadsOfWhatItHolds) {
  struct {
    int Limit, Rounds, Money;
    float Time;
  } cases[] = {{39, 0, 0, 0}, {120, 3, 120, 24}, {159, 3, 120, 24}, {100'000, 12, 500, 96}};
  for (auto [limit, rounds, money, time] : cases) {
    TimeWarpInfo warp = Info->GetConveyorsTimeWarpMoney(Sec(100), 1, limit);
    EXPECT_EQ(warp.Rounds, rounds) << limit;
    EXPECT_EQ(warp.Money, money) << limit;
    EXPECT_EQ(warp.WarpedTime, time) << limit;
  }
  // A ratio that only just isn't whole must not sell more than there is.
  Farm.FarmInfo.ConveyorsInfo.InitProductivity = 100'000'000;
  EXPECT_EQ(Info->GetConveyorsTimeWarpMoney(Sec(100), 1, 299'999'999).Money, 200'000'000);
  Farm.FarmInfo.ConveyorsInfo.InitProductivity = 0;
  EXPECT_EQ(Info->GetConveyorsTimeWarpMoney(Sec(100), 1, 5).Money, 0);
}

TEST_F(FarmInfoProviderTest, BoostersAreAskedByGroupAndLevel) {
  const BoostersInfoProvider& boosters = Info->BoostersInfoProvider;
  Player<BoostersController>().TryAddBooster(BoosterType::LevelSkip, 1);
  EXPECT_FALSE(boosters.HasAnyInGameBoost());
  EXPECT_FALSE(boosters.HasAnyPreGameBoost());
  EXPECT_TRUE(boosters.HasAvailableOrActiveBooster(Level));
  Player<BoostersController>().TryAddBooster(BoosterType::Delivery, 1);
  EXPECT_TRUE(boosters.HasAnyPreGameBoost());

  EXPECT_EQ(boosters.PriceSaleCoeff(), 0.8F);
  MapRules.BoosterLocks.TimeSkipBoosterLevelLock = 2;
  EXPECT_FALSE(boosters.IsBoosterUnlocked(Level, BoosterType::TimeSkip));
  EXPECT_TRUE(boosters.IsBoosterUnlocked(NextLevel, BoosterType::TimeSkip));
  EXPECT_EQ(boosters.GetBoosterUnlockLevel(BoosterType::Unknown), -1);
  EXPECT_THAT(TakeErrors(), ElementsAre("Unknown booster type Unknown"));
}

TEST_F(FarmInfoProviderTest, ARegionMayHaveTrucksOfItsOwn) {
  struct : IFarmArt {
    TruckOverrideEntry Own{{}, {}, {}, "tractor"};
    const TruckOverrideEntry* GetTruckOverrideEntry(int, int stage) const override {
      return stage == 2 ? &Own : nullptr;
    }
    engine::Object* GetTruckViewContentInstance(int) const override { return nullptr; }
    std::shared_ptr<engine::Sprite> GetQuestIcon(QuestType, std::string_view) const override { return nullptr; }
  } art;
  FarmInfoProvider info(GameState::Instance(), &art);
  EXPECT_EQ(info.GetRobotTextId("truck"), "truck0");
  Progress().TryUpgradeTruckToLevel(Level, 9);
  EXPECT_EQ(info.GetRobotTextId("truck"), "tractor");
  EXPECT_EQ(Info->GetRobotTextId("truck"), "truck2");
}

}  // namespace
}  // namespace Verdalis
