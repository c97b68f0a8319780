#pragma once

#include "engine/base/Enum.h"

namespace engine {

// How a way is covered over its time. Back overshoots, bounce falls back a few times.
ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InExpo,
     OutExpo, InOutExpo, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce)

// The share of the way at a share of the time, both 0 at the start and 1 at the end.
float Eased(Ease ease, float share);

}  // namespace engine
