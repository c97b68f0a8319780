#pragma once

#include <string>

namespace Verdalis {

// With just so many digits behind the point, halves away from zero: 1.25 is "1.3".
std::string PrintFixed(float value, int digits);

}  // namespace Verdalis
