#include "game/state/GameplayController.h"
#include "game/state/LocaleController.h"
#include "game/state/NotificationController.h"
#include "game/state/RateAppController.h"
#include "game/state/SettingsController.h"
#include "game/state/TimeController.h"
#include "game/state/VersionUpdateController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using engine::DateTime;
using engine::Frames::SetPaused;
using testing::ElementsAre;
using testing::IsEmpty;

struct NotificationTest : StateTest {
  static constexpr LevelId First{0, 0};
  DefsConfig& DefsRules = Configs.Edit<DefsConfig>();
  FarmConfig& FarmRules = Configs.Edit<FarmConfig>();
  GameplayController Gameplay{*this, Farm, Defs};
  LocaleController Locale{*this, Configs};
  SettingsController Settings{*this, Locale};
  std::unordered_map<std::string, std::string>& Texts = Configs.Edit<LocaleConfig>("English").Translations;
  engine::SilentNotifications& Phone = *new engine::SilentNotifications;

  NotificationTest() {
    engine::LocalNotifications::Set(std::unique_ptr<engine::LocalNotifications>(&Phone));
    DefsRules.NotificationInfo = {9, 22};
    Texts = {{"Notifications.OfflineIncome.Title", "Money"},
             {"Notifications.OfflineIncome.Message", "Come"},
             {"Notifications.LetsPlay.Title", "Play"},
             {"Notifications.LetsPlay.Message", "Come back"}};
    FarmRules.FarmInfo.Regions.emplace_back().Levels.emplace_back().LevelId = First;
    FarmRules.FarmInfo.Regions[0].Levels[0].Fields.resize(2);
    FarmRules.FarmInfo.Regions[0].Levels[0].Quests.resize(1);  // there is something left to do
    FarmRules.FarmInfo.Fields.resize(2);
    Defs.Init();
    Farm.Init();
    Locale.PostLoad();
    Gameplay.StartLevel();
    Gameplay.TryOpenField(First, 0);
    Gameplay.TryOpenField(First, 1);
    Gameplay.GetFieldState(First, 1)->ActiveWorkerName = "Robby";
  }
  ~NotificationTest() override { engine::LocalNotifications::Set(nullptr); }

  std::unique_ptr<NotificationController> Started() {
    return std::make_unique<NotificationController>(*this, VQ::EngineContext::Instance(), Locale, Defs, Gameplay, Farm,
                                                    Settings);
  }
  // What is planned when the game is left at that time.
  std::vector<std::string> PlannedAt(DateTime time) {
    engine::Clock::Stop(time);
    SetPaused(true);
    SetPaused(false);
    std::vector<std::string> planned;
    for (const auto& each : Phone.Planned)
      planned.push_back(engine::Format("{0} {1} {2}", each.Id, each.Title, each.FireTime));
    return planned;
  }
};

TEST_F(NotificationTest, CallThePlayerBackByDay) {
  Phone.Planned.resize(3);  // from an earlier run
  auto notifications = Started();
  EXPECT_THAT(Phone.Planned, IsEmpty());
  EXPECT_THAT(PlannedAt(DateTime::Of(2024, 5, 15, 10, 30)),
              ElementsAre("0 Money 2024-05-15 11:30:00", "1000 Play 2024-05-16 11:30:00"));
  EXPECT_THAT(PlannedAt(DateTime::Of(2024, 5, 15, 21, 30)),
              ElementsAre("0 Money 2024-05-15 22:30:00", "1000 Play 2024-05-16 22:30:00"));
  EXPECT_THAT(PlannedAt(DateTime::Of(2024, 5, 15, 22, 10)),
              ElementsAre("0 Money 2024-05-16 09:10:00", "1000 Play 2024-05-17 09:10:00"));
  DefsRules.NotificationInfo = {12, 11};  // no hour is allowed
  EXPECT_THAT(PlannedAt(DateTime::Of(2024, 5, 15, 10, 30)), IsEmpty());

  notifications->Reset();
  DefsRules.NotificationInfo = {9, 22};
  EXPECT_THAT(PlannedAt(DateTime::Of(2024, 5, 15, 10, 30)), IsEmpty());
}

TEST_F(NotificationTest, StopWhenThereIsNothingToCallFor) {
  auto notifications = Started();
  const DateTime noon = DateTime::Of(2024, 5, 15, 12);
  const auto expectNoneWhile = [&](auto& value, auto other) {
    ASSERT_EQ(PlannedAt(noon).size(), 2U);
    std::swap(value, other);
    EXPECT_THAT(PlannedAt(noon), IsEmpty());
    std::swap(value, other);
  };
  expectNoneWhile(Gameplay.GetFieldState(First, 1)->ActiveWorkerName, WorkerName::Farmer());
  expectNoneWhile(FarmRules.FarmInfo.CommonInfo.OfflineIncomeStartLevel, 2);
  ASSERT_EQ(PlannedAt(noon).size(), 2U);
  Settings.SetNotificationsEnabled(false);
  EXPECT_THAT(PlannedAt(noon), IsEmpty());  // also those of the pause before
}

