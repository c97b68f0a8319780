#pragma once

#include <span>

#include "engine/drawing/Painter.h"

namespace engine {

struct Hole {
  Rect Area;  // in the world
  bool IsRound = true;
};

// Covers the rectangle with a colour, but for the holes, whose edges are soft.
void DrawTint(Painter& painter, const Matrix& toWorld, const Rect& rect, Color tint, std::span<const Hole> holes);

}  // namespace engine
