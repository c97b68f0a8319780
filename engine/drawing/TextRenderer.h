#pragma once

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextBlock.h"

namespace engine {

// A text that stands in the world, around its object's place.
class TextRenderer : public WorldDrawable {
 public:
  TextBlock Block;
  engine::Color Color;
  Vector2 Size;  // of the box; zero: what the text takes

  void Describe(Fields& f) override;

 protected:
  void DrawInside(Painter& painter) override;
};

}  // namespace engine
