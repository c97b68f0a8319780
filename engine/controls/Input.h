#pragma once

#include <vector>

#include "engine/base/Base.h"

union SDL_Event;

namespace engine {

ENUM(Key, Back, Enter, Space, Left, Right, Up, Down)

struct Touch {
  int64_t Id = 0;
  Vector2 Position;
};

// What the player's hands do, as it stands in the running frame. Positions are pixels of the screen from its lower left
// corner. The primary pointer is the mouse or the first finger.
namespace Input {

Vector2 PointerPosition();
bool IsPointerPressed();  // in this frame
bool IsPointerHeld();
bool IsPointerReleased();  // in this frame

// All fingers; a mouse button held down is one. Turning the mouse wheel moves two of them apart or together.
const std::vector<Touch>& Touches();
void SetMultiTouch(bool isOn);  // while off, only the first finger counts

bool IsKeyPressed(Key key);  // in this frame

// What happens between frames is taken into the next one; a second press or release waits for the frame after it.
void Take(const SDL_Event& event);
void MovePointer(Vector2 position);
void PressPointer();
void ReleasePointer();
void PressTouch(int64_t id, Vector2 position);
void MoveTouch(int64_t id, Vector2 position);
void ReleaseTouch(int64_t id);
void TurnWheel(float notches);
void PressKey(Key key);

void BeginFrame();
void Reset();

}  // namespace Input
}  // namespace engine
