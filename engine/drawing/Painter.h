#pragma once

#include <memory>
#include <span>

#include "engine/base/Base.h"

namespace engine {

class Texture;  // pixels on the graphics device; drawing/Texture.h

struct Vertex {
  Vector2 Position;  // in the world
  Vector2 Uv;        // 0…1 over the whole texture, y down
  Color Tint;
};

ENUM(Blend, Normal, Add, Erase)

// What drawables draw on: triangles in world units. It clips, turns them into pixels of the camera that draws and hands
// them to the device in batches.
class Painter {
 public:
  // Null draws plain colour. Every three indices are a triangle.
  virtual void Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                    Blend blend = Blend::Normal) = 0;
  // A rectangle of a drawable's own space, with the part of the texture that it shows.
  void DrawRect(const Texture* texture, const Matrix& toWorld, const Rect& rect, const Rect& uv, Color tint,
                Blend blend = Blend::Normal);

  // Everything until the matching pop is cut to this rectangle, which may be turned; nested ones cut further.
  virtual void PushClip(const Matrix& toWorld, const Rect& rect) = 0;
  virtual void PopClip() = 0;

  // Pixels per world unit of the running camera: text is made for the pixels shown.
  virtual float PixelsPerUnit() const = 0;

 protected:
  ~Painter() = default;
};

}  // namespace engine
