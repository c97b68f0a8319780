#include "framework/xml/XmlRecord.h"
#include "game/records/RobotState.h"
#include "tests/framework/FrameworkTest.h"

namespace Verdalis {
namespace {

using RobotRecord = VQ::FrameworkTest;

AbilityRangesInfo Ability(std::string_view name) {
  AbilityRangesInfo info;
  info.Name = name;
  info.AbilityTypes.emplace_back();
  info.AbilityTypes[0].Type = RobotInstalledPlaceType::Field;
  info.AbilityTypes[0].Multiplier = 1.5F;
  info.FloatParams["n"].Levels = {1.1F, 1.25F};
  info.IntParams["upgrade_levels"].Levels = {3};
  info.TimeDeltaParams["period"].Levels = {VQ::TimeDelta::FromMin(1), VQ::TimeDelta::FromMin(2)};
  return info;
}

RobotState Reloaded(const RobotState& robot) {
  VQ::XmlDocument document;
  VQ::SaveRecord(document.AddChild("robot_state"), robot);
  RobotState loaded;
  VQ::LoadRecord(document.FirstChild(), loaded);
  return loaded;
}

TEST_F(RobotRecord, KeepsItsLooksAndAbilities) {
  RobotState robot("Bolo");
  robot.Speed = 1.07F;
  robot.RobotParts.Set(RobotPartType::Head, "head_3");
  robot.AddAbilityState(AbilityStateFactory::CreateState(AbilityInfo(Ability("speed_boost"), 1, 0)));
  auto timed =
      AbilityStateFactory::CreateState<TimedUpgradeState>(AbilityInfo(Ability("timed_upgrade_truck_ability"), 1, 1));
  ASSERT_TRUE(timed);
  timed->Place = {RobotInstalledPlaceType::Truck, 0};
  timed->NormalizedProgress = 0.3F;
  robot.AddAbilityState(timed);
  robot.AbilityStatesForSelection = {robot.AbilityStates[0]};

  RobotState loaded = Reloaded(robot);
  EXPECT_EQ(loaded.Speed, 1.07F);
  EXPECT_EQ(loaded.GetRobotPartId(RobotPartType::Head), "head_3");
  EXPECT_EQ(loaded.GetRobotPartId(RobotPartType::Back), "");
  ASSERT_EQ(loaded.AbilityStates.size(), 2U);
  const auto* boost = dynamic_cast<FloatOneParameterState*>(loaded.AbilityStates[0].get());
  ASSERT_TRUE(boost);
  EXPECT_EQ(boost->Parameter, 1.25F);
  EXPECT_EQ(boost->Level, 1);
  EXPECT_EQ(boost->AbilityTypes.at(0).Multiplier, 1.5F);
  const auto* upgrade = dynamic_cast<TimedUpgradeState*>(loaded.AbilityStates[1].get());
  ASSERT_TRUE(upgrade);
  EXPECT_EQ(upgrade->Parameter, 3);  // its list has one value for all levels
  EXPECT_EQ(upgrade->Period, VQ::TimeDelta::FromMin(2));
  EXPECT_EQ(upgrade->Place, timed->Place);
  EXPECT_EQ(upgrade->ToString(),
            "timed_upgrade_truck_ability\nparameter: upgrade_levels value: 3\nparameter: period value: 120 sec\n");
  ASSERT_EQ(loaded.AbilityStatesForSelection.size(), 1U);
  EXPECT_EQ(TakeErrors().size(), 0U);
}

TEST_F(RobotRecord, LoadsWithoutWhatTheGameNoLongerHas) {
  VQ::XmlDocument document;
  document.Parse(R"(<robot_state name="Rolo"><robot_parts name="hEAD" value="h"/><robot_parts name="Tail" value="t"/>
    <ability_state name="income_boost"/><ability_state name="teleport" n="5"/>
    <ability_state name="timed_upgrade_truck_ability"/></robot_state>)");
  RobotState robot;
  VQ::LoadRecord(document.FirstChild(), robot);
  EXPECT_EQ(robot.GetRobotPartId(RobotPartType::Head), "h");
  EXPECT_EQ(robot.RobotParts.Size(), 1U);
  ASSERT_EQ(robot.AbilityStates.size(), 2U);
  EXPECT_EQ(dynamic_cast<FloatOneParameterState&>(*robot.AbilityStates[0]).Parameter, 1);
  EXPECT_EQ(dynamic_cast<TimedUpgradeState&>(*robot.AbilityStates[1]).Period.MsLong(), 2147483648000);
  EXPECT_THAT(
      TakeErrors(),
      testing::ElementsAre(testing::_, testing::HasSubstr("ability teleport from xml node - ability isn't supported")));

  robot.AddAbilityState(robot.AbilityStates[0]);
  EXPECT_EQ(robot.AbilityStates.size(), 2U);
  EXPECT_EQ(TakeErrors().size(), 1U);
}

TEST_F(RobotRecord, StatesOfOtherAbilitiesAreStoredToo) {
  AbilityInfo info(Ability("any"), 1, 2);
  UpgradeOnPlaceState upgrade, loadedUpgrade;
  SpeedAndIncomeBoostState boost, loadedBoost;
  upgrade.Load(info);
  upgrade.IsUsed = true;
  boost.Load(info);

  VQ::XmlDocument document;
  VQ::SaveRecord(document.AddChild("upgrade"), upgrade);
  VQ::SaveRecord(document.AddChild("boost"), boost);
  VQ::LoadRecord(document.FirstChild("upgrade"), loadedUpgrade);
  VQ::LoadRecord(document.FirstChild("boost"), loadedBoost);
  EXPECT_EQ(loadedUpgrade.Parameter, 3);
  EXPECT_TRUE(loadedUpgrade.IsUsed);
  EXPECT_EQ(loadedBoost.Tier, 2);
  EXPECT_EQ(loadedBoost.SpeedState.Parameter, 1.25F);
  EXPECT_EQ(loadedBoost.IncomeState.Parameter, 1.25F);
}

TEST_F(RobotRecord, AbilitiesWithFaultyConfigurationsAreNeutral) {
  AbilityRangesInfo info = Ability("speed_boost");
  info.FloatParams.Clear();
  EXPECT_EQ(AbilityStateFactory::CreateState<FloatOneParameterState>(AbilityInfo(info, 0, 0))->Parameter, 0);
  EXPECT_EQ(AbilityStateFactory::CreateState<TimedUpgradeState>(AbilityInfo(info, 0, 0)), nullptr);
  info.FloatParams["n"];
  EXPECT_EQ(AbilityStateFactory::CreateState<FloatOneParameterState>(AbilityInfo(info, 0, 0))->Parameter, 0);
  info.FloatParams["n"].Levels = {2, 3};
  EXPECT_EQ(AbilityStateFactory::CreateState<FloatOneParameterState>(AbilityInfo(info, 9, 0))->Parameter, 3);
  EXPECT_EQ(AbilityStateFactory::CreateState(AbilityInfo(Ability("teleport"), 0, 0)), nullptr);
  EXPECT_EQ(TakeErrors().size(), 4U);  // all but the level that is too high
}

}  // namespace
}  // namespace Verdalis
