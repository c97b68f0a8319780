#include "game/state/SettingsController.h"

#include "framework/events/EventManager.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/events/GameEvents.h"
#include "game/state/LocaleController.h"

namespace Verdalis {

void SettingsController::SetSoundsEnabled(bool isEnabled) {
  if (std::exchange(_soundsEnabled, isEnabled) != isEnabled)
    VQ::EventManager::Fire(Events::Settings_SoundChanged{isEnabled});
}

void SettingsController::SetMusicEnabled(bool isEnabled) {
  if (std::exchange(_musicEnabled, isEnabled) != isEnabled)
    VQ::EventManager::Fire(Events::Settings_MusicChanged{isEnabled});
}

void SettingsController::ChangeLocale() {
  const auto& languages = LocaleUtils::SupportedLanguages;
  const auto* current = std::ranges::find(languages, _localeController.CurrentLocale());
  bool isLast = current == languages.end() || current + 1 == languages.end();
  _localeController.SetCurrentLocale(isLast ? languages.front() : *(current + 1));
}

void SettingsController::Describe(engine::Fields& f) {
  f("sound", _soundsEnabled);
  f("music", _musicEnabled);
  f("notifications", _notificationsEnabled);
}

}  // namespace Verdalis
