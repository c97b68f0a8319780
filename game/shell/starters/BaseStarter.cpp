#include "game/shell/starters/BaseStarter.h"

#include "game/shell/context/VerdalisContext.h"

namespace Verdalis {

void BaseStarter::WhenCreated() {
  GameComponent::WhenCreated();
  VerdalisContext::Instance().TryCreateGame();
}

void BaseStarter::WhenFirstFrame() {
  VerdalisContext::Instance().WindowManager.RefreshSceneRelatedWindows();
  Init();
}

void BaseStarter::WhenUpdated() {
  GameComponent::WhenUpdated();  // once
  Start();
}

}  // namespace Verdalis
