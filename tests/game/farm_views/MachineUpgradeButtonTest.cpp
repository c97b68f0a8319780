#include "game/events/FarmEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/farm_views/MachineUpgradeButton.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/ui/kit/ScrollRectController.h"
#include "tests/game/FullFarm.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

struct MachineUpgradeButtonTest : testing::Test, engine::Living {
  GameDriver play{"EntryPoint"};
  MachineUpgradeButtonTest() {
    play.Run(4);
    play.Tap("OpenFieldSoftButton");
  }
  std::string Text(const char* name) { return play.Find<engine::Label>(name).Text(); }
  void OnShown() { ++timesShown; }
  int timesShown = 0;
  static void Earn(int money) { Player<BalanceController>().CoreSoftBalanceController.AddSoft({0, 0}, money); }
};

TEST_F(MachineUpgradeButtonTest, ComesWithTheFirstMoneySellsTheNextLevelAndClosesAgain) {
  EXPECT_FALSE(play.Find("FieldUpgradeButton").IsActive());
  Earn(1000);
  play.Run(0.5F);
  EXPECT_EQ(Text("FieldUpgradeButton/SmallRoot/SmallButton/LevelText"), "1");
  EXPECT_TRUE(play.Find("FieldUpgradeButton/SmallRoot/SmallButton/SmallButtonArrow").IsActive());

  play.Tap("FieldUpgradeButton/SmallRoot/SmallButton");
  play.Step();
  EXPECT_EQ(Text("FieldUpgradeButton/FullRoot/CurLevelText"), "Level 1");
  play.Tap("FieldUpgradeButton/FullRoot/Offer/UpgradeButton");
  EXPECT_EQ(Text("FieldUpgradeButton/FullRoot/CurLevelText"), "Level 2");

  play.Tap({0, 1000});
  EXPECT_FALSE(play.Find("FieldUpgradeButton/FullRoot").IsActive());
}

TEST_F(MachineUpgradeButtonTest, TellsThatItHasComeAndNotThatMoneyHas) {
  VQ::Hear<Events::FieldUpgradeButtonShown>(this, &MachineUpgradeButtonTest::OnShown);
  Earn(1000);
  play.Run(0.5F);
  EXPECT_EQ(timesShown, 1);
  Earn(1000);
  play.Run(0.5F);
  EXPECT_EQ(timesShown, 1);
}

TEST_F(MachineUpgradeButtonTest, IsReadInFreeViewAndStaysOpenWhileItsOfferChanges) {
  Player<GameplayController>().SetCurLevelId({0, 2});
  play.Load("Farm_Earth");
  play.Run(3);
  auto& farm = play.Find<ScrollRectController>("Farm/Main");
  const engine::Object &button = play.Find("ConveyorsUpgrade/SmallRoot/SmallButton"),
                       &panel = play.Find("ConveyorsUpgrade/FullRoot");
  farm.ScrollBy(-250, 0);
  play.Step();
  play.Tap(button);
  play.Run(0.5F);
  ASSERT_TRUE(panel.IsActive());
  EXPECT_EQ(farm.WayTo(engine::Layout::Of(&panel)->WorldRect()), 0);
  EXPECT_EQ(Text("ConveyorsUpgrade/FullRoot/Bar/NextTierText"), "Level 10: x2");

  play.Tap("Bottom/Switcher");
  play.Run(0.2F);
  EXPECT_TRUE(panel.IsActive());
  play.PressBack();
  play.Step();
  EXPECT_FALSE(panel.IsActive());
}

