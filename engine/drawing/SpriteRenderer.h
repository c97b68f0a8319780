#pragma once

#include "engine/drawing/Drawable.h"
#include "engine/drawing/Sprite.h"

namespace engine {

// A rectangle around its object's place that turns and scales with it; only what is inside it remains of the drawables
// that name it as their mask, and nothing while it is off.
class SpriteMask : public Component {
 public:
  Vector2 Size;
  Vector2 Pivot = {0.5f, 0.5f};

  void Describe(Fields& f) override;
};

// A drawable of the world, with a layer and order of its own.
class WorldDrawable : public Drawable {
 public:
  engine::SortingLayer SortingLayer;
  int SortingOrder = 0;
  Handle<SpriteMask> Mask;

  SortKey Key() const override { return {SortingLayer.Id, SortingOrder}; }
  void Draw(Painter& painter) final;
  void Describe(Fields& f) override;

 protected:
  virtual void DrawInside(Painter& painter) = 0;
};

class SpriteRenderer : public WorldDrawable {
 public:
  std::shared_ptr<engine::Sprite> Sprite;  // none draws nothing
  engine::Color Color;
  bool FlipX = false, FlipY = false;
  SpriteMode Mode = SpriteMode::Simple;
  Vector2 Size;    // of a sliced or tiled one; zero: the sprite's own
  Vector2 Scroll;  // of a tiled one, in units

  bool IsSeenAt(Vector2 worldPoint) const;  // not where its picture is empty; for a simple one

  void Describe(Fields& f) override;

 protected:
  void DrawInside(Painter& painter) override;
};

}  // namespace engine
