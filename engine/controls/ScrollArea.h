#pragma once

#include "engine/controls/Layout.h"
#include "engine/controls/PointerEvents.h"
#include "engine/drawing/Drawable.h"

namespace engine {

// A view on a larger content that the player drags; its object's rectangle is the view. It cuts what it holds, for the
// eye and for the finger. Others may hand drags on by calling its three handlers.
class ScrollArea : public Component,
                   public Clipper,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler,
                   public HoldHandler,
                   public WheelHandler {
 public:
  Handle<Layout> Content;
  bool Horizontal = true, Vertical = true;
  bool HasInertia = true;
  bool Clips = true;
  bool Stretches = true;    // the finger pulls it beyond its ends, and it springs back
  Signal<Vector2> Changed;  // the position, in each frame in which the content has moved or changed its size

  // 0 shows the left and lower end of the content, 1 the right and upper one; beyond them while it springs back.
  // Setting it ends the inertia of the direction in which that moves the content.
  Vector2 Position() const;
  void SetPosition(Vector2 position);
  void SetHorizontalPosition(float position) { SetPosition({position, Position().Y}); }
  void SetVerticalPosition(float position) { SetPosition({Position().X, position}); }
  void StopMoving() { _speed = {}; }  // its inertia

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  bool OnHold() override;
  void OnWheel(float notches) override;  // never beyond an end

  Matrix ClipToWorld() const override { return Owner().ToWorld(); }
  Rect ClipRect() const override;
  void Describe(Fields& f) override;

 protected:
  void WhenCreated() override;
  void WhenDisabled() override;
  void WhenFirstFrame() override;
  void WhenLateUpdated() override;

 private:
  struct Sizes {
    Rect View, Content;  // both as the view's object measures
    bool operator==(const Sizes&) const = default;
    Vector2 Excess() const;  // how far the content's edge has left that of the view
  };
  Sizes Measure() const;
  Matrix FromContentParent() const;
  void MoveBy(Vector2 way);
  void StopAtEnds();
  Vector2 Coast(Vector2 excess, float seconds);  // how far it moves by itself
  Vector2 ToView(Vector2 screenPoint) const;

  Vector2 _speed;  // units of the view a second
  bool _isDragged = false;
  Vector2 _grip, _gripped;  // where the finger began and where the content's corner was then
  Sizes _last;
};

}  // namespace engine