// A tap on the sign, where it is nearest to the price, and then one on the price each 0.3 seconds.
TEST_F(MachineUpgradeButtonTest, HearsEachQuickTapOnThePriceThatTheSignHasOpened) {
  const LevelId level(0, 2);
  Player<GameplayController>().SetCurLevelId(level);
  Player<BalanceController>().CoreSoftBalanceController.AddSoft(level, SoftCurrency(1000000000));
  const auto place = [this](const std::string& name) { return engine::Layout::Of(&play.Find(name))->WorldRect(); };
  for (const engine::Vector2 screen : {engine::Vector2{540, 960}, {270, 480}, {1080, 1920}, {1280, 800}}) {
    engine::Screen::SetSize(static_cast<int>(screen.X), static_cast<int>(screen.Y));
    play.Load("Farm_Earth");
    play.Run(3);
    FarmStarter::Of(play.Find("Farm")).Scope().FarmManager.TryOpenFieldSoft(0);
    play.Run(2);
    for (const std::string machine : {"FieldUpgradeButton", "TruckUpgrade", "ConveyorsUpgrade"}) {
      SCOPED_TRACE(machine + " " + engine::Print(screen.X));
      const auto current = [&] { return std::stoi(Text((machine + "/FullRoot/CurLevelText").c_str()).substr(6)); };
      const int before = current();
      const engine::Rect sign = place(machine + "/SmallRoot/SmallButton");
      const bool opensToTheLeft = machine == "TruckUpgrade";
      play.Tap({opensToTheLeft ? sign.X + 20 : sign.Max().X - 20, sign.Y + sign.Height / 2});
      for (int taps = 0; taps < 4; ++taps) {
        play.Run(0.25F);
        play.Tap((machine + "/FullRoot/Offer/UpgradeButton").c_str());
      }
      play.Step();
      EXPECT_EQ(current(), before + 4);
    }
  }
}

TEST_F(MachineUpgradeButtonTest, NeverLiesOnThatOfAField) {
  Player<GameplayController>().SetCurLevelId({2, 4});
  play.Load("Farm_Earth");
  play.Run(3);
  GrowFarm(play);
  auto& farm = play.Find<ScrollRectController>("Farm/Main");
  const auto place = [this](const std::string& name) { return engine::Layout::Of(&play.Find(name))->WorldRect(); };
  farm.ScrollBy(5000, 0);
  for (int step = 0; step < 100; ++step) {
    farm.ScrollBy(-25, 0);
    play.Step();
    const engine::Rect belts = place("ConveyorsUpgrade/SmallRoot/SmallButton/StageIcon");
    for (int field = 0; field < 3; ++field) {
      const engine::Rect other = place(engine::Format(
          "Field {0}/Field/OpenRoot/Hud/FieldUpgradeButton/SmallRoot/SmallButton/SmallButtonArrow", field));
      const bool isBeside = belts.X >= other.Max().X || belts.Y >= other.Max().Y || belts.Max().Y <= other.Y;
      EXPECT_TRUE(isBeside) << "field " << field << ", step " << step;
    }
  }
}

// Works at the truck and adds two levels to everything.
void AddHelper(const LevelId& level) {
  const auto robot = Player<RobotsController>().GenerateRobotState(1);
  robot->AddAbilityState(FarmTest::MakeAbility({"all_upgrade_while_working", 2, {RobotInstalledPlaceType::Truck}}));
  Player<RobotsController>().TryAddRobotState(robot);
  Player<GameplayController>().TrySetRobotOnTruck(level, robot->Name);
}

TEST_F(MachineUpgradeButtonTest, NamesTheTierThatHasNotComeYet) {
  auto& progress = Player<GameplayController>();
  const LevelId level(0, 1);
  progress.SetCurLevelId(level);
  progress.TryUpgradeTruckToLevel(level, 7);
  play.Load("Farm_Earth");
  play.Run(3);
  EXPECT_EQ(Text("TruckUpgrade/FullRoot/Bar/NextTierText"), "Level 10: x3");
  AddHelper(level);
  play.Run(0.1F);
  EXPECT_EQ(Text("TruckUpgrade/FullRoot/Bar/NextTierText"), "Level 25: x5.7");  // it is at level 8 and 2
}

