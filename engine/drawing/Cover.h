#pragma once

struct SDL_Window;
union SDL_Event;

namespace engine {

// Whether other windows hide all of this one. SDL doesn't tell; X does, unless the desktop keeps a picture of each
// window for its effects. Other systems say nothing. Nor does SDL tell that the whole display has gone, as at a logout:
// from `Ask` on the game then quits, and so is saved.
namespace Cover {

void Ask(SDL_Window* window);
bool IsTold(const SDL_Event& event);
bool IsFull(const SDL_Event& event);  // of one that tells it

}  // namespace Cover
}  // namespace engine
