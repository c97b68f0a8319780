#include "game/windows/CloseButtonDummy.h"

#include "game/shell/context/VerdalisContext.h"

namespace Verdalis {

void CloseButtonDummy::WhenUpdated() {
  Dummy->SetActive(VerdalisContext::Instance().WindowManager.HasCloseButtonOver(Icon->WorldRect()));
}

}  // namespace Verdalis
