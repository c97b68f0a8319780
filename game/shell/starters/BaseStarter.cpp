#include "game/shell/starters/BaseStarter.h"

#include "engine/controls/Input.h"
#include "game/shell/context/VerdalisContext.h"

namespace Verdalis {

void BaseStarter::WhenCreated() {
  GameComponent::WhenCreated();
  VerdalisContext::Instance().TryCreateGame();
}

void BaseStarter::WhenFirstFrame() {
  engine::Input::SetMultiTouch(false);
  VerdalisContext::Instance().WindowManager.RefreshSceneRelatedWindows();
  Init();
}

void BaseStarter::WhenUpdated() {
  if (!std::exchange(_hasStarted, true)) Start();
}

}  // namespace Verdalis
