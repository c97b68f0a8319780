#pragma once

#include "engine/objects/Component.h"

namespace engine {

// Its object keeps its own place beside a group's other children: a frame's title, the button at its corner.
class Loose : public Component {};

}  // namespace engine
