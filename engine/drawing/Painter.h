#pragma once

#include <span>
#include <vector>

#include "engine/base/Base.h"

namespace engine {

class DisplayList;  // what has been drawn; drawing/DisplayList.h
class Texture;      // pixels on the graphics device; drawing/Texture.h

struct Vertex {
  Vector2 Position;  // in the world
  Vector2 Uv;        // 0…1 over the whole texture, y down
  Color Tint;
};

ENUM(Blend, Normal, Add, Erase)

// What drawables draw on: triangles in world units. It clips, turns them into pixels of the camera that draws and adds
// them to the picture.
class Painter {
 public:
  Painter(DisplayList& picture, const Matrix& worldToPixels, Vector2 size);

  // Null draws plain colour. Every three indices are a triangle.
  void Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
            Blend blend = Blend::Normal);
  // A rectangle of a drawable's own space, with the part of the texture that it shows (y down).
  void DrawRect(const Texture* texture, const Matrix& toWorld, const Rect& rect, const Rect& uv, Color tint,
                Blend blend = Blend::Normal);

  // Everything until the matching pop is cut to this rectangle, which may be turned; nested ones cut further.
  void PushClip(const Matrix& toWorld, const Rect& rect);
  void PopClip();
  void PopAllClips();

  // Everything until the matching end is drawn on a clear sheet of its own, which then fades as one and out of which
  // `Blend::Erase` takes holes. Sheets can lie on sheets.
  void BeginSheet();
  void EndSheet(float alpha = 1);

  bool Sees(const Matrix& toWorld, const Rect& rect) const;  // some of it may be on the screen
  // Pixels per world unit of the running camera: text is made for the pixels shown.
  float PixelsPerUnit() const { return _pixelsPerUnit; }
  // The nearest place at which pixels of a texture meet those of the screen.
  Vector2 ToPixelCorner(Vector2 worldPoint) const;

 private:
  // What lies on one side of a line stays: A·x + B·y + C ≥ 0, in pixels.
  struct Line {
    float A = 0, B = 0, C = 0;
    float Distance(Vector2 point) const { return A * point.X + B * point.Y + C; }
  };
  int ReductionFor(const Texture& texture) const;
  void Cut(std::span<const int> triangle);

  DisplayList& _picture;
  Matrix _toPixels;
  Vector2 _size;
  float _pixelsPerUnit;
  std::vector<Line> _clips;  // four for each rectangle

  // Of the running call, kept for their memory.
  std::vector<Vertex> _corners, _polygon, _kept;
  std::vector<Line> _cutting;
  std::vector<int> _fan;
};

}  // namespace engine
