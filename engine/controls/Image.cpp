#include "engine/controls/Image.h"

namespace engine {

void Image::UseNativeSize() { Bounds().SetSize(NaturalSize()); }

Vector2 Image::NaturalSize() const { return Sprite ? Sprite->Size() : Vector2(); }

void Image::Draw(Painter& painter) {
  if (!Sprite || Fill <= 0) return;
  Rect rect = Bounds().LocalRect();
  if (Vector2 own = Sprite->Size(); KeepsAspect && own.X > 0 && own.Y > 0) {
    Vector2 size = own * std::min(rect.Width / own.X, rect.Height / own.Y), corner = rect.Center() - size / 2;
    rect = {corner.X, corner.Y, size.X, size.Y};
  }
  const Matrix& toWorld = Owner().ToWorld();
  bool isPart = Fill < 1;
  if (isPart) {
    Rect shown = rect;
    bool isWide = FillFrom == FillFrom::Left || FillFrom == FillFrom::Right;
    (isWide ? shown.Width : shown.Height) *= Fill;
    if (FillFrom == FillFrom::Right) shown.X += rect.Width - shown.Width;
    if (FillFrom == FillFrom::Top) shown.Y += rect.Height - shown.Height;
    painter.PushClip(toWorld, shown);
  }
  DrawSprite(painter, *Sprite, toWorld, rect, ShownColor(), Mode, Scroll);
  if (isPart) painter.PopClip();
}

void Image::Describe(Fields& f) {
  Graphic::Describe(f);
  f("Sprite", Sprite, {.Optional = true});
  FIELDS(f, Mode, Scroll, KeepsAspect, Fill, FillFrom)
}

}  // namespace engine