TEST_F(MachineUpgradeButtonTest, APriceThatCantBePaidLooksAsInTheShop) {
  const auto look = [this](const std::string& button, const char* price) {
    const auto& text = play.Find<engine::Label>((button + price).c_str());
    return std::tuple(play.Find<engine::Image>(button.c_str()).Sprite, text.Color, text.Style().OutlineColor);
  };
  Earn(1000);
  play.Run(0.5F);
  play.Tap("FieldUpgradeButton/SmallRoot/SmallButton");
  const std::string button = "FieldUpgradeButton/FullRoot/Offer/UpgradeButton";
  play.Run(0.5F);
  const auto before = look(button, "/PriceLayout/PriceText");
  Player<BalanceController>().CoreSoftBalanceController.SubSoft({0, 0}, 1000);
  play.Run(0.5F);
  const auto after = look(button, "/PriceLayout/PriceText");
  EXPECT_NE(std::get<2>(after), std::get<2>(before));
  FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper.TryShowShopWindow();
  play.Run(1);
  EXPECT_EQ(look("Content/Boosters/Cards/Card 1/Buy", "/Price/Text"), after);
}

TEST_F(MachineUpgradeButtonTest, InvitesToWhatLightningDoesOnlyForAQuest) {
  auto& progress = Player<GameplayController>();
  const LevelId level(0, 1);
  progress.SetCurLevelId(level);
  play.Load("Farm_Earth");
  play.Run(3);
  Player<BalanceController>().CoreSoftBalanceController.AddSoft(level, SoftCurrency(1000000000));
  play.Step();
  const auto& arrow = play.Find("TruckUpgrade/SmallRoot/SmallButton/SmallButtonArrow");
  EXPECT_TRUE(arrow.IsActive());

  Player<BoostersController>().TryAddBooster(BoosterType::InstantTruck, 1);
  Player<BoostersController>().TryActivateBooster(BoosterType::InstantTruck);
  play.Step();
  EXPECT_FALSE(arrow.IsActive());
  EXPECT_EQ(Text("TruckUpgrade/FullRoot/Bar/NextTierText"), "Lightning");
  EXPECT_TRUE(play.Find("ConveyorsUpgrade/SmallRoot/SmallButton/SmallButtonArrow").IsActive());

  FarmManager& farm = FarmStarter::Of(play.Find("Farm")).Scope().FarmManager;
  farm.TryOpenFieldSoft(0);
  const auto& button = play.Find<MachineUpgradeButton>("TruckUpgrade");
  while (!button.IsWanted() && farm.FarmQuestsManager().EndAllActiveQuests()) play.Step();
  ASSERT_TRUE(button.IsWanted());
  play.Step();
  EXPECT_TRUE(arrow.IsActive());
}

// What robots add brings the conveyors to their end, but not the truck.
TEST_F(MachineUpgradeButtonTest, SellsNothingBeyondTheLastLevel) {
  auto& progress = Player<GameplayController>();
  const LevelId level(0, 1);
  progress.SetCurLevelId(level);
  progress.TryUpgradeTruckToLevel(level, 147);
  progress.TryUpgradeConveyorsToLevel(level, 147);
  play.Load("Farm_Earth");
  play.Run(3);
  const auto isMax = [this](const char* machine) {
    play.Tap(engine::Format("{0}/SmallRoot/SmallButton", machine).c_str());
    play.Step();
    const std::string button = engine::Format("{0}/FullRoot/Offer/UpgradeButton", machine);
    const bool isMax = play.Find(button + "/MaxLevelText").IsActive();
    if (isMax) play.Tap(button.c_str());
    return isMax;
  };
  EXPECT_FALSE(isMax("ConveyorsUpgrade"));

  AddHelper(level);
  play.Step();
  Player<BalanceController>().CoreSoftBalanceController.AddSoft(level, SoftCurrency(1000000000) * 1000000000);
  play.Step();
  EXPECT_TRUE(isMax("ConveyorsUpgrade"));
  EXPECT_EQ(progress.GetConveyorsUpgradeLevel(level), 147);
  EXPECT_FALSE(isMax("TruckUpgrade"));
}

}  // namespace
}  // namespace Verdalis
