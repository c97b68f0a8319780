#include "engine/drawing/Tint.h"

#include <numbers>

namespace engine {
namespace {

constexpr float SoftShare = 0.08f, CornerShare = 0.4f;  // of a hole's smaller half

// A solid middle and, around it, a ring that fades out.
void DrawHole(Painter& painter, const Hole& hole) {
  float soft = SoftShare * std::min(hole.Area.Width, hole.Area.Height) / 4;
  std::vector<Vertex> corners = {{hole.Area.Center(), {}, {1, 1, 1, 1}}};
  std::vector<int> triangles;
  for (int i = 0; i < Hole::Steps; ++i) {
    corners.push_back({hole.EdgeAt(i, -soft), {}, {1, 1, 1, 1}});
    corners.push_back({hole.EdgeAt(i, soft), {}, {1, 1, 1, 0}});
    int inner = 2 * i + 1, nextInner = 2 * ((i + 1) % Hole::Steps) + 1;
    triangles.insert(triangles.end(),
                     {0, inner, nextInner, inner, inner + 1, nextInner, nextInner, inner + 1, nextInner + 1});
  }
  painter.Draw(nullptr, corners, triangles, Blend::Erase);
}

}  // namespace

Vector2 Hole::EdgeAt(int step, float outwards) const {
  float angle = (static_cast<float>(step) + 0.5f) * 2 * std::numbers::pi_v<float> / Steps;
  Vector2 way = {std::cos(angle), std::sin(angle)}, half = Area.Size() / 2, radius = half;
  if (!IsRound) radius.X = radius.Y = CornerShare * std::min(half.X, half.Y);
  Vector2 corner = {std::copysign(half.X - radius.X, way.X), std::copysign(half.Y - radius.Y, way.Y)};
  return Area.Center() + corner + way * (radius + Vector2{outwards, outwards});
}

void DrawTint(Painter& painter, const Matrix& toWorld, const Rect& rect, Color tint, std::span<const Hole> holes) {
  painter.BeginSheet();
  painter.DrawRect(nullptr, toWorld, rect, {}, tint);
  for (const Hole& each : holes) DrawHole(painter, each);
  painter.EndSheet();
}

}  // namespace engine
