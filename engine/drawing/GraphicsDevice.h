// What the files of this room share: the graphics device and what is shown on it.
#pragma once

#include <SDL_rect.h>

#include <memory>
#include <vector>

#include "engine/drawing/Screen.h"

struct SDL_Window;

namespace engine {

class DisplayList;

// What pictures are drawn by: a graphics card, or the processor where there is none.
class GraphicsDevice {
 public:
  virtual ~GraphicsDevice() = default;

  // Draws parts of its picture again. What else the picture shows stays.
  virtual void Draw(const DisplayList& list, const std::vector<SDL_Rect>& parts) = 0;
  // Puts the parts that have been drawn where the game has its place in the window.
  virtual void Show(const SDL_Rect& place, const std::vector<SDL_Rect>& parts) = 0;
  virtual Picture Read() = 0;
  virtual bool IsEmulated() const { return false; }  // a card that is none

  // Null when the machine can't draw so.
  static std::unique_ptr<GraphicsDevice> OpenCard(SDL_Window* window);
  // Without a window the picture can only be read.
  static std::unique_ptr<GraphicsDevice> OpenProcessor(SDL_Window* window);
};

// Lets the device's picture show what a player sees now, and returns the parts that have changed.
std::vector<SDL_Rect> UpdatePicture();

// Everything that the main camera sees.
DisplayList DrawWorld();
void ForgetWorld();

void StartGui();
void StopGui();
void OpenGui();   // for `WhenGui`
void CloseGui();  // after it
void DrawGui(DisplayList& picture);

}  // namespace engine
