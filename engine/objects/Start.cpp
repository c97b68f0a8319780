/*
 * Hooks the life of objects into the passes of every frame and into the signals for pause, focus
 * and quitting.
 */
#include "engine/frames/Frames.h"
#include "engine/objects/Life.h"

namespace engine {

void StartObjects() {
  Frames::Passes& frame = Frames::Each();
  frame.Update.Add(&Life::Update);
  frame.LateUpdate.Add(&Life::LateUpdate);
  frame.Gui.Add(&Life::Gui);
  frame.End.Add(&Life::Free);
  Frames::PauseChanged().Add(&Life::TellPaused);
  Frames::FocusChanged().Add(&Life::TellFocused);
  Frames::Quitting().Add(&Life::TellQuitting);
}

}  // namespace engine
