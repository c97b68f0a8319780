/*
 * Flips the player's switches and steps through the languages. Sound and music fire an event only
 * when the value really changes, so setting the same value again is silent.
 */
#include "game/state/SettingsController.h"

#include "framework/events/EventManager.h"
#include "framework/xml/XmlElementExtensions.h"
#include "game/events/ApplicationEvents.h"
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

// Round the list to the next one that can be read.
void SettingsController::ChangeLocale() {
  auto languages = LocaleUtils::SupportedLanguages;
  // Turning the copied list until the current language is last makes the search below begin with
  // its successor: A, B, C with B current becomes C, A, B. B itself is chosen only when no other
  // has texts.
  if (auto* current = std::ranges::find(languages, _localeController.CurrentLocale()); current != languages.end())
    std::ranges::rotate(languages, current + 1);
  const auto* next =
      std::ranges::find_if(languages, [this](engine::Language each) { return _localeController.HasTexts(each); });
  if (next != languages.end()) _localeController.SetCurrentLocale(*next);
}

void SettingsController::Describe(engine::Fields& f) {
  f("sound", _soundsEnabled);
  f("music", _musicEnabled);
  f("notifications", _notificationsEnabled);
}

}  // namespace Verdalis
