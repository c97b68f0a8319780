#pragma once

#include "engine/drawing/Font.h"

namespace engine {

// What texts without a font use from now on; null: the engine's own again.
void SetDefaultFont(std::shared_ptr<Font> font);

}  // namespace engine
