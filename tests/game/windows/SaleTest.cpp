#include "framework/scenes/EngineContext.h"
#include "game/state/BalanceController.h"
#include "game/state/PurchasesController.h"
#include "game/windows/rewards/RewardWindow.h"
#include "game/windows/shop/SaleWindow.h"
#include "game/windows/shop/ShopWindow.h"
#include "tools/look/Samples.h"

namespace Verdalis {
namespace {

struct SaleTest : testing::Test {
  Stage play{"Farm_Earth", {540, 960}};

  ~SaleTest() override {  // with a network the game asks for the time
    for (const std::string& each : TakeErrors()) EXPECT_THAT(each, testing::HasSubstr("ntp"));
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
  play.Run(1);
  EXPECT_EQ(Gems(), gemsAfter);
  EXPECT_TRUE(CurrentWindow<RewardWindow>()->IsViewOnly);
  EXPECT_FALSE(play.Find("Sale/ButtonRoot").IsActive());
  CurrentWindow<RewardWindow>()->Controller().Kill();
  EXPECT_EQ(Gems(), gemsAfter) << "granted twice";
}

TEST_F(SaleTest, ASpecialOfTheSeasonFoldsTheOthersAwayAndIsSoldOnce) {
  play.SetTime(engine::DateTime::Of(2026, 12, 20, 12, 0));
  play.OpenStore();
  play.Run(1);
  play.PressBack();  // the farm has earned something meanwhile
  play.Run(1);
  ASSERT_TRUE(play.Windows().TryShowShopWindow());
  play.Run(1);
  ShopSpecialViewController& specials = *CurrentWindow<ShopWindow>()->Specials;
  ASSERT_TRUE(specials.TimedSpecialRewardViewsView->Owner().IsActive());
  EXPECT_FALSE(specials.AllPacksRect->IsActive());
  specials.ShowMoreButton->Click();
  play.Step();
  EXPECT_TRUE(specials.AllPacksRect->IsActive());

  const int gems = Gems();
  specials.TimedSpecialRewardViewsView->BuyButton->Click();
  play.Run(1);
  EXPECT_EQ(Gems(), gems + 400);
  ASSERT_TRUE(CurrentWindow<RewardWindow>());
  EXPECT_EQ(CurrentWindow<RewardWindow>()->Reward.RobotStates.size(), 1U) << "he sees the robot that he has got";
  CurrentWindow<RewardWindow>()->Controller().Kill();
  play.Step();
  EXPECT_FALSE(specials.TimedSpecialRewardViewsView->Owner().IsActive());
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
  play.SetTime(engine::DateTime::Of(2026, 12, 20, 12, 0));
  VQ::EngineContext::Instance().OnPause.Fire(false);
  play.Run(0.1F);
  EXPECT_THAT(CurrentWindow<ShopWindow>()->Specials->TimerText->Text(), testing::StartsWith("419:59:5"));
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
  std::vector<std::string> errors = TakeErrors();
  std::erase_if(errors, [](const std::string& each) { return each.find("ntp") != each.npos; });
  EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr(engine::Format("Have 1, need {0}", count))));
}

TEST(BuySaleButton, KnowsThePriceWithoutTheSale) {
  const std::tuple<const char*, double, int, const char*> cases[] = {
      {"$4.99", 4.99, 30, "$7.13"},   {"4.90 €", 4.9, 50, "9.80 €"}, {"$0.5", 0.5, 50, "$1"},
      {"4,99 €", 4.99, 30, "4,99 €"}, {"Free", 0, 30, ""},           {"$4.99", 4.99, 100, ""},
      {"$1.99", 1.99, 60, "$4.98"},
  };
  for (const auto& [price, amount, discount, expected] : cases)
    EXPECT_EQ(BuySaleButton::PriceWithoutSale(price, amount, discount), expected) << price;
}

}  // namespace
}  // namespace Verdalis
