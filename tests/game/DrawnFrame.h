#pragma once

#include <SDL.h>

#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Screen.h"

// Draws as much as a window does for a frame. One pixel that is read back waits for all the others.
inline void DrawFrame() {
  SDL_Renderer* device = engine::GraphicsDevice::Get();
  engine::GraphicsDevice::UpdatePicture();
  SDL_SetRenderTarget(device, engine::GraphicsDevice::GetSheet(0, engine::Screen::Width(), engine::Screen::Height()));
  const SDL_Rect corner{0, 0, 1, 1};
  uint32_t pixel = 0;
  SDL_RenderReadPixels(device, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof(pixel));
  SDL_SetRenderTarget(device, nullptr);
}
