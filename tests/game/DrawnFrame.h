#pragma once

#include "engine/drawing/DisplayList.h"
#include "engine/drawing/GraphicsDevice.h"

// Draws as much as a window does for a frame.
inline void DrawFrame() { engine::UpdatePicture(); }
