#include "game/windows/Windows.h"

#include "game/windows/QuitWindow.h"

namespace Verdalis {

void RegisterWindows() { engine::Types::Add<QuitWindow>(); }

}  // namespace Verdalis
