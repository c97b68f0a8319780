#include "engine/Engine.h"

#include "engine/frames/Frames.h"
#include "engine/frames/Promise.h"
#include "engine/frames/Routines.h"

namespace engine {

void Start(const Settings& settings) {
  if (settings.IsHeadless) Clock::Stop(Clock::UtcNow());
  StartMainThreadQueue();
  StartRoutines();
}

void Stop() { Frames::Reset(); }

}  // namespace engine
