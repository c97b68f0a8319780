#pragma once

#include "engine/base/Base.h"

union SDL_Event;

namespace engine {

// The loop around the frames. It ends when the game quits, its window is closed or the system asks it to end.
namespace Application {

// In step with the machine's clock, at most 60 frames a second. The window tells when the game pauses.
void Run();
// The same game without a window: 60 frames to each second of its own time, as fast as the machine can.
void Run(double seconds);

// Everything that isn't about the window itself: keys, pointer, fingers. Comes before the frame's input pass.
Signal<const SDL_Event&>& Events();
// Ten times a second while no frame runs.
Signal<>& WhilePaused();

}  // namespace Application
}  // namespace engine
