#include "engine/drawing/TextRenderer.h"

namespace engine {

void TextRenderer::Describe(Fields& f) {
  WorldDrawable::Describe(f);
  Block.Style.Describe(f);
  f("Text", Block.Text);
  FIELDS(f, Color, Size)
}

void TextRenderer::DrawInside(Painter& painter) {
  Vector2 size = Size == Vector2() ? Block.PreferredSize() : Size;
  Block.Draw(painter, Owner().ToWorld(), {-size.X / 2, -size.Y / 2, size.X, size.Y}, Color);
}

}  // namespace engine
