#pragma once

#include "engine/controls/Canvas.h"
#include "engine/controls/Layout.h"
#include "engine/drawing/Drawable.h"

namespace engine {

class Control;

// On the object of a graphic: lets the pointer through at some points.
class PointerFilter {
 public:
  virtual bool Catches(Vector2 screenPoint) = 0;

 protected:
  ~PointerFilter() = default;
};

// A piece of the UI that can be seen and touched: it fills its object's rectangle and is sorted with its canvas.
class Graphic : public Drawable {
 public:
  engine::Color Color;
  bool CatchesPointer = true;     // also where it is transparent
  std::optional<SortKey> OwnKey;  // in place of its canvas's: among the sprites of the world

  Layout& Bounds() const;
  SortKey Key() const override;

  // Active graphics that catch the pointer at this point of the screen, the topmost first.
  static std::vector<Graphic*> AllAt(Vector2 screenPoint);

  void Describe(Fields& f) override;

 protected:
  void WhenCreated() override;
  void WhenEnabled() override;
  void WhenDisabled() override;
  engine::Color ShownColor() const;  // as its control's state dyes it

 private:
  friend class Control;
  bool IsHit(Vector2 screenPoint) const;
  Handle<Control> _control;  // whose face it is
};

}  // namespace engine
