#include "framework/core/ProjectContext.h"
#include "framework/xml/XmlNodeExtensions.h"
#include "framework/xml/XmlUtils.h"
#include "game/records/CompensationRecords.h"
#include "game/records/GameplayRecords.h"
#include "game/state/IRewardCollector.h"
#include "game/state/migrations/MigrationController.h"
#include "game/state/migrations/MigrationSteps.h"
#include "game/state/migrations/StateMigrator.h"
#include "tests/framework/FrameworkTest.h"
#include "tests/game/state/OldSaves.h"

namespace Verdalis {
namespace {

struct Migration : VQ::FrameworkTest {
  VQ::XmlDocument Save;
  VQ::XmlNode Root;

  Migration() {
    VQ::ProjectContextResolver::Register([] { return VQ::ProjectContext{.Version = {0, 22, 0, 4}}; });
  }
  ~Migration() override { VQ::ProjectContextResolver::Register(nullptr); }

  bool Migrate(std::string_view text) {
    EXPECT_EQ(Save.Parse(text).Reason, "");
    bool isMigrated = StateMigrator::TryMigrate(Save, false, false).Success();
    Root = Save.FirstChild("root");
    return isMigrated;
  }
  std::string Step(int version, std::string_view text) {
    EXPECT_EQ(Save.Parse(text).Reason, "");
    MigrationSteps[version](Save);
    return Save.OuterXml();
  }
  template <class T>
  T Loaded(std::string_view element) {
    T record;
    VQ::LoadRecord(Root.FirstChild(element), record);
    return record;
  }
  std::vector<std::string> Files(std::string_view folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& file : std::filesystem::directory_iterator(Folder / folder, error))
      names.push_back(file.path().filename());
    std::sort(names.begin(), names.end());
    return names;
  }
};

TEST_F(Migration, TheFirstSavesKeepWhatWasBoughtAndSet) {
  ASSERT_TRUE(Migrate(OldSaves::Version0));
  EXPECT_STREQ(Root.FirstChild("settings").Attribute("language"), "German");
  EXPECT_STREQ(Root.FirstChild("Iap").Attribute("largest"), "pack_3");
  EXPECT_STREQ(Root.FirstChild("advertisement").Attribute("watched"), "12");
  EXPECT_FALSE(Root.FirstChild("robots"));
  auto gameplay = Loaded<GameplayControllerState>("gameplay");
  EXPECT_EQ(gameplay.CurLevelId, LevelId{});
  EXPECT_EQ(gameplay.LastSaveTime.UnixSeconds(), 1600000000);
  EXPECT_FALSE(gameplay.MigrationRewardCollected);
  EXPECT_EQ(Files("Upgrades"), std::vector<std::string>{"11000000.save.xml"});
  EXPECT_THAT(Files("Migrations"), testing::SizeIs(StateMigrator::CurrentVersion));
}

TEST_F(Migration, BoostersOfVersion5AreStillThere) {
  ASSERT_TRUE(Migrate(OldSaves::Version5));
  auto boosters = Root.FirstChild("boosters");
  std::vector<std::pair<std::string, int>> stored;
  for (VQ::XmlNode each : boosters.Children("boosters_state"))
    stored.emplace_back(each.Attribute("booster_type"), VQ::GetAttrValue(each, "stored_boosters", -1));
  EXPECT_THAT(stored, testing::ElementsAre(std::pair("Price", 2), std::pair("Income", 1), std::pair("Delivery", 0)));
  auto gameplay = Loaded<GameplayControllerState>("gameplay");
  EXPECT_TRUE(gameplay.NeedToForceEndLevel);
  EXPECT_EQ(gameplay.LevelStates.Size(), 2U);
  EXPECT_STREQ(Root.FirstChild("balance").Attribute("meta_soft"), "1500");
}

TEST_F(Migration, Version6PaysForWhatItTakes) {
  ASSERT_TRUE(Migrate(OldSaves::Version6));
  EXPECT_FALSE(Root.FirstChild("meta").FirstChild());
  EXPECT_STREQ(Root.FirstChild("gameplay").Attribute("old_level_id"), "(0, 1)");
  auto paid = Loaded<CompensationControllerState>("compensation").Compensations;
  ASSERT_EQ(paid.size(), 2U);
  EXPECT_EQ(paid[0].Source, "full_auto");
  EXPECT_EQ(paid[0].RewardInfo.Hard, 150);
  EXPECT_EQ(paid[0].RewardInfo.Boosters.at(0).Type, BoosterType::Price);
  EXPECT_EQ(paid[0].RewardInfo.Boosters.at(0).Amount, 3);
  EXPECT_EQ(paid[1].Source, "newer_compensation");
  EXPECT_EQ(paid[1].RewardInfo.MetaSoft, 10);
}

TEST_F(Migration, Version7LosesOnlyItsLastLevel) {
  ASSERT_TRUE(Migrate(OldSaves::Version7));
  auto gameplay = Loaded<GameplayControllerState>("gameplay");
  ASSERT_EQ(gameplay.LevelStates.Size(), 4U);
  GameplayLevelState& level = *gameplay.LevelStates["(1, 1)"];
  EXPECT_FALSE(level.HadFirstEnterEvent);
  EXPECT_EQ(level.FieldStates.at(0)->Storage, 12'500);
  EXPECT_EQ(level.FieldStates.at(0)->ActiveWorkerName, "Bolo");
  std::vector<std::pair<int, int>> quests;
  for (const auto& quest : level.AllQuestStates) quests.emplace_back(quest->Target, quest->Progress);
  EXPECT_THAT(quests, testing::ElementsAre(std::pair(600, 10), std::pair(300, 300), std::pair(900, 0)));

  VQ::XmlNode robots = Root.FirstChild("robots");
  EXPECT_STREQ(robots.FirstChild("robot_state").Attribute("name"), "Bolo");
  EXPECT_FALSE(robots.FirstChild("robot_state").Next("robot_state"));
  EXPECT_TRUE(robots.FirstChild("abilities_counter"));
  EXPECT_STREQ(Root.FirstChild("balance").Attribute("meta_soft"), "9000");
  EXPECT_STREQ(Root.FirstChild("boosters").FirstChild().Attribute("enabled"), "false");
  EXPECT_STREQ(Root.FirstChild("meta").Attribute("cur_max_layer"), "1");

  auto paid = Loaded<CompensationControllerState>("compensation").Compensations;
  ASSERT_EQ(paid.size(), 1U);
  EXPECT_EQ(paid[0].RewardInfo.MetaSoft, 8);
  EXPECT_EQ(paid[0].RewardInfo.RandomRobotInfos.at(0).Amount, 4);
  EXPECT_EQ(paid[0].RewardInfo.Boosters.size(), 6U);
  EXPECT_THAT(Files("Migrations"), testing::SizeIs(StateMigrator::CurrentVersion - 7));
  EXPECT_THAT(Files("Migrations"), testing::Contains("0007.save.xml"));
}

TEST_F(Migration, SavesOfThisVersionAndNewerOnesStayAsTheyAre) {
  const std::string current =
      engine::Format(R"(<root client="22003001" version="{0}"/>)", int{StateMigrator::CurrentVersion});
  for (std::string_view text : {OldSaves::NewerClient, std::string_view(current), std::string_view("<other/>")}) {
    ASSERT_TRUE(Migrate(text));
    std::string after = Save.OuterXml();
    Save.Parse(text);
    EXPECT_EQ(after, Save.OuterXml());
  }
  EXPECT_TRUE(Files("Upgrades").empty());
  EXPECT_TRUE(Files("Migrations").empty());
}

TEST_F(Migration, AFailureIsReportedAndTheSaveIsKeptBeside) {
  EXPECT_FALSE(Migrate(R"(<root client="21000000" version="1"><gameplay/></root>)"));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("Failed to migrate save (local? False)")));
  EXPECT_TRUE(VQ::XmlUtils::LoadXmlDocumentFromSave("Upgrades/21000000.save.xml", false, 0).Success());
  // Without room for the backups the player plays on.
  engine::Files::Script([](engine::FileAct, const std::filesystem::path&) { return ENOSPC; });
  EXPECT_TRUE(Migrate(OldSaves::Version7));
}

