#include "engine/frames/Frames.h"
#include "engine/sound/Sound.h"
#include "game/farm/Conveyors.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/Field.h"
#include "game/farm/Truck.h"
#include "game/farm_views/ConveyorsView.h"
#include "game/farm_views/TruckView.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/ui/kit/ScrollRectController.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

// Truck, belts and the bar at the bottom, as they are seen.
struct FarmMachinesTest : testing::Test {
  FarmDriver play;
  const LevelId level{0, 0};

  FarmMachinesTest() {
    play.Run(2.5F);
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
  }
  FarmManager& Farm() { return play.Scope().FarmManager; }
  static GameplayController& Progress() { return Player<GameplayController>(); }
  void SetMoney(int money) {
    auto& soft = Player<BalanceController>().CoreSoftBalanceController;
    soft.SubSoft(level, soft.GetSoft(level));
    soft.AddSoft(level, money);
    play.Step();
  }
  bool IsShown(const char* name) { return play.Find(name).IsActive(); }
};

TEST_F(FarmMachinesTest, TheTruckTurnsBackEmptyFromWhereItStands) {
  const engine::Object& truck = play.Find<TruckView>("Page/Truck").Owner();
  Farm().GetField(0)->TryStart();
  ASSERT_TRUE(play.RunUntil([&] { return Farm().Truck().CurState() == TruckPhase::MovingToBarn; }));
  const float field = truck.Position().Y, barn = play.Find("BarnTruckStop").Position().Y;
  Progress().GetTruckState(level)->DestFieldIndex = -1;
  play.Step();
  EXPECT_LT(std::abs(truck.Position().Y - field), (barn - field) / 4);
  EXPECT_TRUE(play.RunUntil([&] { return Farm().Truck().CurState() == TruckPhase::Unloading; }));
  play.Step();
  EXPECT_EQ(truck.Position().Y, barn);
}

TEST_F(FarmMachinesTest, WhoComesBackWhileTheTruckDrivesHomeMeetsItOnItsWay) {
  const auto isOnItsWay = [this] {
    return Farm().Truck().CurState() == TruckPhase::MovingToBarn && Farm().Truck().NormalizedProgress() < 0.7F;
  };
  for (int pause = 0; pause < 30 && !isOnItsWay(); ++pause) {
    Progress().GetFieldState(level, 0)->Storage = 1000000;
    engine::Frames::SetPaused(true);
    engine::Clock::Advance(20.6);
    engine::Frames::SetPaused(false);
    play.Step();
  }
  ASSERT_TRUE(isOnItsWay());
  EXPECT_LT(play.Find<TruckView>("Page/Truck").Owner().Position().Y, play.Find("BarnTruckStop").Position().Y - 50);
}

TEST_F(FarmMachinesTest, TheTruckStaysOnItsRoadWhileThePlayerLooksAround) {
  const engine::Object& truck = play.Find<TruckView>("Page/Truck").Owner();
  Farm().GetField(0)->TryStart();
  auto& pages = play.Find<ScrollRectController>("Farm/Main");
  pages.GoToPage(1);
  ASSERT_TRUE(play.RunUntil([&] { return Farm().Truck().CurState() == TruckPhase::MovingToBarn; }));
  pages.GoToPage(0);
  play.Run(0.5F);
  ASSERT_EQ(Farm().Truck().CurState(), TruckPhase::MovingToBarn);
  EXPECT_EQ(truck.Position().X, play.Find("BarnTruckStop").Position().X);
}

TEST_F(FarmMachinesTest, TheTruckStartsItsEngineWhenItHasStoodStill) {
  const auto wait = [&](TruckPhase phase) {
    ASSERT_TRUE(play.RunUntil([&] { return Farm().Truck().CurState() == phase; }, 30));
    play.Run(0.1F);
  };
  const auto starts = [] { return std::ranges::count(engine::Sound::TakePlayed(), "truck_engine"); };
  Farm().GetField(0)->TryStart();
  wait(TruckPhase::MovingToField);
  EXPECT_EQ(starts(), 1);
  Progress().GetFieldState(level, 0)->Storage = 1000000;  // it will find more at once
  wait(TruckPhase::Unloading);
  wait(TruckPhase::MovingToField);
  EXPECT_EQ(starts(), 0);
}

TEST_F(FarmMachinesTest, WhileABeltReplacesTheTruckCratesTravelOnIt) {
  auto& boosters = Player<BoostersController>();
  EXPECT_TRUE(boosters.TryAddBooster(BoosterType::InstantTruck, 1) &&
              boosters.TryActivateBooster(BoosterType::InstantTruck));
  play.Run(1);
  EXPECT_FALSE(IsShown("Page/Truck/Body/Picture"));
  const engine::Object& crate = play.Find("Page/Truck/RoadBox");
  const float before = crate.Position().Y;
  play.Run(0.5F);
  EXPECT_GT(crate.Position().Y, before + 50);

  engine::Sound::TakePlayed();
  Progress().TryUpgradeTruckToLevel(level, 60);
  play.Run(0.5F);
  EXPECT_EQ(std::ranges::count(engine::Sound::TakePlayed(), "truck_horn"), 0) << "it has gone";
}

