#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"
#include "game/events/ShopEvents.h"
#include "game/state/BoostersController.h"
#include "game/state/TimeController.h"
#include "game/windows/shop/ShopManager.h"
#include "tests/game/farm/FarmTest.h"
#include "tests/game/services/WrittenReports.h"

using testing::ElementsAre;

namespace Verdalis {
namespace {

struct ShopManagerTest : FarmTest {
  ShopConfig& Offers = Configs.Edit<ShopConfig>();
  SalesConfig& Sales = Configs.Edit<SalesConfig>();
  std::optional<ShopManager> Shop;
  std::vector<std::string> Happened;

  ShopManagerTest() {
    Offers.Boosters = {{BoosterType::Income, 10}};
    for (int level = 2; level < 6; ++level) {
      FarmLevelInfo& info = Farm.FarmInfo.Regions[0].Levels.emplace_back(LevelInfo());
      info.LevelId = {0, level};
    }
    Offers.RobotsInfo = {2, 60, 20, 1, VQ::TimeDelta::FromHours(24), 0, 10};
    SaleInfo& sale = Sales.Sales.emplace_back();
    sale.PurchaseTag = "spring";
    sale.Duration = VQ::TimeDelta::FromHours(2);
    sale.AllowedForNotPayers = true;
    sale.MaxBuyCount = 1;
    Sales.UpperHardThreshold = 50;
    Player<DefsController>().TryRefreshConfig();
    for (const char* name : {"Timu", "Tika", "Bolo", "Meka", "Romu", "Tiri"})
      Player<RobotsController>().ReturnNameToNameList(name);
    VQ::Hear<Events::SaleStarted>(this, &ShopManagerTest::OnStart);
    VQ::Hear<Events::SaleEnded>(this, &ShopManagerTest::OnEnd);
  }
  ~ShopManagerTest() override { Shop.reset(); }
  void OnStart() { Happened.emplace_back("start"); }
  void OnEnd() { Happened.emplace_back("end"); }
};

TEST_F(ShopManagerTest, ASaleComesToThoseWhoOnceHadMoreAndLastsItsTime) {
  Shop.emplace(GameState::Instance());
  EXPECT_FALSE(Shop->HasActiveSale()) << "never had enough";
  Hard().AddHard(60, "free");
  Hard().SubHard(40);
  Shop.emplace(GameState::Instance());
  Happened.clear();
  for (int minute = 0; minute < 119; ++minute) Frame(60);
  EXPECT_NEAR(Shop->GetActiveSaleTimer()->Timer(), 119 * 60, 1);
  Frame(60);
  Frame(60);
  EXPECT_THAT(Happened, ElementsAre("end", "start")) << "it was not bought and may come again";
}

TEST_F(ShopManagerTest, APurchasePaysAndGrantsOrDoesNeither) {
  Shop.emplace(GameState::Instance());
  Hard().AddHard(75, "free");
  EXPECT_FALSE(Shop->TryBuyBooster(BoosterType::Income, 8));
  EXPECT_FALSE(Shop->TryBuyBooster(BoosterType::Income, 0));
  EXPECT_FALSE(Shop->TryBuyBooster(BoosterType::Income, 429'496'730)) << "for 4 gems and 2 to the power of 32";
  EXPECT_FALSE(Shop->TryBuyBooster(BoosterType::Delivery, 1)) << "it isn't sold";
  EXPECT_EQ(Hard().Hard(), 75);
  EXPECT_THAT(TakeErrors(),
              testing::ElementsAre("Requested invalid quantity 0", "No ShopBoosterInfo for booster Delivery"));
  WrittenReports reports;
  EXPECT_TRUE(Shop->TryBuyBooster(BoosterType::Income, 3));
  EXPECT_THAT(reports.Reported,
              testing::Contains(testing::AllOf(testing::HasSubstr(R"("count":30,)"),
                                               testing::HasSubstr(R"("boost_extra_income_booster_added":3,)"))));
  EXPECT_EQ(Hard().Hard(), 45);
  EXPECT_EQ(Player<BoostersController>().GetBoosterAmount(BoosterType::Income), 3);

  auto robot = std::make_shared<RobotState>("Timu");
  EXPECT_TRUE(Shop->TryBuyRobot(20, robot));
  EXPECT_FALSE(Shop->TryBuyRobot(20, robot)) << "there was only one";
  EXPECT_EQ(Hard().Hard(), 25);
}

// Somebody has tried what the shop brings next year.
TEST_F(ShopManagerTest, WhatBeganInTheFutureBeginsNow) {
  ShopSpecialInfo& special = Offers.TimedSpecialInfos.emplace_back();
  special.PurchaseTag = special.Name = "next winter";
  special.StartTime = engine::Clock::UtcNow() + engine::TimeSpan{364 * engine::TimeSpan::PerDay};
  special.Duration = VQ::TimeDelta::FromHours(48);
  Player<DefsController>().TryRefreshConfig();
  Hard().AddHard(60, "free");
  Hard().SubHard(40);
  engine::Clock::Advance(365 * 86400);
  Frame();
  Shop.emplace(GameState::Instance());
  Shop->RenewRobots();
  EXPECT_TRUE(Shop->HasActiveSale());
  EXPECT_TRUE(Player<ShopController>().HasActiveSpecial());

  engine::Clock::Advance(-365 * 86400);
  Shop.reset();
  Restart();
  Shop.emplace(GameState::Instance());
  EXPECT_FALSE(Player<ShopController>().HasActiveSpecial()) << "out of season";
  EXPECT_FALSE(Shop->AreRobotsDue());
  engine::Clock::Advance(86400);
  Frame();
  Happened.clear();
  Shop.emplace(GameState::Instance());
  EXPECT_TRUE(Shop->AreRobotsDue());
  EXPECT_THAT(Happened, testing::Contains("end"));
}

TEST_F(ShopManagerTest, ABundleWithSomethingForTheFarmIsOfferedWhileThereIsALevelToPlay) {
  VQ::ProjectContextResolver::DeviceStorage()->SetBool("test_store", true);
  Shop.emplace(GameState::Instance());
  const LevelId last{0, 5};
  Progress().SetCurLevelId(last);
  Progress().StopLevel();  // it is still to be begun
  SaleInfo gems, boosters;
  gems.PurchaseTag = boosters.PurchaseTag = "spring";
  gems.PriceUsd = boosters.PriceUsd = 1;
  RewardInfo pack;
  pack.Hard = 10;
  gems.Pack = std::make_shared<const RewardInfo>(pack);
  pack.Boosters = {{BoosterType::Income, 1}};
  boosters.Pack = std::make_shared<const RewardInfo>(pack);
  for (const bool isPassed : {false, true}) {
    Player<GameplayController>().GetLevelState(last)->IsLevelPassed = isPassed;
    EXPECT_TRUE(Shop->IsOffered(gems));
    EXPECT_NE(Shop->IsOffered(boosters), isPassed);
  }
}

TEST_F(ShopManagerTest, ASpecialThatWasBoughtIsNoLongerOfferedThoughNoWindowIsOpen) {
  VQ::ProjectContextResolver::DeviceStorage()->SetBool("test_store", true);
  engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  ShopSpecialInfo& special = Offers.TimedSpecialInfos.emplace_back();
  special.PurchaseTag = special.Name = "winter";
  special.StartTime = Player<TimeController>().Now() - engine::TimeSpan::FromSeconds(60);
  special.Duration = VQ::TimeDelta::FromHours(48);
  special.Pack = std::make_shared<const RewardInfo>();
  Player<DefsController>().TryRefreshConfig();
  Shop.emplace(GameState::Instance());
  EXPECT_TRUE(Player<ShopController>().HasActiveSpecial());
  EXPECT_TRUE(Shop->TryBuyBundle(special));
  Frame(1.1F);
  EXPECT_FALSE(Player<ShopController>().HasActiveSpecial());
  Shop.emplace(GameState::Instance());
  EXPECT_FALSE(Player<ShopController>().HasActiveSpecial()) << "sold twice";
}

TEST_F(ShopManagerTest, RobotsAreRenewedOncePerPeriodAndForMoneyBetween) {
  Shop.emplace(GameState::Instance());
  Hard().AddHard(100, "free");
  EXPECT_TRUE(Shop->AreRobotsDue());
  Shop->RenewRobots();
  EXPECT_FALSE(Shop->AreRobotsDue());
  EXPECT_EQ(Player<ShopController>().GetRobotsState().RobotsOnSale.size(), 2u);
  engine::Clock::Advance(23 * 3600);
  EXPECT_TRUE(Shop->TryBuyRobotRefresh(10));
  EXPECT_NEAR(ShopManager::TimeLeft(Shop->RobotsRefreshTimer).Sec(), 24 * 3600, 1) << "they stay as long as others";
  EXPECT_FALSE(Shop->TryBuyRobotRefresh(10)) << "only one in a period";
  EXPECT_EQ(Hard().Hard(), 90);
}

}  // namespace
}  // namespace Verdalis
