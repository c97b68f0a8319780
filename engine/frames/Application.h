#pragma once

#include "engine/base/Base.h"

union SDL_Event;

namespace engine {

// The loop around the frames. It ends when the game quits, its window is closed or the system asks it to end.
namespace Application {

// In step with the machine's clock, at most 60 frames a second, fewer while the player works in another window. The
// window tells when the game pauses.
void Run();
// The same game without a window: 60 frames to each second of its own time, as fast as the machine can.
void Run(double seconds);

// Other windows hide the game, which goes on unseen.
void SetCovered(bool isHidden);

// Keys, pointer, fingers, and what the window tells of its picture. Comes before the frame's input pass.
Signal<const SDL_Event&>& Events();
// Ten times a second while no frame runs.
Signal<>& WhilePaused();

}  // namespace Application
}  // namespace engine
