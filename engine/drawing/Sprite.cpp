#include "engine/drawing/Sprite.h"

#include <pugixml.hpp>

namespace engine {
namespace {

// A turned picture is drawn a little larger, so that its edges fade out into the texture's transparent border.
constexpr float SoftEdge = 1.5f;

bool IsTurned(const Matrix& matrix) {
  float across = std::max(std::abs(matrix.A), std::abs(matrix.D)),
        along = std::max(std::abs(matrix.B), std::abs(matrix.C));
  return std::min(across, along) > 0.001f * std::max(across, along);
}

// Where a sprite is cut along one axis: places in the rectangle and in the picture.
struct Cuts {
  std::array<float, 4> Places, Shares;
  size_t Count = 2;
};

Cuts CutAxis(float start, float length, float ownLength, float first, float last, bool isSliced) {
  if (!isSliced) return {{start, start + length}, {0, 1}, 2};
  // Borders that don't fit shrink together.
  float fit = first + last > length ? length / (first + last) : 1;
  return {{start, start + first * fit, start + length - last * fit, start + length},
          {0, first / ownLength, 1 - last / ownLength, 1},
          4};
}

void DrawTiles(Painter& painter, const Sprite& sprite, const Matrix& toWorld, const Rect& rect, Color tint,
               Vector2 scroll) {
  Vector2 size = sprite.Size();
  auto start = [](float scrolled, float length) { return scrolled - std::ceil(scrolled / length) * length; };
  painter.PushClip(toWorld, rect);
  for (float y = start(scroll.Y, size.Y); y < rect.Height; y += size.Y)
    for (float x = start(scroll.X, size.X); x < rect.Width; x += size.X)
      painter.DrawRect(sprite.Picture(), toWorld, {rect.X + x, rect.Y + y, size.X, size.Y}, {0, 0, 1, 1}, tint);
  painter.PopClip();
}

// Filling pixels takes most of a frame's time, and half of a building's picture is empty.
void DrawFilledPart(Painter& painter, const Sprite& sprite, const Matrix& toWorld, const Rect& rect, Color tint) {
  constexpr int triangles[] = {0, 4, 1, 0, 1, 5, 0, 5, 2, 0, 2, 6, 0, 6, 3, 0, 3, 7};
  const auto& [inside, emptyCorners] = sprite.Picture()->Filled();
  std::array<Vertex, 8> vertices;  // clockwise: each corner's first point, then each one's second
  for (size_t i = 0; i < 4; ++i) {
    const Vector2 empty = emptyCorners[i];
    const bool isRight = i == 1 || i == 2, isLow = i > 1;
    const Vector2 corner{isRight ? inside.Max().X : inside.X, isLow ? inside.Max().Y : inside.Y};
    Vector2 points[] = {{corner.X, corner.Y + (isLow ? -empty.Y : empty.Y)},
                        {corner.X + (isRight ? -empty.X : empty.X), corner.Y}};
    if (isRight != isLow) std::swap(points[0], points[1]);
    for (size_t j = 0; j < 2; ++j)
      vertices[i + 4 * j] = {
          toWorld.Apply({rect.X + points[j].X * rect.Width, rect.Y + (1 - points[j].Y) * rect.Height}), points[j],
          tint};
  }
  painter.Draw(sprite.Picture(), vertices, triangles);
}

}  // namespace

bool Parse(std::string_view text, Border& value) {
  Rect parts;
  if (!Parse(text, parts)) return false;
  value = {parts.X, parts.Y, parts.Width, parts.Height};
  return true;
}
std::string Print(Border value) { return Print(Rect{value.Left, value.Bottom, value.Right, value.Top}); }

std::shared_ptr<Sprite> Sprite::Load(const std::string& path) {
  std::shared_ptr<Texture> texture = Texture::Load(path);
  if (!texture) return nullptr;
  // What the build keeps of the drawing beside its picture: the outermost element. A picture without one has a unit to
  // a pixel.
  pugi::xml_document drawing;
  drawing.load_file(std::filesystem::path(path).replace_extension(".drawing").c_str());
  pugi::xml_node source = drawing.document_element();
  auto read = [&](const char* name, auto& value, bool isOptional) {
    pugi::xml_attribute written = source.attribute(name);
    if (!source || (isOptional && !written) || Parse(written.value(), value)) return;
    Console::Write(LogType::Error, "Drawing", Format("{0}: bad {1} \"{2}\"", path, name, written.value()));
  };
  Vector2 size = texture->Size();
  read("width", size.X, false);
  read("height", size.Y, false);
  auto sprite = std::make_shared<Sprite>(std::move(texture), size);
  read("data-pivot", sprite->Pivot, true);
  read("data-border", sprite->Border, true);
  Vector2 frames{1, 1};
  read("data-frames", frames, true);
  sprite->Columns = std::max(1, static_cast<int>(frames.X));
  sprite->Rows = std::max(1, static_cast<int>(frames.Y));
  return sprite;
}

Rect Sprite::FrameShare(int frame) const {
  if (FrameCount() == 1) return {0, 0, 1, 1};
  Vector2 size{1 / static_cast<float>(Columns), 1 / static_cast<float>(Rows)};
  Vector2 corner = size * Vector2{static_cast<float>(frame % Columns), static_cast<float>(frame / Columns)};
  // From the middle of its outer pixels, or the neighbours would shine through at its edges.
  Vector2 pixels = _texture->Size(), half{0.5f / pixels.X, 0.5f / pixels.Y};
  return {corner.X + half.X, corner.Y + half.Y, size.X - 2 * half.X, size.Y - 2 * half.Y};
}

void DrawSprite(Painter& painter, const Sprite& sprite, const Matrix& toWorld, const Rect& rect, Color tint,
                SpriteMode mode, Vector2 scroll) {
  Vector2 size = sprite.Size();
  if (size.X <= 0 || size.Y <= 0) return;
  if (mode == SpriteMode::Tiled) return DrawTiles(painter, sprite, toWorld, rect, tint, scroll);

  const bool isTurned = IsTurned(toWorld);
  if (mode == SpriteMode::Simple && !isTurned && sprite.Picture()->Filled() != Texture::Outline())
    return DrawFilledPart(painter, sprite, toWorld, rect, tint);

  const Border& border = sprite.Border;
  bool isSliced = mode == SpriteMode::Sliced;
  Cuts across = CutAxis(rect.X, rect.Width, size.X, border.Left, border.Right, isSliced);
  Cuts up = CutAxis(rect.Y, rect.Height, size.Y, border.Bottom, border.Top, isSliced);
  if (isTurned) {
    Vector2 pixels = sprite.Picture()->Size();
    auto widen = [](Cuts& cuts, float unitsPerPixel, float sharePerPixel) {
      size_t last = cuts.Count - 1;
      cuts.Places[0] -= SoftEdge * unitsPerPixel, cuts.Shares[0] -= SoftEdge * sharePerPixel;
      cuts.Places[last] += SoftEdge * unitsPerPixel, cuts.Shares[last] += SoftEdge * sharePerPixel;
    };
    widen(across, (isSliced ? size.X : rect.Width) / pixels.X, 1 / pixels.X);
    widen(up, (isSliced ? size.Y : rect.Height) / pixels.Y, 1 / pixels.Y);
  }

  std::array<Vertex, 16> corners;
  std::array<int, 54> triangles;
  size_t cornerCount = 0, indexCount = 0;
  for (size_t y = 0; y < up.Count; ++y)
    for (size_t x = 0; x < across.Count; ++x) {
      int corner = static_cast<int>(cornerCount), above = corner + static_cast<int>(across.Count);
      corners[cornerCount++] = {
          toWorld.Apply({across.Places[x], up.Places[y]}), {across.Shares[x], 1 - up.Shares[y]}, tint};
      if (y + 1 == up.Count || x + 1 == across.Count) continue;
      for (int index : {corner, above, above + 1, above + 1, corner + 1, corner}) triangles[indexCount++] = index;
    }
  painter.Draw(sprite.Picture(), std::span(corners).first(cornerCount), std::span(triangles).first(indexCount));
}

}  // namespace engine
