#include "game/windows/SettingsWindow.h"

#include "game/services/HelpshiftController.h"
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

  if (!Player<HelpshiftController>().HasDesk()) return;
  constexpr float Line = 200;
  auto& bounds = *Owner().Get<engine::Layout>();
  bounds.SetHeight(bounds.Size().Y + Line);
  HelpshiftButton->Owner().SetActive(true);
  HelpshiftButton->Clicked.Add({this, &SettingsWindow::AskForHelp});
}

void SettingsWindow::AskForHelp() {
  Reports().LogEvent(Events::Analytics::SupportOpenedEvent());
  Player<HelpshiftController>().ShowFaq();
}

}  // namespace Verdalis
