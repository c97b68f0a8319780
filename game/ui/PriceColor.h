#pragma once

#include "engine/base/Geometry.h"

namespace Verdalis {

constexpr engine::Color TooDear{0xB4 / 255.0F, 0x25 / 255.0F, 0x1F / 255.0F, 1};

// On a button with a `ButtonStateBasedSprite`: white, or red when the player has too little.
constexpr engine::Color PriceColor(bool canPay) { return canPay ? engine::Color() : TooDear; }

}  // namespace Verdalis
