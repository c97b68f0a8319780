#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/NumberTexts.h"
#include "game/windows/robots/AbilityTexts.h"
#include "game/windows/robots/RobotInfoWindow.h"
#include "game/windows/robots/RobotReplaceWindow.h"
#include "game/windows/robots/SelectAbilityWindow.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

// On a later level, with a robot of level 1. Its next levels cost 50, 90, 160 and 280.
struct RobotWindowsTest : testing::Test {
  GameDriver play{"EntryPoint"};
  std::string Name;

  RobotWindowsTest() {
    play.Run(3);
    Player<GameplayController>().SetCurLevelId({0, 3});
    VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
    play.Run(6);
    Name = AddRobot(1);
  }
  static std::string AddRobot(int level) {
    const auto robot = Player<RobotsController>().GenerateRobotState(level);
    Player<RobotsController>().TryAddRobotState(robot);
    return robot->Name;
  }
  void Open() {
    Farm().WindowsHelper.ShowRobotInfoWindow(Name);
    play.Run(1);
  }
  FarmScope& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope(); }
  const std::string& TextOf(const char* path) { return play.Find<engine::Label>(path).Text(); }
  const RobotState& Robot() { return *Player<RobotsController>().GetRobotState(Name); }
  static MetaSubBalanceController& Tokens() { return Player<BalanceController>().MetaBalanceController; }
};

TEST_F(RobotWindowsTest, UpgradesCostWhatTheButtonSays) {
  Open();
  EXPECT_EQ(TextOf("Upgrade/Button/Price/Text"), "50");
  auto& button = play.Find<engine::Button>("Upgrade/Button");
  EXPECT_FALSE(button.IsInteractable());
  Tokens().AddMetaSoft(200);
  play.Step();
  play.Tap("Upgrade/Amount");
  play.Step();
  EXPECT_EQ(TextOf("Upgrade/Button/Price/Text"), "140");  // two levels

  button.Click();
  button.Click();  // before the button has been drawn anew: the rest isn't enough for the next level
  EXPECT_EQ(Robot().Level, 3);
  EXPECT_EQ(Tokens().MetaSoft(), 60);
  play.Step();
  EXPECT_EQ(TextOf("Upgrade/Button/Price/Text"), "160");
  EXPECT_FALSE(button.IsInteractable());
}

TEST_F(RobotWindowsTest, ARobotLearnsWhatThePlayerChooses) {
  Tokens().AddMetaSoft(1000);
  Open();
  play.Tap("Upgrade/Button");
  play.Run(1);
  ASSERT_TRUE(CurrentWindow<SelectAbilityWindow>());
  const auto offered = Robot().AbilityStatesForSelection;
  ASSERT_EQ(offered.size(), 3u);
  play.PressBack();
  play.Run(1);

  for (size_t i = 0; i < offered.size(); ++i) offered[i]->Level = static_cast<int>(i);
  play.Tap("Line 0/Content/Choice");  // the same ones again
  play.Run(1);
  ASSERT_TRUE(CurrentWindow<SelectAbilityWindow>());
  EXPECT_EQ(Robot().AbilityStatesForSelection, offered);
  EXPECT_EQ(TextOf("Choices/Choice 0/Name"), GetAbilityNameText(*offered[2])) << "the best one is on top";
  const std::string second = TextOf("Choices/Choice 1/Name");
  play.Tap("Choices/Choice 1/Select");
  play.Run(1);
  ASSERT_EQ(Robot().AbilityStates.size(), 1u);
  EXPECT_THAT(offered, testing::Contains(Robot().AbilityStates[0]));
  EXPECT_TRUE(Robot().AbilityStatesForSelection.empty());
  EXPECT_EQ(TextOf("Line 0/Content/Known/Name"), second);
  EXPECT_EQ(TextOf("Line 1/Content/Known/Name"), "From level 4");
}

TEST_F(RobotWindowsTest, FewerAbilitiesThanPlacesAreOfferedAsTheyAre) {
  auto& robots = Player<RobotsController>();
  robots.CreateAbilityStatesForSelection(1, *robots.GetRobotState(Name));
  ASSERT_TRUE(Farm().WindowsHelper.TryShowAbilitySelectionWindow(Name));
  play.Run(1);
  EXPECT_FALSE(CurrentWindow<SelectAbilityWindow>()->AbilityViews[1]->Owner().IsActive());
  play.Tap("Choices/Choice 0/Select");
  EXPECT_EQ(Robot().AbilityStates.size(), 1u);
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RobotWindowsTest, AWindowWithoutAnythingToShowLeavesTheWayFree) {
  EXPECT_FALSE(Farm().WindowsHelper.ShowRobotInfoWindow("Nobody"));
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasAnyActiveWindows());
  Open();
  EXPECT_TRUE(CurrentWindow<RobotInfoWindow>());
}

TEST_F(RobotWindowsTest, WhoPassesTwoAbilityLevelsAtOnceChoosesTwice) {
  while (Player<RobotsController>().GetEstimatedAbilitiesCount(Name) < 2)
    Player<RobotsController>().TryUpgradeRobot(Name, Player<RobotsController>().GetUpgradeMetaPrice(Name, 1));
  Open();
  play.Tap("Line 0/Content/Choice");
  play.Run(1);
  for (size_t known = 1; known <= 2; ++known) {
    ASSERT_TRUE(CurrentWindow<SelectAbilityWindow>());
    play.Tap("Choices/Choice 0/Select");
    play.Run(1);
    EXPECT_EQ(Robot().AbilityStates.size(), known);
  }
}

