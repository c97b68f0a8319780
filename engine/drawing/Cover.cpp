#include "engine/drawing/Cover.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include <cstdlib>

#include "engine/base/Console.h"
#include "engine/frames/Frames.h"

namespace engine {

#ifdef SDL_VIDEO_DRIVER_X11

namespace {

// Xlib lets no program go on without its display, so this is the last moment to save. It comes in the middle of a
// frame, whose objects can't be destroyed here.
int EndWithoutDisplay(Display*) {
  Guarded(&Frames::Quit);
  std::_Exit(1);
}

}  // namespace

void Cover::Ask(SDL_Window* window) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
  XSetIOErrorHandler(&EndWithoutDisplay);
  XWindowAttributes known;
  XGetWindowAttributes(info.info.x11.display, info.info.x11.window, &known);
  XSelectInput(info.info.x11.display, info.info.x11.window, known.your_event_mask | VisibilityChangeMask);
  SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
}

bool Cover::IsTold(const SDL_Event& event) {
  return event.type == SDL_SYSWMEVENT && event.syswm.msg->subsystem == SDL_SYSWM_X11 &&
         event.syswm.msg->msg.x11.event.type == VisibilityNotify;
}

bool Cover::IsFull(const SDL_Event& event) {
  return event.syswm.msg->msg.x11.event.xvisibility.state == VisibilityFullyObscured;
}

#else

void Cover::Ask(SDL_Window*) {}
bool Cover::IsTold(const SDL_Event&) { return false; }
bool Cover::IsFull(const SDL_Event&) { return false; }

#endif

}  // namespace engine
