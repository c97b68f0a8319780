#include "engine/drawing/SpriteRenderer.h"

namespace engine {

void SpriteMask::Describe(Fields& f) { FIELDS(f, Size, Pivot) }

void WorldDrawable::Describe(Fields& f) {
  FIELDS(f, SortingLayer, SortingOrder)
  f("Mask", Mask, {.Optional = true});
}

void WorldDrawable::Draw(Painter& painter) {
  if (!Mask) return DrawInside(painter);
  if (!Mask->IsActiveAndEnabled()) return;
  painter.PushClip(Mask->Owner().ToWorld(), Rect::Around(Mask->Pivot, Mask->Size));
  DrawInside(painter);
  painter.PopClip();
}

void SpriteRenderer::Describe(Fields& f) {
  WorldDrawable::Describe(f);
  f("Sprite", Sprite, {.Optional = true});
  FIELDS(f, Color, FlipX, FlipY, Mode, Size, Scroll)
}

bool SpriteRenderer::IsSeenAt(Vector2 worldPoint) const {
  if (!Sprite || !IsActiveAndEnabled()) return false;
  const Vector2 place = Owner().ToWorld().Inverse().Apply(worldPoint), size = Sprite->Size();
  const Vector2 share{(FlipX ? -place.X : place.X) / size.X + Sprite->Pivot.X,
                      (FlipY ? -place.Y : place.Y) / size.Y + Sprite->Pivot.Y};
  return Sprite->Picture()->IsFilledAt({share.X, 1 - share.Y});
}

void SpriteRenderer::DrawInside(Painter& painter) {
  if (!Sprite) return;
  Vector2 size = Mode == SpriteMode::Simple || Size == Vector2() ? Sprite->Size() : Size;
  Matrix flip{FlipX ? -1.0f : 1.0f, 0, 0, FlipY ? -1.0f : 1.0f, 0, 0};
  DrawSprite(painter, *Sprite, Owner().ToWorld() * flip, Rect::Around(Sprite->Pivot, size), Color, Mode, Scroll);
}

}  // namespace engine
