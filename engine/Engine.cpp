#include "engine/Engine.h"

#include <SDL.h>
#include <malloc.h>

#include "engine/controls/Controls.h"
#include "engine/device/Device.h"
#include "engine/drawing/Screen.h"
#include "engine/frames/Frames.h"
#include "engine/frames/Routines.h"
#include "engine/frames/Tween.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"
#include "engine/sound/Sound.h"
#include "engine/web/Web.h"

namespace engine {

bool Start(const Settings& settings) {
  // Freed memory stays with the game: a frame, a save and a load each need as much again.
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
  mallopt(M_ARENA_MAX, 1);  // nor does each thread keep its own

  SDL_SetHint(SDL_HINT_APP_NAME, settings.Title.c_str());  // as the desktop knows its sound and why its screen stays on
  if (settings.IsHeadless) Clock::Stop(Clock::UtcNow(), Clock::LocalNow() - Clock::UtcNow());
  StartDevice(settings.IsHeadless);
  StartWeb();

  // Within a pass, rooms have their turns in this order.
  StartRoutines();
  StartTweens();
  StartObjects();
  StartPackages();
  StartControls();
  StartDrawing();
  StartSound(settings.IsHeadless);

  RegisterControls();
  RegisterDrawing();
  RegisterSound();
  return settings.IsHeadless || Screen::OpenWindow(settings.Title);
}

void Stop() {
  Scenes::DestroyAll();
  StopSound();
  StopDrawing();
  StopControls();
  StopPackages();
  StopWeb();
  Frames::Reset();
  Clock::Run();
}

}  // namespace engine
