#pragma once

#include "engine/controls/Graphic.h"
#include "engine/controls/PointerEvents.h"

namespace engine {

ENUM(ScrollMovement, Elastic, Unrestricted)

// A view on a larger content that the player drags. It cuts what it holds, for the eye and for the finger. Others may
// hand drags on by calling its three handlers.
class ScrollArea : public Component,
                   public Clipper,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler {
 public:
  Handle<Layout> Content;
  bool Horizontal = true, Vertical = true;
  ScrollMovement Movement = ScrollMovement::Elastic;
  bool HasInertia = true;
  bool Clips = true;
  Signal<Vector2> Changed;  // the position, whenever the content has moved or changed its size

  // 0 shows the left and lower end of the content, 1 the right and upper one; beyond them while it springs back.
  Vector2 Position() const;
  void SetPosition(Vector2 position);
  float HorizontalPosition() const { return Position().X; }
  void SetHorizontalPosition(float position);
  float VerticalPosition() const { return Position().Y; }
  void SetVerticalPosition(float position);
  void StopMoving();  // its inertia

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

  Matrix ClipToWorld() const override;
  Rect ClipRect() const override;
  void Describe(Fields& f) override;

 protected:
  void WhenCreated() override;
  void WhenDisabled() override;
  void WhenLateUpdated() override;
};

}  // namespace engine
