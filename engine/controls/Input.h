#pragma once

#include <vector>

#include "engine/base/Base.h"

union SDL_Event;

namespace engine {

struct Finger {
  int64_t Id = 0;
  Vector2 Position;
};

// What the player's hand does, as it stands in the running frame. Positions are pixels of the screen from its lower
// left corner. The mouse is a finger that touches the screen while its button is held.
namespace Input {

// The first finger.
Vector2 PointerPosition();
bool IsPointerPressed();   // in this frame
bool IsPointerReleased();  // in this frame

// All fingers on the screen. The mouse wheel moves two of them apart or together where there is no list to scroll.
const std::vector<Finger>& Fingers();
void SetMultiTouch(bool isOn);  // while off, only the first finger counts

bool IsBackPressed();  // the phone's back key, in this frame
bool TakeBack();       // the same, and nobody else hears of it

// What happens between two frames waits for the next one; a finger that presses and releases faster is seen to do one
// of them a frame. When more than a few touches wait, the oldest is dropped as a whole.
constexpr int64_t Mouse = -1;
void Press(Vector2 position, int64_t finger = Mouse);
void Move(Vector2 position, int64_t finger = Mouse);
void Release(int64_t finger = Mouse);
void ReleaseAll();
void TurnWheel(float notches);
void PressBack();
void Take(const SDL_Event& event);

void BeginFrame();
bool IsWheelTurning();
float TakeWheel();  // this frame's share of its notches, so that nothing jumps
void Pinch();       // by that share
void Reset();

}  // namespace Input
}  // namespace engine
