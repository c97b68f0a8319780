#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Base.h"

namespace engine {

// A finished picture: rows from the top, four bytes a pixel, red, green, blue, alpha.
struct Picture {
  int Width = 0, Height = 0;
  std::vector<uint8_t> Pixels;

  bool IsEmpty() const { return Pixels.empty(); }
  Color At(Vector2 screenPoint) const;  // y goes up, as on the screen; black beyond the edges
  bool SavePng(const std::string& path) const;
};

// The part of the window that the game fills: upright, 9 to 16, with bars around it where the window has another shape.
// Screen points are pixels from its lower left corner.
//
// Without a window everything works the same; a picture is drawn when one is asked for.
namespace Screen {

bool OpenWindow(const std::string& title);

int Width();
int Height();
Vector2 Size();
void SetSize(int width, int height);  // without a window, of any shape

Vector2 FromWindow(Vector2 windowPoint);  // as events tell it, y down, to a screen point

// What a player sees now, drawn into memory; empty when the machine can't draw.
Picture Take();

void Close();

}  // namespace Screen

// Connects the room to the frame: the GUI pass is open to `WhenGui`, and at its end the window shows the frame.
void StartDrawing();
void StopDrawing();
// The components and assets that content can name.
void RegisterDrawing();

}  // namespace engine