TEST_F(Migration, MoneyOfLaterLevelsGoes) {
  constexpr std::string_view text = R"xml(<root><gameplay cur_level_id="(0, 5)"/><balance>
    <level name="(0, 0)"/><level name="(0, 5)"/><level name="(1, 0)"/><level name="(0, 1)"/></balance></root>)xml";
  EXPECT_EQ(Step(1, text), R"xml(<root><gameplay cur_level_id="(0, 5)"/><balance><level name="(0, 0)"/>)xml"
                           R"xml(<level name="(0, 5)"/></balance></root>)xml");
}

TEST_F(Migration, TimesBecomeTimers) {
  engine::Clock::Stop(engine::DateTime::FromUnixSeconds(5000));
  Step(2, R"(<root><inAppTime levelStart="63000000000000" SpendInApp="1m"/></root>)");
  MigrationSteps[3](Save);
  VQ::XmlNode timer = Save.FirstChild("root").FirstChild("inAppTime").FirstChild("timers").FirstChild();
  EXPECT_STREQ(timer.Attribute("name"), "level");
  EXPECT_STREQ(timer.Attribute("start_time"), "864403200");
  EXPECT_STREQ(timer.Attribute("spend_in_app_time"), "60000");
  EXPECT_STREQ(timer.Next().Attribute("name"), "meta_quest");
  EXPECT_STREQ(timer.Next().Attribute("start_time"), "5000");
}

