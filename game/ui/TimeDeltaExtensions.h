// How long something takes, in the player's language.
#pragma once

#include "framework/core/TimeDelta.h"

namespace Verdalis::TimeDeltaExtensions {

using VQ::Utils::TimeDelta;

std::string PrettySec(TimeDelta span);            // "75s"
std::string PrettyHm(TimeDelta span);             // "26:03"
std::string PrettyShort(TimeDelta span);          // "26h 3m", "3m"
std::string PrettyShortWithDays(TimeDelta span);  // "1d 2h", "2h 3m"

}  // namespace Verdalis::TimeDeltaExtensions
