#include "game/windows/CloseButtonDummy.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/windows/fair/PlayerRobotsWindow.h"
#include "game/windows/shop/ShopWindow.h"

namespace Verdalis {

// Until the last window has gone, also one that was opened from there.
void CloseButtonDummy::Refresh() {
  const WindowManager& windows = VerdalisContext::Instance().WindowManager;
  const bool isFullscreen = windows.Current<ShopWindow>() || windows.Current<PlayerRobotsWindow>();
  Dummy->SetActive(isFullscreen || (Dummy->IsActiveSelf() && windows.HasAnyActiveWindows()));
}

}  // namespace Verdalis
