#include "engine/device/Device.h"
#include "framework/analytics/AmplitudeSender.h"
#include "framework/core/ProjectContext.h"
#include "game/events/FarmEvents.h"
#include "game/events/ShopEvents.h"
#include "game/records/RewardInfo.h"
#include "game/state/IRewardCollector.h"
#include "game/state/PurchasesController.h"
#include "game/state/RobotsController.h"
#include "game/state/ShopController.h"
#include "tests/game/state/StateTest.h"
#include "tests/game/state/TestRobots.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;

// Answers when the test says so.
struct SlowStore final : IStore {
  engine::Promise<Receipt> Purchase;
  Price GetPrice(const PurchaseableItem& item) const override { return {"4,99 €", item.PriceUsd}; }
  engine::Promise<Receipt> Buy(const PurchaseableItem&) override { return Purchase = {}; }
};

struct Granted final : IRewardCollector {
  std::vector<std::string>& Happened;
  bool Fails = false;
  explicit Granted(std::vector<std::string>& happened) : Happened(happened) {}
  void CollectReward(const RewardInfo& reward, std::string_view source) override {
    if (Fails) throw std::runtime_error("no room");
    std::string robots;
    for (const auto& robot : reward.RobotStates) robots += " " + robot->Name;
    Happened.push_back(engine::Format("{0} from {1}", reward.Hard, source) + robots);
  }
};

struct ShopTest : StateTest {
  ShopTest() {
    engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
    ShopConfig& shop = Configs.Edit<ShopConfig>();
    shop.HardPacks.emplace_back();
    SetItem(shop.HardPacks[0], "pack", 1.99F);
    shop.HardPacks[0].Hard = 50;
    shop.SpecialInfos.emplace_back();
    SetItem(shop.SpecialInfos[0], "special", 4.99F);
    shop.SpecialInfos[0].Pack = Reward(3);
    ShopSpecialInfo& timed = shop.TimedSpecialInfos.emplace_back();
    SetItem(timed, "timed", 4.99F);
    timed.Name = "Spring";
    timed.Duration = VQ::TimeDelta::FromHours(1);
    timed.Pack = Reward(4, 2);
    SalesConfig& sales = Configs.Edit<SalesConfig>();
    for (std::string_view tag : {"sale_1", "sale_2"}) {
      SaleInfo& sale = sales.Sales.emplace_back();
      SetItem(sale, tag, 9.99F);
      sale.Pack = Reward(1);
    }
    Defs.Init();
    Farm.Init();
    Shop.Init();
  }

  static void SetItem(PurchaseableItem& item, std::string_view tag, float price) {
    item.PurchaseTag = tag;
    item.PriceUsd = price;
  }
  static std::shared_ptr<const RewardInfo> Reward(int hard, int robots = 0) {
    RewardInfo reward;
    reward.Hard = hard;
    if (robots) reward.RandomRobotInfos.push_back({.Amount = robots, .Level = 1});
    return std::make_shared<const RewardInfo>(reward);
  }
  std::vector<std::string> Buy(std::string_view tag, std::string_view source = "sale") {
    EXPECT_TRUE(Shop.TryStartBuyItem(tag, source));
    TheStore.Purchase.Resolve();
    return WhatHappened();
  }

  void LogRevenue(const VQ::Analytics::Amplitude::Revenue& revenue) override {
    Revenues.push_back(
        engine::Format("{0} {1} {2} {3}", revenue.ProductId, revenue.Price, revenue.Receipt, revenue.Signature));
  }

  std::vector<std::string> Revenues;
  SlowStore TheStore;
  TestGenerator* Generator = nullptr;
  RobotsController Robots{*this, *this, [this](const RobotsController&) {
                            auto generator = std::make_unique<TestGenerator>();
                            Generator = generator.get();
                            Generator->FreeNames = {"A", "B", "C", "D", "E", "F"};
                            return generator;
                          }};
  PurchasesController Purchases{*this, Defs, TheStore};
  Granted* Collector = new Granted(Happened);
  ShopController Shop{*this, Defs, Farm, Robots, Purchases, std::unique_ptr<IRewardCollector>(Collector)};
  const engine::DateTime Now = engine::DateTime::Of(2024, 5, 1);
};

