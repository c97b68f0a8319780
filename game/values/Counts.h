#pragma once

#include "engine/base/Numbers.h"

namespace Verdalis {

// For what is counted: a sum or product that is too large stays at the limit instead of turning negative.
inline int LimitedSum(int a, int b) { return engine::ToInt32(double{1} * a + b); }
inline int LimitedProduct(int a, int b) { return engine::ToInt32(double{1} * a * b); }

}  // namespace Verdalis