TEST_F(RobotWindowsTest, AfterTheLastFairNothingIsPromisedToARobot) {
  Player<GameplayController>().SetCurLevelId({2, 4});
  play.Load("Farm_Earth");
  play.Run(3);
  Open();
  for (const bool isOver : {false, true}) {
    Player<GameplayController>().GetLevelState({2, 4})->RobotFairState.IsPrizeTaken = isOver;
    GameState::Instance().Save();
    play.Step();
    for (const char* promise : {"Upgrade/Button", "Upgrade/Amount", "Abilities"})
      EXPECT_NE(play.Find(promise).IsActive(), isOver) << promise;
  }
}

TEST_F(RobotWindowsTest, ADismantledRobotLeavesItsWorkAndTokens) {
  Player<GameplayController>().TryOpenField({0, 3}, 0);
  Farm().FarmManager.RobotsManager().TryAutomateField(Name, 0);
  Open();
  play.Tap("Upgrade/Dismantle");
  play.Step();
  EXPECT_FALSE(play.Find<engine::Button>("Buttons/Confirm").IsInteractable())
      << "quests want one on each of four fields";
  for (int i = 0; i < 4; ++i) AddRobot(1);
  GameState::Instance().Save();
  play.Step();
  EXPECT_EQ(TextOf("Dismantling/Tokens/Text"), "+10");
  play.Tap("Buttons/Cancel");
  play.Step();
  play.Tap("Upgrade/Dismantle");
  play.Step();
  play.Tap("Buttons/Confirm");
  play.Run(1);
  EXPECT_FALSE(Player<RobotsController>().HasRobot(Name));
  EXPECT_EQ(Tokens().MetaSoft(), 10);
  EXPECT_TRUE(Farm().FarmInfoProvider.IsFarmerOnField(0));
  EXPECT_FALSE(CurrentWindow<RobotInfoWindow>());
}

// On the first field it brings more than on the second one, for which it is shown.
TEST_F(RobotWindowsTest, ARobotIsShownAsItWillBeWhereItComes) {
  const std::string other = AddRobot(1);
  for (int field : {0, 1, 2}) Farm().FarmManager.TryOpenFieldSoft(field);
  Farm().FarmManager.RobotsManager().TryAutomateField(Name, 0);
  Farm().FarmManager.RobotsManager().TryAutomateField(other, 1);
  auto& robots = Player<RobotsController>();
  for (std::string_view name : {AbilityNames::IncomeBoostOnFirstOpenedField, AbilityNames::FieldPriceDownAbility}) {
    const auto ability = std::ranges::find(robots.RobotAbilitiesList(), name, &AbilityRangesInfo::Name);
    robots.TryAddAbility(*robots.GetRobotState(Name), AbilityStateFactory::CreateState(AbilityInfo(*ability, 4, 0)));
  }
  const RobotInfoProvider& rates = Farm().FarmInfoProvider.RobotInfoProvider;
  const float before = rates.GetRobotIncomeMult(Name);
  ASSERT_TRUE(Farm().WindowsHelper.AskRobotReplace(1, Name));
  play.Run(1);
  const RobotReplaceInfoBlock& shown = *CurrentWindow<RobotReplaceWindow>()->NewRobot;
  const std::string income = shown.Stats->IncomeProgressBar->MultiplierText->Text();
  EXPECT_LT(shown.Description->AbilityElementsList[0]->Fade->Alpha(), 1);
  EXPECT_EQ(shown.Description->AbilityElementsList[1]->Fade->Alpha(), 1);
  play.Tap("HireButton");
  play.Run(1);
  EXPECT_LT(rates.GetRobotIncomeMult(Name), before);
  EXPECT_EQ(income, "x " + PrintFixed(rates.GetRobotIncomeMult(Name), 1));
}

// The texts' percents and numbers.
TEST_F(RobotWindowsTest, AbilitiesSayWhatTheyDo) {
  const auto make = [](std::string_view name, auto state, auto set) {
    state.Name = name;
    set(state);
    return GetAbilityDescriptionText(state);
  };
  const auto both = [&](float factor) {
    return make("income_and_speed_boost", SpeedAndIncomeBoostState(),
                [=](auto& state) { state.SpeedState.Parameter = factor; });
  };
  EXPECT_EQ(make("speed_boost", FloatOneParameterState(), [](auto& state) { state.Parameter = 1.15F; }),
            "At work: 15% faster.");
  EXPECT_EQ(both(1.25F), "At work: 25% faster, and brings 25% more.");
  EXPECT_EQ(both(2.5F), "At work: 2% faster, and brings 2% more.");
  EXPECT_EQ(
      make("truck_upgrade_while_working_on_truck", UpgradeOnPlaceState(), [](auto& state) { state.Parameter = 3; }),
      "On the truck: truck level +3.");
  EXPECT_EQ(make("timed_upgrade_truck_ability", TimedUpgradeState(),
                 [](auto& state) {
                   state.Parameter = 1;
                   state.Period = VQ::TimeDelta::FromMin(7.5F);
                 }),
            "On the truck: truck level +1 every 7.5 minutes, for free.");
}

}  // namespace
}  // namespace Verdalis
