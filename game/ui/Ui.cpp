#include "game/ui/Ui.h"

#include "game/ui/kit/AspectUtility.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"
#include "game/ui/kit/ButtonClickSound.h"
#include "game/ui/kit/CollectManager.h"
#include "game/ui/kit/LocaleText.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/ui/windows/WindowBackground.h"
#include "game/ui/windows/WindowController.h"

namespace Verdalis {

void RegisterUi() {
  engine::Types::Add<AspectUtility, BalanceUpdateAnimation, ButtonClickSound, CollectManager, LocaleText,
                     ScrollRectController, WindowBackground, WindowController>();
}

}  // namespace Verdalis
