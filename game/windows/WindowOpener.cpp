#include "game/windows/WindowOpener.h"

#include "engine/controls/Control.h"
#include "game/shell/starters/PlayedStarter.h"
#include "game/shell/starters/SceneScope.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void WindowOpener::WhenCreated() {
  GameComponent::WhenCreated();
  Get<engine::Button>()->Clicked.Add({this, &WindowOpener::Open});
}

void WindowOpener::Open() { engine::Scenes::Find<PlayedStarter>()->PlayedScope().Windows().ShowWindow(Window); }

}  // namespace Verdalis
