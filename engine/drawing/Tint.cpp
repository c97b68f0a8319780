#include "engine/drawing/Tint.h"

#include <numbers>

namespace engine {
namespace {

constexpr int Steps = 64;           // around a hole
constexpr float SoftShare = 0.08f;  // of its smaller half

// A solid middle and, around it, a ring that fades out. On a square the steps gather at the corners.
void DrawHole(Painter& painter, const Hole& hole) {
  Vector2 center = hole.Area.Center(), half = hole.Area.Size() / 2;
  float soft = SoftShare * std::min(half.X, half.Y) / 2;
  std::vector<Vertex> corners = {{center, {}, {1, 1, 1, 1}}};
  std::vector<int> triangles;
  for (int i = 0; i < Steps; ++i) {
    float angle = (static_cast<float>(i) + 0.5f) * 2 * std::numbers::pi_v<float> / Steps;
    Vector2 way = {std::cos(angle), std::sin(angle)};
    if (!hole.IsRound) way = {std::copysign(1.0f, way.X), std::copysign(1.0f, way.Y)};
    corners.push_back({center + way * (half - Vector2{soft, soft}), {}, {1, 1, 1, 1}});
    corners.push_back({center + way * (half + Vector2{soft, soft}), {}, {1, 1, 1, 0}});
    int inner = 2 * i + 1, nextInner = 2 * ((i + 1) % Steps) + 1;
    triangles.insert(triangles.end(),
                     {0, inner, nextInner, inner, inner + 1, nextInner, nextInner, inner + 1, nextInner + 1});
  }
  painter.Draw(nullptr, corners, triangles, Blend::Erase);
}

}  // namespace

void DrawTint(Painter& painter, const Matrix& toWorld, const Rect& rect, Color tint, std::span<const Hole> holes) {
  painter.BeginSheet();
  painter.DrawRect(nullptr, toWorld, rect, {}, tint);
  for (const Hole& each : holes) DrawHole(painter, each);
  painter.EndSheet();
}

}  // namespace engine
