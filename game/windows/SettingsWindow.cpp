#include "game/windows/SettingsWindow.h"

#include "game/state/GameState.h"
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
}

}  // namespace Verdalis
