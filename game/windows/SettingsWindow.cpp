#include "game/windows/SettingsWindow.h"

#include "engine/device/Device.h"
#include "engine/device/Notifications.h"
#include "game/services/HelpshiftController.h"
#include "game/shell/context/OutsideLinks.h"
#include "game/state/AbTestController.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/GameState.h"
#include "game/state/Reports.h"
#include "game/state/SettingsController.h"

namespace Verdalis {

void SettingsWindow::WhenOpened() {
  auto& settings = Player<SettingsController>();
  const auto connect = [&](Switcher& trigger, bool isOn, void (SettingsController::*set)(bool)) {
    trigger.Init(isOn);
    trigger.AddAction({&settings, set});
  };
  connect(*SoundTrigger, settings.SoundsEnabled(), &SettingsController::SetSoundsEnabled);
  connect(*MusicTrigger, settings.MusicEnabled(), &SettingsController::SetMusicEnabled);
  connect(*NotificationTrigger, settings.NotificationsEnabled(), &SettingsController::SetNotificationsEnabled);
  LanguageChangeButton->Clicked.Add({&settings, &SettingsController::ChangeLocale});

  // Not every machine and build has these.
  NotificationTrigger->Owner().SetActive(engine::LocalNotifications::Current().AreSeen());
  PrivacyButton->Owner().SetActive(HasOutsideLink(OutsideLink::Privacy));
  PrivacyButton->Clicked.Add({this, &SettingsWindow::ReadPrivacyPolicy});
  HelpshiftButton->Owner().SetActive(Player<HelpshiftController>().HasDesk());
  HelpshiftButton->Clicked.Add({this, &SettingsWindow::AskForHelp});

  DevInfo->SetText("Reported as " + engine::Device::Current().Id());
  const auto& tests = Player<AbTestController>();
  for (const AbTestInfo& test : tests.AbConfig().AbTestInfos)
    DevInfo->AppendLine(
        engine::Format("Test {0}: {1}", test.Name, tests.GetSegmentForAnalytics(test.Name).value_or("None")));
}

void SettingsWindow::ReadPrivacyPolicy() { OpenOutside(OutsideLink::Privacy); }

void SettingsWindow::AskForHelp() {
  Reports().LogEvent(Events::Analytics::SupportOpenedEvent());
  Player<HelpshiftController>().ShowFaq();
}

}  // namespace Verdalis