TEST_F(FarmMachinesTest, TheBeltsOfLightningStillRunAfterWeeks) {
  auto& boosters = Player<BoostersController>();
  EXPECT_TRUE(boosters.TryAddBooster(BoosterType::InstantConveyor, 1) &&
              boosters.TryActivateBooster(BoosterType::InstantConveyor));
  const ConveyorView& line = *play.Find<ConveyorsView>("Page/Conveyors").ConveyorViews[0];
  engine::Object& gear = *line.Gears[0];
  line.Rollers->Scroll.X = -1e9F;
  gear.SetLocalRotation({0, 0, 1e9F});
  play.Step();
  const float place = line.Rollers->Scroll.X, turn = gear.LocalRotation().Z;
  play.Step();
  EXPECT_NE(line.Rollers->Scroll.X, place);
  EXPECT_NE(gear.LocalRotation().Z, turn);
}

TEST_F(FarmMachinesTest, LinesWithoutAViewAreReportedOnceAndTheOthersRun) {
  auto& view = play.Find<ConveyorsView>("Page/Conveyors");
  view.ConveyorViews.resize(1);
  Progress().TryUpgradeConveyorsToLevel(level, 30);
  play.Run(0.2F);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("Not enough ConveyorView-s in pool. Have: 1")));
  EXPECT_TRUE(view.ConveyorViews[0]->Owner().IsActive());
}

TEST_F(FarmMachinesTest, AMachineThatWaitsForATapCanBeStartedAndPaidToRunForGood) {
  EXPECT_FALSE(IsShown("AutomateTruck/Root"));
  Progress().GetTruckState(level)->IsAutomated = Progress().GetTruckState(level)->IsActive = false;
  SetMoney(0);
  ASSERT_TRUE(IsShown("AutomateTruck/Root"));
  play.Tap("AutomateTruck/Root/Button");
  EXPECT_FALSE(Farm().Truck().IsAutomated()) << "for nothing";
  play.Tap("AutomateTruck/Root/StartButton");
  EXPECT_TRUE(Farm().Truck().IsActive());
  SetMoney(130);
  play.Tap("AutomateTruck/Root/Button");
  play.Step();
  EXPECT_TRUE(Farm().Truck().IsAutomated());
  EXPECT_FALSE(IsShown("AutomateTruck/Root"));
  EXPECT_EQ(Player<BalanceController>().CoreSoftBalanceController.GetSoft(level), 30);
}

TEST_F(FarmMachinesTest, ABetterBarnStandsThereAsSoonAsItIsBought) {
  const auto barn = [&] { return play.Find("BarnPlace/BarnRoot").Children().front()->Name(); };
  const std::string before = barn();
  EXPECT_TRUE(Player<BoostersController>().TryActiveBarnBooster());
  play.Run(0.1F);
  EXPECT_NE(barn(), before);
  EXPECT_EQ(play.Find("BarnPlace/BarnRoot").Children().size(), 1);
}

TEST_F(FarmMachinesTest, ABarnThatHoldsFarTooMuchLooksFull) {
  const auto& bags = play.Find<engine::SpriteRenderer>("BarnPlace/Bags/ActiveState");
  const auto look = [&](const SoftCurrency& stock) {
    Progress().GetConveyorsState(level)->Storage = stock;
    play.Step();
    return bags.Sprite;
  };
  EXPECT_EQ(look(SoftCurrency(1000000000) * 1000000000), look(1000000));
  EXPECT_NE(look(1000000), look(10));
}

TEST_F(FarmMachinesTest, TheSwitchCallsUntilItHasBeenUsed) {
  play.Find("SwitcherHider").SetActive(false);
  engine::Object& button = play.Find("Bottom/Switcher");
  button.SetActive(true);
  const auto calls = [&] {
    play.Run(0.3F);
    return button.LocalScale().X != 1;
  };
  SetMoney(200);
  EXPECT_FALSE(calls());
  SetMoney(2000);
  EXPECT_TRUE(calls());
  SetMoney(0);
  EXPECT_FALSE(calls());
  play.Tap(button);
  SetMoney(2000);
  EXPECT_FALSE(calls());
}

TEST_F(FarmMachinesTest, ANewBoosterSaysItsNameUntilThePlayerHasLookedAtItOrCantUseIt) {
  for (BoosterType type : {BoosterType::QuestSkip, BoosterType::LevelSkip})
    Player<BoostersController>().TryAddBooster(type, 1);
  play.Run(0.1F);
  EXPECT_TRUE(IsShown("QuestSkip/Note"));
  EXPECT_TRUE(IsShown("LevelSkip/Note"));
  play.Tap("Bottom/QuestSkip");
  play.Run(1);
  play.PressBack();
  play.Run(1);
  EXPECT_FALSE(IsShown("QuestSkip/Note"));
  Farm().FarmQuestsManager().EndAllQuestsOnLevel();
  play.Run(1);
  EXPECT_FALSE(IsShown("LevelSkip/Note"));
}

TEST_F(FarmMachinesTest, AQuestSkipRestsWhileTheQuestWaitsForItsReward) {
  for (BoosterType type : {BoosterType::QuestSkip, BoosterType::LevelSkip})
    Player<BoostersController>().TryAddBooster(type, 1);
  const auto isOn = [this](const char* booster) {
    play.Run(0.1F);
    return play.Find<engine::Button>(booster).IsInteractable();
  };
  EXPECT_TRUE(isOn("Bottom/QuestSkip"));
  Farm().FarmQuestsManager().CompleteAllActiveQuests();
  EXPECT_FALSE(isOn("Bottom/QuestSkip"));
  EXPECT_TRUE(isOn("Bottom/LevelSkip"));
  Farm().FarmQuestsManager().EndAllCompletedQuests();
  EXPECT_TRUE(isOn("Bottom/QuestSkip"));
}

}  // namespace
}  // namespace Verdalis
