#pragma once

#include <memory>

#include "engine/drawing/Painter.h"
#include "engine/drawing/Texture.h"

namespace engine {

// Widths that keep their size when a sprite is stretched.
struct Border {
  float Left = 0, Bottom = 0, Right = 0, Top = 0;

  bool operator==(const Border&) const = default;
};
bool Parse(std::string_view text, Border& value);  // "left, bottom, right, top"
std::string Print(Border value);

// A picture as the game uses it, with its size in units.
class Sprite : public Asset {
 public:
  Sprite(std::shared_ptr<Texture> texture, Vector2 size) : _texture(std::move(texture)), _size(size) {}
  // The picture and, beside it, what its source says of size, pivot and border; null when it can't be read.
  static std::shared_ptr<Sprite> Load(const std::string& path);

  const Texture* Picture() const { return _texture.get(); }
  Vector2 Size() const { return _size; }
  Vector2 Pivot = {0.5f, 0.5f};  // the point that stands on the object's place, as a share of the size
  engine::Border Border;

  // A picture can hold the frames of a clip in columns and rows, the first one at the upper left.
  int Columns = 1, Rows = 1;
  int FrameCount() const { return Columns * Rows; }
  Vector2 FrameSize() const { return {_size.X / static_cast<float>(Columns), _size.Y / static_cast<float>(Rows)}; }
  Rect FrameShare(int frame) const;  // of the texture, y down

 private:
  std::shared_ptr<Texture> _texture;
  Vector2 _size;
};

// Stretched as a whole; with the border kept (nine-slice); or repeated, beginning at the lower left corner.
ENUM(SpriteMode, Simple, Sliced, Tiled)

// Fills the rectangle with the sprite. `scroll` moves a tiled one, in units.
void DrawSprite(Painter& painter, const Sprite& sprite, const Matrix& toWorld, const Rect& rect, Color tint,
                SpriteMode mode = SpriteMode::Simple, Vector2 scroll = {});

}  // namespace engine