TEST_F(NotificationTest, AreWrittenInOneOfTheirVariants) {
  Texts["Notifications.Notifications.OfflineIncome_0.Title"] = "Gold";
  Texts["Notifications.Notifications.OfflineIncome_0.Message"] = "Now";
  Texts["Notifications.Notifications.OfflineIncome_1.Title"] = "No message";
  auto notifications = Started();
  std::set<std::string> titles;
  for (int i = 0; i < 40; ++i) {
    PlannedAt(DateTime::Of(2024, 5, 15, 12));
    titles.insert(Phone.Planned.at(0).Title + ": " + Phone.Planned.at(0).Text);
  }
  EXPECT_THAT(titles, ElementsAre("Gold: Now", "Money: Come"));
}

TEST_F(NotificationTest, ATapIsReportedOnce) {
  Phone.Tapped = 1000;
  WhatHappened();
  auto notifications = Started();
  SetPaused(true);
  SetPaused(false);
  EXPECT_THAT(WhatHappened(), testing::Contains(R"(push_notification_click{"push_type":"LetsPlay"})").Times(1));
  EXPECT_EQ(Phone.TimesRemoved, 2);
  ASSERT_EQ(Phone.Channels.size(), 1U);
  EXPECT_EQ(Phone.Channels[0].Id, "Verdalis_0");
}

TEST_F(StateTest, ARatingIsAskedForNowAndThen) {
  engine::Clock::Stop(DateTime::Of(2024, 5, 15, 12));
  Configs.Edit<DefsConfig>().RateFreqInfo = {5, 3, VQ::TimeDelta::FromHours(24)};
  Defs.Init();
  TimeController time(*this);
  RateAppController rating(*this, Defs, time);
  EXPECT_FALSE(rating.CanShowRateMeWindow({0, 4}));
  EXPECT_TRUE(rating.CanShowRateMeWindow({0, 5}));
  rating.UpdateRateAskingInfo({0, 5});
  EXPECT_FALSE(rating.CanShowRateMeWindow({0, 8}));
  engine::Clock::Advance(24 * 3600);
  time.Update();
  EXPECT_FALSE(rating.CanShowRateMeWindow({0, 7}));
  EXPECT_TRUE(rating.CanShowRateMeWindow({0, 8}));

  RateAppController loaded(*this, Defs, time);
  LoadInto(loaded, SavedBy(rating));
  EXPECT_FALSE(loaded.CanShowRateMeWindow({0, 7}));
  EXPECT_TRUE(loaded.CanShowRateMeWindow({0, 8}));
  rating.DontDisturb();
  LoadInto(loaded, SavedBy(rating));
  EXPECT_FALSE(loaded.CanShowRateMeWindow({0, 100}));
}

TEST_F(StateTest, NewVersionsAreReported) {
  Configs.Edit<FarmConfig>().VersionInfo.Value = "balance 7";
  Farm.Init();
  IsFirst = true;
  VersionUpdateController versions(*this, Farm);
  versions.Init();
  versions.PostLoad();
  versions.UpdateApplicationVersion("0.22.0");
  versions.UpdateConfigVersion("balance 7");
  versions.UpdateConfigVersion("balance 8");
  EXPECT_THAT(WhatHappened(),
              ElementsAre("client_version=0.22.0", "start_config_version=balance 7", "config_version=balance 7",
                          "start_config_version=balance 7", "config_version=balance 8",
                          R"(config_update{"previous_version":"balance 7","current_version":"balance 8"})"));

  IsFirst = false;
  VersionUpdateController later(*this, Farm);
  later.Init();
  LoadInto(later, SavedBy(versions));
  later.PostLoad();
  later.UpdateConfigVersion("balance 8");
  EXPECT_THAT(WhatHappened(), ElementsAre("start_config_version=balance 7", "config_version=balance 8"));
  LoadInto(later, "<v last_app_version=\"0.21.0\"/>");  // from before the start was recorded
  later.PostLoad();
  later.UpdateApplicationVersion("0.22.0");
  later.UpdateConfigVersion("balance 7");
  EXPECT_THAT(WhatHappened(), ElementsAre("client_version=0.22.0",
                                          R"(version_update{"previous_version":"0.21.0","current_version":"0.22.0"})",
                                          "start_config_version=before balance 7", "config_version=balance 7"));
}

}  // namespace
}  // namespace Verdalis
