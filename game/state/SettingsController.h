#pragma once

#include "game/state/BaseStateController.h"

namespace Verdalis {

class LocaleController;

// What the player switches in the settings. The switches are saved with the next save.
class SettingsController final : public BaseStateController {
 public:
  SettingsController(IGameState& owner, LocaleController& localeController)
      : BaseStateController(owner), _localeController(localeController) {}

  bool SoundsEnabled() const { return _soundsEnabled; }
  void SetSoundsEnabled(bool isEnabled);
  bool MusicEnabled() const { return _musicEnabled; }
  void SetMusicEnabled(bool isEnabled);
  bool NotificationsEnabled() const { return _notificationsEnabled; }
  void SetNotificationsEnabled(bool isEnabled) { _notificationsEnabled = isEnabled; }
  void ChangeLocale();  // to the next language

  void Describe(engine::Fields& f) override;

 private:
  LocaleController& _localeController;
  bool _soundsEnabled = true;
  bool _musicEnabled = true;
  bool _notificationsEnabled = true;
};

}  // namespace Verdalis