TEST_F(Migration, Version5StartsAnewWithItsWorldMapMoney) {
  std::string text = Step(4, R"xml(<root><gameplay cur_level_id="(1, 3)" last_save_time="7"><level_state/></gameplay>
    <balance meta_soft="1.5M" hard="3"><level/></balance><robots a="1"><robot_state/></robots></root>)xml");
  EXPECT_THAT(text, testing::StartsWith(
                        R"xml(<root><gameplay cur_level_id="(0, 0)" last_save_time="7" old_level_id="(1, 3)")xml"
                        R"xml( migration_reward_collected="false"/><balance meta_soft="1500000"/><robots/>)xml"
                        R"xml(<tutorials><tutorial name="Meta_intro" value="true"/>)xml"));
}

struct UnsavedGame : IGameState {
  void Save() override {}
  bool SaveNow() override { return true; }
  engine::DateTime Now() const override { return {}; }
  void TryRefreshConfigs() override {}
  bool IsFirstSession() const override { return false; }
};

struct Collector : IRewardCollector {
  const MigrationController& Controller;
  std::vector<std::string> Granted;
  explicit Collector(const MigrationController& controller) : Controller(controller) {}
  void CollectReward(const RewardInfo& reward, std::string_view source) override {
    Granted.push_back(
        engine::Format("{0}: {1} hard, {2} left", source, reward.Hard, Controller.Compensations().size()));
  }
};

TEST_F(Migration, CompensationsAreGrantedOnce) {
  ASSERT_TRUE(Migrate(OldSaves::Version6));
  UnsavedGame game;
  MigrationController controller(game);
  controller.Load(Root.FirstChild("compensation"));
  VQ::XmlDocument saved;
  controller.Save(saved.AddChild("compensation"));
  controller.Load(saved.FirstChild());
  Collector collector(controller);
  controller.SilentlyTakeCompensations(collector);
  controller.SilentlyTakeCompensations(collector);
  EXPECT_THAT(collector.Granted, testing::ElementsAre("compensation_full_auto: 150 hard, 1 left",
                                                      "compensation_newer_compensation: 0 hard, 0 left"));
}

}  // namespace
}  // namespace Verdalis
