#pragma once

union SDL_Event;

namespace engine {

// The developers' menus: inside a component's `WhenGui`, Dear ImGui's functions can be called.
namespace Gui {

// Mouse, wheel, keys and text.
void Take(const SDL_Event& event);
// The pointer is over a menu, or holds one: the game below doesn't get it.
bool WantsPointer();

}  // namespace Gui
}  // namespace engine
