#pragma once

#include "engine/controls/Graphic.h"
#include "engine/drawing/Sprite.h"

namespace engine {

ENUM(FillFrom, Left, Right, Bottom, Top)

// A picture in its rectangle. Without a sprite nothing is seen, and the rectangle is still touched.
class Image : public Graphic, public SizeSource {
 public:
  std::shared_ptr<engine::Sprite> Sprite;
  SpriteMode Mode = SpriteMode::Simple;
  Vector2 Scroll;            // moves the pattern of a tiled one, in units
  bool KeepsAspect = false;  // as large as fits, in the middle
  float Fill = 1;            // the share that is shown
  engine::FillFrom FillFrom = engine::FillFrom::Left;

  void UseNativeSize();
  Vector2 NaturalSize() const override;
  void Draw(Painter& painter) override;
  void Describe(Fields& f) override;
};

}  // namespace engine
