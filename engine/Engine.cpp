#include "engine/Engine.h"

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
  StartDrawing();
  if (!settings.IsHeadless) Screen::OpenWindow(settings.Title);
  StartPackages();
}

void Stop() {
  Scenes::DestroyAll();
  StopDrawing();
  StopPackages();
  Frames::Reset();
}

}  // namespace engine
