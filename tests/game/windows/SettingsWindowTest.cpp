#include "engine/device/Device.h"
#include "engine/device/Notifications.h"
#include "framework/core/ProjectContext.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/GameState.h"
#include "game/state/LocaleController.h"
#include "game/state/SettingsController.h"
#include "game/windows/SettingsWindow.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

TEST(SettingsWindow, SwitchesWhatThePlayerTaps) {
  GameDriver play("Farm_Earth");
  play.Run(3);  // the farm comes nearer
  play.Tap("OpenSettingsButton");
  play.Run(1);
  const auto& settings = Player<SettingsController>();
  const auto* mark = &play.Find<engine::Image>("SoundTrigger/Mark");
  const auto on = mark->Sprite;

  play.Tap("SoundTrigger/Title");
  EXPECT_FALSE(settings.SoundsEnabled());
  EXPECT_TRUE(settings.MusicEnabled());
  EXPECT_NE(mark->Sprite, on);
  play.Tap("SoundTrigger/Title");
  EXPECT_TRUE(settings.SoundsEnabled());
  EXPECT_EQ(mark->Sprite, on);

  const auto& language = Player<LocaleController>();
  const auto before = language.CurrentLocale();
  play.Tap("LanguageChangeButton");
  EXPECT_NE(language.CurrentLocale(), before);
  EXPECT_FALSE(play.Find("HelpshiftButton").IsActiveSelf()) << "nobody would answer";
}

TEST(SettingsWindow, LeadsToTheSupportDeskWhereThereIsOne) {
  setenv("VERDALIS_HELPSHIFT_DOMAIN_NAME", "help.example.com", 1);
  GameDriver play("Farm_Earth");
  unsetenv("VERDALIS_HELPSHIFT_DOMAIN_NAME");
  std::string opened;
  engine::Device::Current().Open = [&](const std::string& address) {
    opened = address;
    return true;
  };
  VerdalisContext::Instance().WindowManager.ShowWindow<SettingsWindow>({});
  play.Run(1);
  play.Tap("HelpshiftButton");
  EXPECT_THAT(opened, testing::StartsWith("https://help.example.com/faq?language=en-US&id="));
  EXPECT_THAT(opened, testing::HasSubstr("&paid=false&"));
  EXPECT_THAT(opened, testing::HasSubstr("&a_b_tests=none&build_version=" +
                                         VQ::ProjectContextResolver::Version().ClientVerString() + "&"));
  EXPECT_THAT(opened, testing::EndsWith("&total_spent=0&apps_list=Dunmoor&os_list=PC"));
  play.Tap("LanguageChangeButton");
  play.Tap("HelpshiftButton");
  EXPECT_THAT(opened, testing::HasSubstr("?language=de-DE&"));
}

TEST(SettingsWindow, OffersRemindersWhereTheyAreSeen) {
  struct Shown : engine::SilentNotifications {
    bool AreSeen() const override { return true; }
  };
  for (const bool areSeen : {false, true}) {
    GameDriver play("Farm_Earth");
    if (areSeen) engine::LocalNotifications::Set(std::make_unique<Shown>());
    VerdalisContext::Instance().WindowManager.ShowWindow<SettingsWindow>({});
    play.Run(1);
    EXPECT_EQ(play.Find("NotificationTrigger").IsActiveSelf(), areSeen);
    engine::LocalNotifications::Set(nullptr);
  }
}

}  // namespace
}  // namespace Verdalis
