#pragma once

#include <string>

#include "game/records/AbilityStates.h"

namespace Verdalis {

class FarmInfoProvider;

// The name of the robot in the paddock that suits a place best; empty when none is free for it. A field takes the one
// that brings most on it, the truck and the conveyors the one that is fastest there. But as long as fields lack a
// robot, open ones or the next that quests want one for, so many wait for them: the best hands, unless they have
// learned something for that machine. One that Lightning has replaced needs nobody.
std::string FindBestRobotFor(const Machine& place, const FarmInfoProvider& info);

}  // namespace Verdalis
