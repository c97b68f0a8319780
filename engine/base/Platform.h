#pragma once

#include "engine/base/Enum.h"

namespace engine {

ENUM(Platform, Desktop, IPhone = 8, Android = 11)

ENUM(Language, English, Russian, ChineseSimplified, Portuguese, Spanish, Italian, French, Japanese, Korean, German,
     Chinese, ChineseTraditional, Ukrainian, Unknown = 42)

ENUM(Reachability, NotReachable, CarrierNetwork, LocalNetwork)

// On the thread that runs the program: the only one that may touch objects, events and settings.
bool IsMainThread();

}  // namespace engine
