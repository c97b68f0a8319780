#include "engine/controls/Input.h"
#include "engine/drawing/Camera.h"
#include "framework/core/ProjectContext.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/state/ShopController.h"
#include "game/ui/NumberTexts.h"
#include "game/ui/PriceColor.h"
#include "game/ui/kit/ButtonStateBasedSprite.h"
#include "game/ui/kit/CollectManager.h"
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
  static HardSubBalanceController& Gems() { return Player<BalanceController>().HardBalanceController; }
};

TEST_F(ShopWindowTest, SellsAsManyBoostersAsTheGemsAllow) {
  Open();
  Gems().AddHard(27, "test");
  play.Tap("Content/Boosters/Cards/Card 1/Buy");  // at 8 gems
  play.Run(1);
  auto* window = CurrentWindow<ShopQuantitySelectionWindow>();
  ASSERT_TRUE(window);
  window->QuantitySlider->SetValue(99);
  play.Step();
  EXPECT_EQ(window->PriceText->Text(), "24");
  play.Tap("BuyButton");
  play.Run(0.5F);
  EXPECT_TRUE(CurrentWindow<SuccessfulPurchaseWindow>());
  EXPECT_EQ(Player<BoostersController>().GetBoosterAmount(BoosterType::InstantTruck), 3);
  EXPECT_EQ(Gems().Hard(), 3);
  play.Run(4);
  EXPECT_FALSE(CurrentWindow<SuccessfulPurchaseWindow>());
}

TEST_F(ShopWindowTest, AQuestionSeesThatTheGemsForItHaveCome) {
  play.Run(6);
  FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper.TryShowConfirmBoosterPurchaseWindow(BoosterType::TimeSkip);
  play.Run(1);
  const auto& window = *CurrentWindow<ConfirmPurchaseWindow>();
  EXPECT_EQ(window.PurchasePriceText->Color, TooDear);
  Gems().AddHard(window.Price, "test");
  play.Step();
  EXPECT_EQ(window.PurchasePriceText->Color, engine::Color());
  EXPECT_TRUE(window.ConfirmPurchaseButton->IsInteractable());
}

TEST_F(ShopWindowTest, TheSettingsButtonKeepsItsIconWhereTheCloseButtonIsNotOverIt) {
  const auto isEmpty = [this] {
    play.Run(0.1F);
    return play.Find("OpenSettingsButton/Dummy").IsActive();
  };
  Open();
  EXPECT_TRUE(isEmpty());
  engine::Screen::SetSize(960, 540);
  EXPECT_FALSE(isEmpty());
  engine::Screen::SetSize(540, 960);
  EXPECT_TRUE(isEmpty());
  play.Tap("Close");
  play.Run(1);
  EXPECT_FALSE(isEmpty());
}

TEST_F(ShopWindowTest, ARobotKeepsHisHatOutOfHisNameWhileHeWaves) {
  Open();
  auto& windows = FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper;
  windows.ShowConfirmRobotPurchaseWindow(Player<RobotsController>().GenerateRobotState(1), 40);
  play.Run(1);
  const auto* window = CurrentWindow<ConfirmPurchaseWindow>();
  ASSERT_TRUE(window);
  engine::FigureGraphic& robot = *window->Robot;
  const engine::Rect title = engine::Layout::Of(window->TitleText->Owner().Parent())->WorldRect();
  const auto look = [&](bool withRobot) {
    robot.Owner().SetActive(withRobot);
    const engine::Picture picture = play.Shot();
    std::vector<engine::Color> colors;
    for (float x = 0; x <= 1; x += 0.01F)
      for (float y = 0.1F; y <= 1; y += 0.05F)  // a shadow lies below
        colors.push_back(
            picture.At(engine::Camera::Main()->ToScreen(title.Min() + title.Size() * engine::Vector2{x, y})));
    return colors;
  };
  const auto free = look(false);
  for (const auto& [name, skin] : robot.Figure->Skins) {
    if (!name.ends_with("-decor") && name != "champion") continue;
    robot.SetSkins({"tin", name});
    for (int moment = 0; moment < 7; ++moment) {
      robot.Advance(0.2F);
      EXPECT_EQ(look(true), free) << name;
    }
  }
}

TEST_F(ShopWindowTest, WhoCantPayForABoosterStillLearnsWhatItDoes) {
  Open();
  const char* price = "Content/Boosters/Cards/Card 1/Buy";
  EXPECT_EQ(play.Find(price).Get<engine::Image>()->Sprite,
            play.Find(price).Get<ButtonStateBasedSprite>()->NotInteractableSprite);
  play.Tap(price);
  play.Run(1);
  auto* window = CurrentWindow<ShopQuantitySelectionWindow>();
  ASSERT_TRUE(window);
  EXPECT_FALSE(window->BuyButton->IsInteractable());
}

