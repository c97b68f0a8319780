#include "engine/Engine.h"

#include "engine/controls/Controls.h"
#include "engine/drawing/Screen.h"
#include "engine/frames/Frames.h"
#include "engine/frames/Promise.h"
#include "engine/frames/Routines.h"
#include "engine/frames/Tween.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"

namespace engine {

void Start(const Settings& settings) {
  if (settings.IsHeadless) Clock::Stop(Clock::UtcNow());
  StartMainThreadQueue();
  StartRoutines();  // what a destroyed object runs ends before its memory goes
  StartTweens();
  StartObjects();
  StartControls();
  StartDrawing();
  StartPackages();
  RegisterControls();
  RegisterDrawing();
  if (!settings.IsHeadless) Screen::OpenWindow(settings.Title);
}

void Stop() {
  Scenes::DestroyAll();
  StopControls();
  StopDrawing();
  StopPackages();
  Frames::Reset();
}

}  // namespace engine
