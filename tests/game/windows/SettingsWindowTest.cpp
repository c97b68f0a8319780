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
  VerdalisContext::Instance().WindowManager.ShowWindow<SettingsWindow>({});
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
}

}  // namespace
}  // namespace Verdalis
