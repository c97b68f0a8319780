#pragma once

#include "engine/base/Enum.h"

namespace engine {

ENUM(Platform, Desktop, IPhone = 8, Android = 11)

ENUM(Language, English, Russian, ChineseSimplified, Portuguese, Spanish, Italian, French, Japanese, Korean, German,
     Chinese, ChineseTraditional, Ukrainian, Unknown = 42)

ENUM(Reachability, NotReachable, CarrierNetwork, LocalNetwork)

}  // namespace engine
