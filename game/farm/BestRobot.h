#pragma once

#include <string>

#include "game/records/AbilityStates.h"

namespace Verdalis {

class FarmInfoProvider;

// The name of the robot in the paddock that suits a place best; empty when none waits there. A field takes the one that
// brings most on it. Truck and conveyors have no use for its income: they take one with abilities for them, and of
// several or none the one that a field misses least.
std::string FindBestRobotFor(const Machine& place, const FarmInfoProvider& info);

}  // namespace Verdalis
