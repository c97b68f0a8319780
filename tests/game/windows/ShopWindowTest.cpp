#include "framework/core/ProjectContext.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/windows/shop/PurchaseWindows.h"
#include "game/windows/shop/ShopWindow.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct ShopWindowTest : testing::Test {
  GameDriver play{"EntryPoint"};

  void Open(ShopSection section = ShopSection::Top) {
    play.Run(6);
    auto& windows = FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper;
    section == ShopSection::Gems ? windows.ShowShopWindowAndScrollToHard() : windows.TryShowShopWindow();
    play.Run(1.5F);
  }
  template <class T>
  static T* Current() {
    return VerdalisContext::Instance().WindowManager.Current<T>();
  }
  static HardSubBalanceController& Gems() { return Player<BalanceController>().HardBalanceController; }
};

TEST_F(ShopWindowTest, SellsAsManyBoostersAsTheGemsAllow) {
  Open();
  Gems().AddHard(27, "test");
  play.Tap("Content/Boosters/Cards/Card 1/Buy");  // at 8 gems
  play.Run(1);
  auto* window = Current<ShopQuantitySelectionWindow>();
  ASSERT_TRUE(window);
  EXPECT_EQ(window->QuantitySlider->Maximum(), 3);
  window->QuantitySlider->SetValue(3);
  play.Step();
  EXPECT_EQ(window->PriceText->Text(), "24");
  play.Tap("BuyButton");
  play.Run(0.5F);
  EXPECT_TRUE(Current<SuccessfulPurchaseWindow>());
  EXPECT_EQ(Player<BoostersController>().GetBoosterAmount(BoosterType::InstantTruck), 3);
  EXPECT_EQ(Gems().Hard(), 3);
  play.Run(4);
  EXPECT_FALSE(Current<SuccessfulPurchaseWindow>());
}

TEST_F(ShopWindowTest, SellsEachRobotOnce) {
  Open();
  Gems().AddHard(100, "test");
  play.Step();
  const size_t robots = Player<RobotsController>().AllStates().size();
  auto& card = *Current<ShopWindow>()->RobotCards[1];
  const auto& button = *card.Owner().Find("Buy")->Get<engine::Button>();
  const_cast<engine::Button&>(button).Click();
  play.Run(0.5F);
  EXPECT_EQ(Player<RobotsController>().AllStates().size(), robots + 1);
  EXPECT_EQ(Gems().Hard(), 75);
  EXPECT_FALSE(button.Owner().IsActive());
}

TEST_F(ShopWindowTest, NothingIsBoughtWhileItMovesByItself) {
  Open();
  const engine::Object& cover = *Current<ShopWindow>()->ScrollCover;
  for (ShopSection section : {ShopSection::Boosters, ShopSection::Robots}) {
    Current<ShopWindow>()->ScrollTo(section);
    EXPECT_TRUE(cover.IsActive());
    play.Run(1);
    EXPECT_FALSE(cover.IsActive());
  }
}

TEST_F(ShopWindowTest, HasGemsWhereAStoreTakesMoney) {
  Open();
  EXPECT_FALSE(Current<ShopWindow>()->HardSection->IsActive());
}

}  // namespace
}  // namespace Verdalis
