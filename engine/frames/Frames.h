#pragma once

#include "engine/base/Base.h"

namespace engine {

// The order of a frame: input, pointer events, first frames and updates of components, routines, tweens, late updates,
// layout, drawing, the GUI pass; then what was destroyed is freed and scenes change.
namespace Frames {

// The moments of a frame that other rooms fill. Listeners run in the order of adding; each room adds its own when the
// engine starts.
struct Passes {
  Signal<> Input, Pointer, Update, Routines, Tweens, LateUpdate, Layout, Draw, Gui, End;
};
Passes& Each();

// Runs one frame of that length. Does nothing while the game is paused.
void Step(float unscaledSeconds);

// Told to components and listeners only on a real change.
void SetPaused(bool isPaused);
void SetFocused(bool inFocus);
void Quit();  // tells it, then the loop ends and everything is destroyed
bool IsPaused();
bool IsFocused();
bool IsQuitting();

Signal<bool>& PauseChanged();
Signal<bool>& FocusChanged();
Signal<>& Quitting();

void Reset();  // without listeners, running and in focus, as before the first start

}  // namespace Frames
}  // namespace engine
