#include "game/ui/Ui.h"

#include "game/ui/kit/LocaleText.h"
#include "game/ui/windows/WindowBackground.h"
#include "game/ui/windows/WindowController.h"

namespace Verdalis {

void RegisterUi() { engine::Types::Add<LocaleText, WindowBackground, WindowController>(); }

}  // namespace Verdalis