TEST_F(ShopTest, DeliversWhatWasPaidFor) {
  Listen<Events::TimedRewardCollected>();
  EXPECT_THAT(Buy("pack", "purchase"), ElementsAre("50 from purchase", testing::StartsWith("hard_currency_purchase"),
                                                   testing::StartsWith("inapp_purchase_received"), "save now"));
  EXPECT_THAT(Buy("special"), ElementsAre("3 from sale", "save now"));
  EXPECT_THAT(Buy("timed"), ElementsAre("4 from sale A B", "TimedRewardCollected", "save now"));
  EXPECT_FALSE(Shop.TryStartBuyItem("nothing", "sale"));
  EXPECT_TRUE(Purchases.HasPurchaseByTag("timed"));
}

TEST_F(ShopTest, TheReportOfWhatWasPaidCarriesTheStoresReceipt) {
  EXPECT_TRUE(Shop.TryStartBuyItem("special", "sale"));
  TheStore.Purchase.Resolve({"paper", "ink"});
  EXPECT_THAT(Revenues, ElementsAre("special 4.99 paper ink"));
}

TEST_F(ShopTest, ALateSaleIsDeliveredAndEndsOnlyItself) {
  Listen<Events::SaleEnded>();
  Shop.StartSale("sale_1", Now);
  EXPECT_TRUE(Shop.TryStartBuyItem("sale_1", "sale"));
  Shop.StartSale("sale_2", Now);
  TheStore.Purchase.Resolve();
  EXPECT_THAT(WhatHappened(), ElementsAre("1 from sale", "save now"));
  EXPECT_EQ(Shop.GetSaleBoughtCount("sale_1"), 1);
  EXPECT_TRUE(Shop.HasActiveSale());
  EXPECT_THAT(Buy("sale_2"), ElementsAre("1 from sale", "SaleEnded", "save now"));
  EXPECT_FALSE(Shop.HasActiveSale());
  EXPECT_EQ(Shop.GetActiveSaleInfo()->PurchaseTag, "sale_2");
}

TEST_F(ShopTest, AFailedDeliveryIsReported) {
  Collector->Fails = true;
  EXPECT_THAT(Buy("pack"), ElementsAre("save now"));  // of the payment
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("no room")));
}

TEST_F(ShopTest, OnePurchaseAtATime) {
  struct Window : engine::Living {
    std::vector<std::string> Failures;
    void OnFailed(const Purchase_Failed& failure) { Failures.push_back(failure.PurchaseItem + ": " + failure.Reason); }
  } window;
  Purchases.OnPurchaseProcessingFailed.Subscribe(&window, {&window, &Window::OnFailed});
  EXPECT_TRUE(Shop.TryStartBuyItem("special", "sale"));
  EXPECT_FALSE(Shop.TryStartBuyItem("pack", "purchase"));
  TheStore.Purchase.Reject(std::make_shared<engine::Exception>("card refused"));
  EXPECT_THAT(window.Failures, ElementsAre("special: card refused"));
  EXPECT_FALSE(Purchases.HadIap());
  engine::Device::Current().Reachability = [] { return engine::Reachability::NotReachable; };
  EXPECT_FALSE(Shop.TryStartBuyItem("pack", "purchase"));
  engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  EXPECT_THAT(Buy("pack", "purchase"), testing::Contains("50 from purchase"));
}

TEST_F(ShopTest, TheRecordKnowsTheDearestPurchase) {
  Buy("special");
  Buy("pack");
  Buy("special");
  LoadInto(Purchases, SavedBy(Purchases));
  EXPECT_EQ(Purchases.MaxPurchaseTag(), "special");
  EXPECT_FLOAT_EQ(Purchases.TotalSpentUsd(), 11.97F);
  EXPECT_THAT(SavedBy(Purchases), testing::HasSubstr(R"(<purchases name="special" value="2"/>)"));
  EXPECT_THAT(Purchases.GetAllPurchaseTags(), ElementsAre("pack", "sale_1", "sale_2", "special", "timed"));
  EXPECT_EQ(Purchases.GetPriceString("pack"), "4,99 €");
  EXPECT_EQ(Purchases.GetPriceString("nothing"), "");
}

