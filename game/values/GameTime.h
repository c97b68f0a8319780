#pragma once

#include <functional>

#include "engine/base/Time.h"

namespace Verdalis {

// What the game's own clock shows: every timer, sale and absence is measured with it. The game state sets it; until
// then it is the device's.
engine::DateTime GameNow();
void SetGameClock(std::function<engine::DateTime()> now);

}  // namespace Verdalis
