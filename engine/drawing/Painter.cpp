/*
 * Turns triangles in world units into pixels of one camera and adds what is left of them to the
 * DisplayList. Draw transforms the vertices, drops shapes that lie off the screen or outside a
 * clip, and sends the triangles through Cut when a clip line passes through the shape. PushClip
 * puts four lines on a stack that later Draw calls test. The scratch vectors carry one call's
 * corners and lines from Draw to its helpers.
 */
#include "engine/drawing/Painter.h"

#include "engine/drawing/DisplayList.h"
#include "engine/drawing/Texture.h"

namespace engine {

Painter::Painter(DisplayList& picture, const Matrix& worldToPixels, Vector2 size)
    : _picture(picture), _toPixels(worldToPixels), _size(size), _pixelsPerUnit(std::abs(worldToPixels.A)) {}

void Painter::Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                   Blend blend) {
  if (vertices.empty()) return;
  Vector2 least = {_size.X, _size.Y}, most;
  _corners.clear();
  for (const Vertex& vertex : vertices) {
    Vector2 place = _toPixels.Apply(vertex.Position);
    least = {std::min(least.X, place.X), std::min(least.Y, place.Y)};
    most = {std::max(most.X, place.X), std::max(most.Y, place.Y)};
    // From here on Position is in pixels, which ReductionFor and the clip lines count on.
    _corners.push_back({place, vertex.Uv, vertex.Tint});
  }
  if (most.X <= 0 || most.Y <= 0 || least.X >= _size.X || least.Y >= _size.Y) return;

  // Only the lines that pass through it cut it; one that has all of it on the wrong side leaves nothing.
  _cutting.clear();
  for (const Line& line : _clips) {
    size_t outside =
        std::ranges::count_if(_corners, [&](const Vertex& each) { return line.Distance(each.Position) < 0; });
    if (outside == _corners.size()) return;
    if (outside > 0) _cutting.push_back(line);
  }

  _picture.Begin(texture, texture ? ReductionFor(*texture) : 0, blend);
  if (_cutting.empty()) {
    _picture.Add(_corners, indices);
    return;
  }
  for (size_t i = 0; i + 2 < indices.size(); i += 3) Cut(indices.subspan(i, 3));
}

// Shown much smaller than it is, a picture would lose every other pixel.
int Painter::ReductionFor(const Texture& texture) const {
  constexpr float Tolerated = 1.7F;  // pixels of the picture for one of the screen
  // The first two corners speak for the whole shape, so a textured call needs at least two. With
  // 512 texture pixels shown on 100, the limits are 170, 340 and 680, which gives a reduction of 2
  // if there are that many.
  const Vector2 way = _corners[1].Uv - _corners[0].Uv, size = texture.Size();
  const float own = Vector2{way.X * size.X, way.Y * size.Y}.Length();
  const float shown = (_corners[1].Position - _corners[0].Position).Length();
  int reduction = 0;
  while (reduction < Texture::Reductions && own > shown * Tolerated * static_cast<float>(1 << reduction)) ++reduction;
  return reduction;
}

// Cuts the triangle by one line after another, each taking the polygon that the last one left. It
// stays convex, so a fan from corner 0 fills it: five corners give (0,1,2), (0,2,3) and (0,3,4).
void Painter::Cut(std::span<const int> triangle) {
  _polygon.clear();
  for (int corner : triangle) _polygon.push_back(_corners[static_cast<size_t>(corner)]);
  for (const Line& line : _cutting) {
    _kept.clear();
    for (size_t i = 0; i < _polygon.size(); ++i) {
      const Vertex &from = _polygon[i], &to = _polygon[(i + 1) % _polygon.size()];
      float fromSide = line.Distance(from.Position), toSide = line.Distance(to.Position);
      if (fromSide >= 0) _kept.push_back(from);
      if ((fromSide < 0) == (toSide < 0)) continue;
      // Distances of 3 and -1 put the crossing at 3/4 of the way. The signs differ here, so the
      // divisor can't be zero.
      float share = fromSide / (fromSide - toSide);
      _kept.push_back(
          {Lerp(from.Position, to.Position, share), Lerp(from.Uv, to.Uv, share), Lerp(from.Tint, to.Tint, share)});
    }
    std::swap(_polygon, _kept);
    if (_polygon.size() < 3) return;
  }
  _fan.clear();
  for (int i = 2; i < static_cast<int>(_polygon.size()); ++i) _fan.insert(_fan.end(), {0, i - 1, i});
  _picture.Add(_polygon, _fan);
}

