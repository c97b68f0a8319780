#include "game/ui/windows/GoByItself.h"

#include "engine/controls/Pointer.h"
#include "engine/frames/Routines.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

void GoByItself(BaseWindow& window) {
  if (!window.Controller().IsInteractable()) return;
  window.Hide();
  engine::Run(window, [] {
    engine::Pointer::TellOfNews();
    return false;  // until it has gone
  });
}

}  // namespace Verdalis
