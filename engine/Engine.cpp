#include "engine/Engine.h"

#include "engine/frames/Frames.h"
#include "engine/frames/Promise.h"
#include "engine/frames/Routines.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"

namespace engine {

void Start(const Settings& settings) {
  if (settings.IsHeadless) Clock::Stop(Clock::UtcNow());
  StartMainThreadQueue();
  StartRoutines();  // ends what a destroyed object runs before its memory goes
  StartObjects();
  StartPackages();
}

void Stop() {
  Scenes::DestroyAll();
  StopPackages();
  Frames::Reset();
}

}  // namespace engine