void Painter::DrawRect(const Texture* texture, const Matrix& toWorld, const Rect& rect, const Rect& uv, Color tint,
                       Blend blend) {
  constexpr int square[] = {0, 1, 2, 2, 3, 0};
  Vector2 from = rect.Min(), to = rect.Max(), uvFrom = uv.Min(), uvTo = uv.Max();
  // The rectangle's y goes up and the texture's down, so its lower edge gets uvTo.Y. The first two
  // corners are the left edge, by which ReductionFor judges the scale.
  const Vertex corners[] = {{toWorld.Apply(from), {uvFrom.X, uvTo.Y}, tint},
                            {toWorld.Apply({from.X, to.Y}), uvFrom, tint},
                            {toWorld.Apply(to), {uvTo.X, uvFrom.Y}, tint},
                            {toWorld.Apply({to.X, from.Y}), uvTo, tint}};
  Draw(texture, corners, square, blend);
}

void Painter::PushClip(const Matrix& toWorld, const Rect& rect) {
  Vector2 from = rect.Min(), to = rect.Max();
  Matrix toPixels = _toPixels * toWorld;
  Vector2 corners[] = {toPixels.Apply(from), toPixels.Apply({to.X, from.Y}), toPixels.Apply(to),
                       toPixels.Apply({from.X, to.Y})};
  // A mirrored rectangle goes round the other way, and a flat one keeps nothing.
  float area = (toPixels.A * toPixels.D - toPixels.B * toPixels.C) * rect.Width * rect.Height;
  // For a rectangle of no height at y = 0, `keep` asks for y ≥ 1 and y ≤ -1 at once.
  float side = area < 0 ? -1.0f : 1.0f, keep = area == 0 ? -1.0f : 0.0f;
  for (size_t i = 0; i < 4; ++i) {
    Vector2 start = corners[i], along = (corners[(i + 1) % 4] - start).Normalized() * side;
    _clips.push_back({-along.Y, along.X, along.Y * start.X - along.X * start.Y + keep});
  }
}

// Takes off the four lines of the latest PushClip, so there must be one left.
void Painter::PopClip() { _clips.resize(_clips.size() - 4); }
void Painter::PopAllClips() { _clips.clear(); }

void Painter::BeginSheet() { _picture.BeginSheet(); }
void Painter::EndSheet(float alpha) { _picture.EndSheet(alpha); }

bool Painter::Sees(const Matrix& toWorld, const Rect& rect) const {
  Matrix toPixels = _toPixels * toWorld;
  Vector2 center = toPixels.Apply(rect.Center()), half = rect.Size() / 2;
  // The absolute values give half the size of the upright box around a turned rectangle. The box
  // is larger than the rectangle, so the answer can be yes when just the box reaches the screen.
  float width = std::abs(toPixels.A * half.X) + std::abs(toPixels.C * half.Y);
  float height = std::abs(toPixels.B * half.X) + std::abs(toPixels.D * half.Y);
  return center.X + width > 0 && center.X - width < _size.X && center.Y + height > 0 && center.Y - height < _size.Y;
}

Vector2 Painter::ToPixelCorner(Vector2 worldPoint) const {
  Vector2 pixel = _toPixels.Apply(worldPoint);
  // At 10 pixels a unit, 1.23 becomes pixel 12.3, is rounded to 12 and comes back as 1.2.
  return _toPixels.Inverse().Apply({std::round(pixel.X), std::round(pixel.Y)});
}

}  // namespace engine
