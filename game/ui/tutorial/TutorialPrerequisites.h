#pragma once

#include "game/ui/tutorial/TutorialDesc.h"

namespace Verdalis {

class FarmInfoProvider;

// Whether what a tutorial needs holds now; nothing for a kind that can't be tested.
std::optional<bool> IsPrerequisiteCompleted(const TutorialPrerequisite& prerequisite, const FarmInfoProvider& info);

}  // namespace Verdalis
