#pragma once

#include <vector>

#include "engine/controls/PointerEvents.h"

namespace engine {

// Turns what the hand does into events of the UI. A press goes down to the topmost object; ten pixels of movement, on
// a sharp screen more, make a drag of it; a release sends up, click and end-drag, in this order.
namespace Pointer {

struct Contact {
  Handle<Object> Target;
  Vector2 WorldPosition;
};
// Everything that catches the pointer there, the topmost first.
std::vector<Contact> AllAt(Vector2 screenPoint);

// The one selected object. A press outside it deselects it.
Object* Selected();
void Select(Object* object);

// To the handlers of exactly this object; true when it has any.
//   Pointer::Send(*card, &EndDragHandler::OnEndDrag, event)
template <class H>
bool Send(Object& to, void (H::*handle)(PointerEvent&), PointerEvent& event) {
  std::vector<Handle<Component>> receivers;
  for (const auto& each : to.Components())
    if (each->IsActiveAndEnabled() && dynamic_cast<H*>(each.get())) receivers.push_back(each.get());
  for (const Handle<Component>& each : receivers)
    if (each) Guarded([&] { (dynamic_cast<H&>(*each).*handle)(event); }, to.Path());
  return !receivers.empty();
}

// The object itself or the nearest one above it that handles such events; null when there is none.
template <class H>
Object* HandlerOf(Object* object) {
  for (; object; object = object->Parent())
    for (const auto& each : object->Components())
      if (each->IsActiveAndEnabled() && dynamic_cast<H*>(each.get())) return object;
  return nullptr;
}

// To the object or the nearest one above it that handles such events; returns who that was.
template <class H>
Object* SendUp(Object* from, void (H::*handle)(PointerEvent&), PointerEvent& event) {
  Handle<Object> handler = HandlerOf<H>(from);
  if (handler) Send(*handler, handle, event);
  return handler.Get();
}

// Something has come over what the player saw. Taps that he has aimed before do nothing: those of the next moment, and
// for a second at most those that follow each other without a look at it. Nor does a second quick tap on one place
// reach anything but what the first has met there, unless that is still there and he taps beside it. How strictly, the
// button's `Stakes` decide. He can drag.
void TellOfNews();

void Step();    // once a frame, after the input
void Cancel();  // the hand is gone: up and end-drag, no click
void Reset();

}  // namespace Pointer
}  // namespace engine
