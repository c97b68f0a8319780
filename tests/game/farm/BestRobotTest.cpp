#include "game/farm/BestRobot.h"
#include "game/values/FarmQuestKind.h"
#include "tests/game/farm/FarmTest.h"
#include "tests/game/farm/PlayedLevel.h"

namespace Verdalis {
namespace {

TEST_F(FarmTest, EachPlaceGetsTheRobotThatSuitsIt) {
  using Place = RobotInstalledPlaceType;
  Open(3);
  EXPECT_EQ(FindBestRobotFor({Place::Truck, -1}, *Info), "");
  const auto add = [](const char* name, std::string_view ability, Place worksAt) {
    const auto robot = AddRobot(name, 1, {{ability, 1.2F, {worksAt}}});
    robot->Income = 1.3F;
    robot->AbilityStates[0]->AbilityTypes[0].Multiplier = 1.1F;
    return robot;
  };
  add("Driver", "truck_speed_boost", Place::Truck);
  add("Farmhand", "income_boost", Place::Field);
  add("Starter", AbilityNames::IncomeBoostOnFirstOpenedField, Place::Field)->AbilityStates[0]->Level = 1;  // two stars
  add("Ender", AbilityNames::IncomeBoostOnLastOpenedField, Place::Field)->AbilityStates[0]->Level = 1;
  AddRobot("Novice");
  const struct {
    Machine Where;
    const char* Best;
  } cases[] = {{{Place::Truck, -1}, "Driver"},
               {{Place::Conveyor, -1}, "Novice"},
               {{Place::Field, 0}, "Starter"},
               {{Place::Field, 1}, "Farmhand"},
               {{Place::Field, 2}, "Ender"}};
  for (const auto& each : cases) EXPECT_EQ(FindBestRobotFor(each.Where, *Info), each.Best);
}

TEST_F(FarmTest, MachinesGetTheFastestRobotThatNoFieldWaitsFor) {
  Open({"farmer"});
  const Machine truck{RobotInstalledPlaceType::Truck};
  AddRobot("Slow");
  EXPECT_EQ(FindBestRobotFor(truck, *Info), "") << "the only one is for the field";
  AddRobot("Quick")->Speed = 1.1F;
  AddRobot("Fast")->Speed = 1.2F;
  EXPECT_EQ(FindBestRobotFor(truck, *Info), "Quick");
  Progress().TrySetRobot(Level, 0, "Slow");
  EXPECT_EQ(FindBestRobotFor(truck, *Info), "Fast");
  Activate(BoosterType::InstantTruck);
  EXPECT_EQ(FindBestRobotFor(truck, *Info), "") << "there is nothing to do";
  EXPECT_EQ(FindBestRobotFor({RobotInstalledPlaceType::Conveyor}, *Info), "Fast");
}

TEST_F(FarmTest, MachinesLeaveTheRobotsThatQuestsWantOnTheNextFields) {
  const auto isOneFree = [this] { return !FindBestRobotFor({RobotInstalledPlaceType::Truck}, *Info).empty(); };
  LevelInfo().Quests = {Quest(QuestType::HireManager, 1, "wheat"), Quest(QuestType::AutomateAllOpenedFields, 2)};
  AddRobot("A");
  AddRobot("B");
  EXPECT_FALSE(isOneFree()) << "before the first field is open";
  Open({"A"});
  EXPECT_FALSE(isOneFree());
  AddRobot("C");
  EXPECT_TRUE(isOneFree());
  LevelInfo().Quests[1].Target = 9;
  EXPECT_FALSE(isOneFree());
  for (const char* name : {"D", "E", "F"}) AddRobot(name);
  EXPECT_TRUE(isOneFree()) << "the ninth field is far off";
}

// On each level as it is shipped, somebody obeys the signs at truck and conveyors whenever they call.
TEST_F(PlayedLevel, WhoFollowsAllSignsHasARobotForEachFieldThatAQuestWants) {
  using Place = RobotInstalledPlaceType;
  Scene.reset();  // only the rules, not the time
  auto& robots = Player<RobotsController>();
  const int levels = Player<FarmController>().GetTotalLevelsNum();
  for (int number = 1; number <= levels; ++number) {
    SCOPED_TRACE(number);
    const LevelId level = Info->LevelId();
    const auto followSigns = [&] {
      if (Info->GetTruckRobotName().empty())
        Progress().TrySetRobotOnTruck(level, FindBestRobotFor({Place::Truck}, *Info));
      if (Info->GetConveyorRobotName().empty())
        Progress().TrySetRobotOnConveyor(level, FindBestRobotFor({Place::Conveyor}, *Info));
    };
    for (int field = 0; field < Info->GetFieldsNum(); ++field) {
      followSigns();
      Progress().TryOpenField(level, field);
      const bool isLast = field + 1 == Info->GetFieldsNum();
      const QuestGroupIndex group{isLast ? QuestGroup::Road : QuestGroup::Field, isLast ? -1 : field + 1};
      for (int quest = 0; quest < Info->GetQuestsNum(group); ++quest) {
        followSigns();
        for (int open = 0; open <= field; ++open)
          if (!Info->IsFieldAutomated(open))
            Progress().TrySetRobot(level, open, FindBestRobotFor({Place::Field, open}, *Info));
        const auto info = Info->GetQuestInfo({group, quest});
        if (FarmQuestKind::Of(info->QuestType).WantsRobots) {
          EXPECT_TRUE(Info->IsFieldAutomated(field)) << "field " << field;
        }
        for (const RandomRobotInfo& given : info->RewardInfo->RandomRobotInfos)
          for (int i = 0; i < given.Amount; ++i) robots.TryAddRobotState(robots.GenerateRobotState(given.Level));
      }
    }
    if (number > 5) {
      EXPECT_FALSE(Info->GetConveyorRobotName().empty()) << "there are enough for all";
    }
    if (number < levels) Progress().TryEndLevel(true);
  }
}

}  // namespace
}  // namespace Verdalis
