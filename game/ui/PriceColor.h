#pragma once

#include "engine/base/Geometry.h"

namespace Verdalis {

// On a button: white, or red when the player has too little.
constexpr engine::Color PriceColor(bool canPay) { return canPay ? engine::Color() : engine::Color{1, 0.62F, 0.55F, 1}; }

}  // namespace Verdalis
