#pragma once

#include "game/ui/kit/DevInfo.h"
#include "game/ui/kit/Switcher.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

class SettingsWindow final : public BaseWindow {
 public:
  engine::Handle<Switcher> SoundTrigger, MusicTrigger, NotificationTrigger;
  engine::Handle<engine::Button> LanguageChangeButton, PrivacyButton, HelpshiftButton;
  engine::Handle<WindowDebugText> DevInfo;
  void Describe(engine::Fields& f) override {
    FIELDS(f, SoundTrigger, MusicTrigger, NotificationTrigger, LanguageChangeButton, PrivacyButton, HelpshiftButton,
           DevInfo)
  }

 protected:
  void WhenOpened() override;

 private:
  void ReadPrivacyPolicy();
  void AskForHelp();
};

}  // namespace Verdalis