TEST_F(ShopTest, WithoutAStoreNothingIsSoldAndTheTestStoreSellsWithinASecond) {
  PurchaseableItem item;
  SetItem(item, "pack", 1.99F);
  EXPECT_EQ(Store().GetPrice(item).Text, "");
  EXPECT_EQ(Store().Buy(item).State(), engine::PromiseState::Rejected);
  VQ::ProjectContextResolver::DeviceStorage()->SetBool("test_store", true);
  EXPECT_EQ(Store().GetPrice(item).Text, "$1.99");
  const engine::Promise<IStore::Receipt> purchase = Store().Buy(item);
  EXPECT_TRUE(purchase.IsPending());
  Frame(1.1F);
  EXPECT_EQ(purchase.State(), engine::PromiseState::Resolved);
}

TEST_F(ShopTest, TimedSpecialsComeAndGo) {
  EXPECT_TRUE(Shop.HasActiveSpecial());  // a new game's first one has to be ended by the shop's manager
  EXPECT_EQ(Shop.GetActiveTimedSpecialInfo(), nullptr);
  Shop.StartTimedSpecial("Spring", Now);
  EXPECT_EQ(Shop.GetTimedSpecialState().Duration, VQ::TimeDelta::FromHours(1));
  Shop.StopCurrentTimedSpecial("Summer");
  EXPECT_TRUE(Shop.HasActiveSpecial());
  EXPECT_EQ(Shop.GetActiveTimedSpecialInfo()->PurchaseTag, "timed");
  Shop.StopCurrentTimedSpecial("Spring");
  EXPECT_FALSE(Shop.HasActiveSpecial());
}

TEST_F(ShopTest, OfferedRobotsKeepTheirNamesForThemselves) {
  ShopRobotInfo info;
  info.Amount = 2;
  info.RefreshCount = 5;
  EXPECT_TRUE(Shop.TryFirstInitRobotsOfTheDay(info, Now));
  EXPECT_FALSE(Shop.TryFirstInitRobotsOfTheDay(info, Now));
  Shop.RefreshRobots(info);
  EXPECT_TRUE(Shop.IsRobotOfTheDay("A"));
  EXPECT_EQ(Shop.GetRobotsState().RobotOfTheDay->Level, 2);
  Shop.GetRobotsState().PurchasedRobots = {"B"};
  Shop.RefreshRobots(info);
  EXPECT_TRUE(Shop.IsRobotOfTheDay("D"));
  EXPECT_THAT(Generator->FreeNames, ElementsAre("C", "A"));  // B belongs to the player
  EXPECT_FALSE(Shop.RobotWasPurchased("B"));

  std::string save = SavedBy(Shop);
  LoadInto(Shop, save);
  EXPECT_EQ(SavedBy(Shop), save);
  Generator->FreeNames = {"D", "E", "F", "G"};  // as after a restart
  Shop.PostProcess();
  EXPECT_THAT(Generator->FreeNames, ElementsAre("G"));
}

TEST_F(ShopTest, CountsCardsForWhatTheLevelHas) {
  FarmLevelInfo& level = Configs.Edit<FarmConfig>().FarmInfo.Regions.emplace_back().Levels.emplace_back();
  for (std::string_view type : {"wheat", "corn"}) level.Fields.emplace_back().Type = type;
  Farm.Init();
  VQ::EventManager::Fire(Events::CurLevelChanged{{0, 0}});
  EXPECT_TRUE(Shop.TryIncShopRobotTimesBought({0, 0}, "corn"));
  EXPECT_FALSE(Shop.TryIncShopRobotTimesBought({0, 0}, "rice"));
  EXPECT_THAT(WhatHappened(), ElementsAre("save"));
  EXPECT_EQ(Shop.GetShopRobotTimesBought({0, 1}, "corn"), -1);

  LoadInto(Shop, SavedBy(Shop));
  level.Fields[0].Type = "rice";
  EXPECT_THAT(Shop.GetShopRobotTypes({0, 0}), ElementsAre("truck", "conveyors", "rice", "corn"));
  EXPECT_EQ(Shop.GetShopRobotTimesBought({0, 0}, "corn"), 1);
  EXPECT_EQ(TakeErrors().size(), 3U);  // of what the level hasn't, and of the level that isn't there
}

}  // namespace
}  // namespace Verdalis
