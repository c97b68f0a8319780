#include "engine/device/Device.h"
#include "framework/scenes/EngineContext.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/PurchasesController.h"
#include "game/state/TimeController.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "game/windows/shop/PurchaseWindows.h"
#include "game/windows/shop/SaleWindow.h"
#include "game/windows/shop/ShopWindow.h"
#include "tools/look/Samples.h"

namespace Verdalis {
namespace {

struct SaleTest : testing::Test {
  Stage play{"Farm_Earth", {540, 960}};

  ShopWindow& Shop() {
    if (!CurrentWindow<ShopWindow>()) play.Windows().TryShowShopWindow();
    play.Run(1);
    return *CurrentWindow<ShopWindow>();
  }
  void OpenStoreInSeason() {
    play.BeginSeason();
    play.OpenStore();
  }
  static int Gems() { return Player<BalanceController>().HardBalanceController.Hard(); }
};

TEST_F(SaleTest, LastsUntilItIsBought) {
  EXPECT_FALSE(play.Find("Sale/ButtonRoot").IsActive()) << "nobody takes money here";
  play.OpenStore();
  ASSERT_TRUE(play.Find("Sale/ButtonRoot").IsActive());
  play.Run(1);
  EXPECT_EQ(play.Find<engine::Label>("Sale/ButtonRoot/Timer/Text").Text(), "11:59:58");
  play.Tap("Sale/ButtonRoot");
  play.Run(1);
  auto* window = CurrentWindow<SaleWindow>();
  ASSERT_TRUE(window);
  EXPECT_EQ(window->TimerText->Text(), "Ends in 11:59:57");
  const int gemsAfter = Gems() + window->Sale.Pack->Hard;
  play.Tap("SaleButton");
  play.Run(1.5F);
  EXPECT_EQ(Gems(), gemsAfter);
  EXPECT_TRUE(CurrentWindow<RewardWindow>()->IsViewOnly);
  EXPECT_FALSE(play.Find("Sale/ButtonRoot").IsActive());
  CurrentWindow<RewardWindow>()->Controller().Kill();
  EXPECT_EQ(Gems(), gemsAfter) << "granted twice";
}

TEST_F(SaleTest, ASpecialOfTheSeasonFoldsTheOthersAwayAndIsSoldOnce) {
  OpenStoreInSeason();
  ShopSpecialViewController& specials = *Shop().Specials;
  ASSERT_TRUE(specials.TimedSpecialRewardViewsView->Owner().IsActive());
  EXPECT_FALSE(specials.AllPacksRect->IsActive());
  specials.ShowMoreButton->Click();
  play.Step();
  EXPECT_TRUE(specials.AllPacksRect->IsActive());

  const int gems = Gems();
  specials.TimedSpecialRewardViewsView->BuyButton->Click();
  play.Run(1.5F);
  EXPECT_EQ(Gems(), gems + 400);
  ASSERT_TRUE(CurrentWindow<RewardWindow>());
  EXPECT_EQ(CurrentWindow<RewardWindow>()->Reward.RobotStates.size(), 1U) << "he sees the robot that he has got";
  CurrentWindow<RewardWindow>()->Controller().Kill();
  play.Step();
  EXPECT_FALSE(specials.TimedSpecialRewardViewsView->Owner().IsActive());
}

TEST_F(SaleTest, OneSeesThatTheStoreIsBusyAndPaysOnce) {
  play.OpenStore();
  const auto& cards = Shop().HardCards;
  const auto part = [&](int card, const char* name) -> engine::Object& { return *cards[card]->Owner().Find(name); };
  const auto price = [&](int card) { return part(card, "Buy/Price/Text").Get<engine::Label>()->Text(); };
  const int gems = Gems();
  part(1, "Buy").Get<engine::Button>()->Click();
  play.Run(0.2F);
  EXPECT_EQ(price(1), "…");
  EXPECT_EQ(price(0), "$0.99");
  for (int card : {0, 1}) {
    EXPECT_FALSE(part(card, "Buy").Get<engine::Button>()->IsInteractable());
    part(card, "Buy").Get<engine::Button>()->Click();
  }
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<SuccessfulPurchaseWindow>());
  EXPECT_EQ(Gems(), gems + 300);
  EXPECT_EQ(price(1), "$4.99");
  EXPECT_TRUE(part(1, "Buy").Get<engine::Button>()->IsInteractable());
}

TEST_F(SaleTest, WhatComesAfterTheShopWasClosedIsToldAllTheSame) {
  OpenStoreInSeason();
  Shop().Specials->TimedSpecialRewardViewsView->BuyButton->Click();
  play.PressBack();
  play.Run(0.5F);
  EXPECT_FALSE(play.Windows().IsAnyWindowActive());
  play.Run(1);
  ASSERT_TRUE(CurrentWindow<RewardWindow>());
  EXPECT_EQ(CurrentWindow<RewardWindow>()->Reward.RobotStates.size(), 1U);
  CurrentWindow<RewardWindow>()->Controller().Kill();

  play.Run(1);
  Shop().HardCards[0]->GetBelow<engine::Button>()->Click();
  play.GoTo("Farm_Earth");  // he is told there
  EXPECT_TRUE(play.RunUntil([] { return CurrentWindow<SuccessfulPurchaseWindow>() != nullptr; }, 20));
}

TEST_F(SaleTest, WithoutANetworkEverythingForMoneySaysSo) {
  play.OpenStore();
  engine::Device::Current().Reachability = [] { return engine::Reachability::NotReachable; };
  for (const char* button : {"Gems/Cards/Card 0/Buy", "Special 0/BuyButton"}) {
    Shop();
    play.Find<engine::Button>(button).Click();
    play.Run(0.5F);
    ASSERT_TRUE(CurrentWindow<MessageWindow>()) << button;
    EXPECT_EQ(CurrentWindow<MessageWindow>()->About, "NoInternetWindow");
    play.PressBack();
    play.Run(1);
  }
}

TEST_F(SaleTest, NobodyIsOfferedASecondSuperBarn) {
  play.OpenStore();
  auto& shop = Player<ShopController>();
  const SaleInfo& barn = shop.Sales()[1];
  ASSERT_TRUE(barn.Pack->SuperBarn);
  shop.StartSale(barn.PurchaseTag, Player<TimeController>().Now());
  const auto& specials = Shop().Specials->SpecialRewardViewsViews;
  const auto isOffered = [&] {
    play.Step();
    return std::pair(specials[3]->Owner().IsActive(), CurrentWindow<ShopWindow>()->SaleBanner->Owner().IsActive());
  };
  EXPECT_EQ(isOffered(), std::pair(true, true));
  Player<BoostersController>().TryActiveBarnBooster();
  EXPECT_EQ(isOffered(), std::pair(false, false));
  EXPECT_TRUE(specials[2]->Owner().IsActive());
}

TEST_F(SaleTest, GemsHaveAPlusWhereAStoreSellsThem) {
  const engine::Object& plus = play.Find("Top/Hard/Buy");
  EXPECT_FALSE(plus.IsActive());
  play.OpenStore();
  EXPECT_TRUE(plus.IsActive());
}

TEST_F(SaleTest, ASpecialThatComesLateInItsSeasonSaysWhenThatEnds) {
  play.OpenStore();
  play.Windows().TryShowShopWindow();
  play.Run(1);
  play.BeginSeason();
  VQ::EngineContext::Instance().OnPause.Fire(false);
  play.Run(0.1F);
  EXPECT_EQ(CurrentWindow<ShopWindow>()->Specials->TimerText->Text(), "17d 11h");
}

TEST_F(SaleTest, TheShopShowsAsManySpecialsAsHaveRoom) {
  play.OpenStore();
  const size_t count = Player<ShopController>().Specials().size();
  ASSERT_GT(count, 1U);
  VerdalisContext::Instance().WindowManager.ShowWindow<ShopWindow>([&](ShopWindow& window) {
    window.Scope = play.Scope().shared_from_this();
    window.Specials->SpecialRewardViewsViews.resize(1);
  });
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<ShopWindow>()->Specials->SpecialRewardViewsViews[0]->Owner().IsActive());
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr(engine::Format("Have 1, need {0}", count))));
}

TEST(BuySaleButton, KnowsThePriceWithoutTheSale) {
  const std::tuple<const char*, double, int, const char*> cases[] = {
      {"$4.99", 4.99, 30, "$7.13"},   {"4.90 €", 4.9, 50, "9.80 €"}, {"$0.5", 0.5, 50, "$1"},
      {"4,99 €", 4.99, 30, "7,13 €"}, {"Free", 0, 30, ""},           {"$4.99", 4.99, 100, ""},
      {"$1.99", 1.99, 60, "$4.98"},
  };
  for (const auto& [price, amount, discount, expected] : cases)
    EXPECT_EQ(BuySaleButton::PriceWithoutSale(price, amount, discount), expected) << price;
}

}  // namespace
}  // namespace Verdalis
