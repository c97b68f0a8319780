#include "game/windows/Windows.h"

#include "game/windows/QuitWindow.h"
#include "game/windows/SettingsWindow.h"

namespace Verdalis {

void RegisterWindows() { engine::Types::Add<QuitWindow, SettingsWindow>(); }

}  // namespace Verdalis