TEST_F(ShopWindowTest, AMissingBoosterIsSoldWhereItIsNeeded) {
  play.Run(6);
  Player<GameplayController>().SetIsShopAvailable(true);
  Gems().AddHard(10, "test");
  play.Run(1);
  play.Find<engine::Button>("InstantTruck").Click();  // at 8 gems
  play.Run(1);
  play.Tap("ConfirmPurchaseButton");
  play.Run(0.5F);
  EXPECT_TRUE(CurrentWindow<SuccessfulPurchaseWindow>());
  EXPECT_EQ(Player<BoostersController>().GetBoosterAmount(BoosterType::InstantTruck), 1);
  EXPECT_EQ(Gems().Hard(), 2);
}

TEST_F(ShopWindowTest, OpensAloneAfterOthersOrInPlaceOfThem) {
  play.Run(6);
  auto& windows = FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper;
  windows.ShowWindow("SettingsWindow");
  play.Run(1);
  EXPECT_FALSE(windows.TryShowShopWindow());
  windows.ShowOrEnqueueShopWindow();
  play.Run(1);
  EXPECT_FALSE(CurrentWindow<ShopWindow>());
  play.PressBack();
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<ShopWindow>());
  play.PressBack();
  play.Run(1);

  windows.ShowWindow("SettingsWindow");
  play.Run(1);
  windows.TryShowNonSingleShopWindow();
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<ShopWindow>());
}

TEST_F(ShopWindowTest, TheWheelTurnsItWhereverThePointerIs) {
  Open();
  const engine::ScrollArea& list = *CurrentWindow<ShopWindow>()->ScrollRect;
  for (const engine::Vector2 pointer : {engine::Vector2{270, 480}, {270, 955}, {-200, 480}}) {  // in it, above, beside
    const float before = list.Position().Y;
    engine::Input::Move(pointer);
    engine::Input::TurnWheel(-1);
    play.Run(0.5F);
    EXPECT_LT(list.Position().Y, before) << pointer.Y;
  }
}

TEST_F(ShopWindowTest, SellsEachRobotOnce) {
  Open();
  Gems().AddHard(100, "test");
  play.Step();
  const size_t robots = Player<RobotsController>().AllStates().size();
  auto& card = *CurrentWindow<ShopWindow>()->RobotCards[1];
  const auto& button = *card.Owner().Find("Buy")->Get<engine::Button>();
  const_cast<engine::Button&>(button).Click();
  play.Run(0.5F);
  EXPECT_EQ(Gems().Hard(), 100) << "he is asked first";
  CurrentWindow<ConfirmPurchaseWindow>()->ConfirmPurchaseButton->Click();
  play.Run(0.5F);
  EXPECT_EQ(Player<RobotsController>().AllStates().size(), robots + 1);
  EXPECT_EQ(Gems().Hard(), 75);
  EXPECT_FALSE(button.Owner().IsActive());
}

TEST_F(ShopWindowTest, AQuestionAboutARobotGoesWithHim) {
  Open();
  Gems().AddHard(100, "test");
  play.Step();
  play.Find<engine::Button>("Content/Robots/Cards/Card 1/Buy").Click();
  play.Run(0.5F);
  const auto* question = CurrentWindow<ConfirmPurchaseWindow>();
  ASSERT_TRUE(question);
  FarmStarter::Of(play.Find("Farm")).Scope().ShopManager.RenewRobots();
  question->ConfirmPurchaseButton->Click();
  EXPECT_EQ(Gems().Hard(), 100);
  play.Run(1);
  EXPECT_TRUE(CurrentWindow<ShopWindow>());
}

TEST_F(ShopWindowTest, WhatGoesByItselfLetsNobodyTapOnAPriceBelow) {
  Open();
  auto& windows = FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper;
  const char* price = "Content/Boosters/Cards/Card 1/Buy";
  for (const WindowState state : {WindowState::Disappear, WindowState::Hidden}) {
    windows.TryShowSuccessfulBoosterPurchaseWindow(BoosterType::Income, 1);
    const engine::Handle<WindowController> thanks = &CurrentWindow<SuccessfulPurchaseWindow>()->Controller();
    ASSERT_TRUE(play.RunUntil([&] { return !thanks || thanks->State() == state; }, 5));
    play.Tap(price);
    play.Run(1.5F);
    EXPECT_FALSE(CurrentWindow<ShopQuantitySelectionWindow>()) << engine::Print(state);
  }
  play.Tap(price);
  play.Run(0.5F);
  EXPECT_TRUE(CurrentWindow<ShopQuantitySelectionWindow>());
}

