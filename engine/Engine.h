#pragma once

#include "engine/base/Base.h"

namespace engine {

struct Settings {
  std::string Title = "Verdalis";  // of the window
  bool IsHeadless = false;         // no window; only frames move the clock
};

// Starts the rooms in the order in which they build on each other and connects them to the passes of a frame. False
// when there is no window to be had.
bool Start(const Settings& settings = {});
// Destroys the scenes, then the lasting objects, and ends the rooms in reverse order.
void Stop();

}  // namespace engine
