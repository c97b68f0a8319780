#pragma once

#include <span>

#include "engine/drawing/Painter.h"

namespace engine {

// An ellipse, or a rectangle with soft corners.
struct Hole {
  Rect Area;  // in the world
  bool IsRound = true;

  static constexpr int Steps = 64;  // around it
  Vector2 EdgeAt(int step, float outwards) const;
};

// Covers the rectangle with a colour, but for the holes, whose edges are soft.
void DrawTint(Painter& painter, const Matrix& toWorld, const Rect& rect, Color tint, std::span<const Hole> holes);

}  // namespace engine
