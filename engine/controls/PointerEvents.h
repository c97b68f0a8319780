// What a component derives from to receive pointer events. An event goes to the object that was hit or to the nearest
// one above it that handles its kind; there every component that does receives it.
#pragma once

#include "engine/base/Base.h"
#include "engine/objects/Object.h"

namespace engine {

struct PointerEvent {
  Vector2 Position;       // on the screen in pixels, from the lower left corner
  Vector2 PressPosition;  // where the finger came down
  Vector2 Movement;       // since the last event
  Handle<Object> Hit;     // the topmost object under the pointer
  Handle<Object> Pressed;
  Handle<Object> Dragged;  // who receives the drag

  Vector2 WorldPosition() const;  // seen through the main camera
};

class PointerEnterHandler {
 public:
  virtual void OnPointerEnter(PointerEvent& event) = 0;
};
class PointerExitHandler {
 public:
  virtual void OnPointerExit(PointerEvent& event) = 0;
};
class PointerDownHandler {
 public:
  virtual void OnPointerDown(PointerEvent& event) = 0;
};
class PointerUpHandler {
 public:
  virtual void OnPointerUp(PointerEvent& event) = 0;
};
class ClickHandler {
 public:
  virtual void OnClick(PointerEvent& event) = 0;
};
class BeginDragHandler {
 public:
  virtual void OnBeginDrag(PointerEvent& event) = 0;
};
class DragHandler {
 public:
  virtual void OnDrag(PointerEvent& event) = 0;
};
class EndDragHandler {
 public:
  virtual void OnEndDrag(PointerEvent& event) = 0;
};
class HoldHandler {
 public:
  virtual bool OnHold() = 0;  // a finger comes down; true when it only holds what moves, and touches nothing in it
};
class WheelHandler {
 public:
  virtual void OnWheel(float notches) = 0;  // of the mouse, away from the hand
};
class DeselectHandler {
 public:
  virtual void OnDeselect(PointerEvent& event) = 0;
};

}  // namespace engine