// In the last level: no other one can use the rest.
TEST_F(ShopWindowTest, OnlyWhoLacksGemsIsSentToThem) {
  play.Run(6);
  Player<GameplayController>().SetCurLevelId({2, 4});
  play.Load("Farm_Earth");
  play.Run(3);
  FarmScope& farm = FarmStarter::Of(play.Find("Farm")).Scope();
  farm.FarmManager.TryOpenFieldSoft(0);
  Gems().AddHard(1000, "test");
  auto& boosters = Player<BoostersController>();
  const int usable = boosters.GetUsableAmount(BoosterType::QuestSkip);
  boosters.TryAddBooster(BoosterType::QuestSkip, usable - 3);
  farm.WindowsHelper.TryShowBoosterQuantitySelectionWindow(BoosterType::QuestSkip);
  play.Run(1);
  const auto* window = CurrentWindow<ShopQuantitySelectionWindow>();
  ASSERT_TRUE(window);
  window->QuantitySlider->SetValue(99);
  play.Step();
  EXPECT_EQ(window->QuantityText->Text(), "x3");
  farm.FarmManager.FarmQuestsManager().CompleteAllActiveQuests();
  window->BuyButton->Click();
  play.Step();
  EXPECT_EQ(Gems().Hard(), 1000);
  ASSERT_EQ(CurrentWindow<ShopQuantitySelectionWindow>(), window);
  EXPECT_EQ(window->QuantityText->Text(), "x2");
  EXPECT_TRUE(window->QuantitySlider->Owner().IsActive());
  boosters.TryAddBooster(BoosterType::QuestSkip, 1);
  play.Step();
  EXPECT_FALSE(window->QuantitySlider->Owner().IsActive()) << "there is nothing to choose";
  boosters.TryAddBooster(BoosterType::QuestSkip, 1);
  play.Run(1);
  EXPECT_FALSE(CurrentWindow<ShopQuantitySelectionWindow>()) << "there is nothing to buy";
}

TEST_F(ShopWindowTest, TheRobotOfTheDayIsWhatItPromises) {
  Open();
  Gems().AddHard(1000, "test");
  play.Step();
  const ShopRobotOfTheDayView& offer = *CurrentWindow<ShopWindow>()->RobotOfTheDayView;
  const std::string robot = Player<ShopController>().GetRobotsState().RobotOfTheDay->Name;
  offer.BuyRobotButton->Click();
  play.Run(0.5F);
  CurrentWindow<ConfirmPurchaseWindow>()->ConfirmPurchaseButton->Click();
  play.Run(0.5F);
  const FarmInfoProvider& info = FarmStarter::Of(play.Find("Farm")).Scope().FarmInfoProvider;
  EXPECT_EQ(offer.IncomeBar->MultiplierText->Text(), "x " + PrintFixed(info.GetRobotIncomeMult(robot), 1));
  EXPECT_EQ(offer.SpeedBar->MultiplierText->Text(), "x " + PrintFixed(info.GetRobotSpeedMult(robot), 1));
}

TEST_F(ShopWindowTest, NothingIsBoughtWhileItMovesByItself) {
  Open();
  const engine::Object& cover = *CurrentWindow<ShopWindow>()->ScrollCover;
  for (ShopSection section : {ShopSection::Boosters, ShopSection::Robots}) {
    CurrentWindow<ShopWindow>()->ScrollTo(section);
    EXPECT_TRUE(cover.IsActive());
    play.Run(1);
    EXPECT_FALSE(cover.IsActive());
  }
  CurrentWindow<ShopWindow>()->ScrollTo(ShopSection::Robots);
  play.Step();
  EXPECT_TRUE(cover.IsActive());
  play.Tap(*CurrentWindow<ShopWindow>()->Controller().HideButton);
  play.Run(1);
  EXPECT_FALSE(CurrentWindow<ShopWindow>()) << "it can be closed";
}

TEST_F(ShopWindowTest, BoughtGemsFlyToItsOwnCounterWhileItIsOpen) {
  const auto counter = [] { return engine::Scenes::Find<CollectManager>()->HardTarget->Parent()->Name(); };
  Open();
  EXPECT_EQ(counter(), "Purse");
  play.PressBack();
  play.Run(1);
  EXPECT_EQ(counter(), "Hard");
}

TEST_F(ShopWindowTest, WhoHasTooFewGemsCanTapAPriceOnlyWhereMoreAreSold) {
  Open();
  auto& windows = FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper;
  windows.TryShowBoosterQuantitySelectionWindow(BoosterType::Income);
  play.Step();
  const engine::Button& buy = *CurrentWindow<ShopQuantitySelectionWindow>()->BuyButton;
  for (bool hasStore : {true, false}) {
    VQ::ProjectContextResolver::DeviceStorage()->SetBool("test_store", hasStore);
    engine::Changes::Note();
    play.Run(0.1F);
    EXPECT_EQ(buy.IsInteractable(), hasStore);
    EXPECT_EQ(engine::Scenes::Find<ShopWindow>()->HardSection->IsActive(), hasStore);
  }
}

}  // namespace
}  // namespace Verdalis
