// What the files of this room share: the graphics device and what is shown on it.
#pragma once

#include "engine/base/Base.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Painter;

namespace GraphicsDevice {

// Opened on first use; null when the machine can't draw.
SDL_Renderer* Get();
// Textures to draw on, kept until another size is asked for. The first one is for pictures that are taken.
SDL_Texture* GetSheet(size_t index, int width, int height);

}  // namespace GraphicsDevice

// Everything that the main camera sees, on a screen of that size.
void DrawWorld(SDL_Renderer* device, Vector2 size);
void ForgetWorld();

void StartGui();
void StopGui();
void OpenGui();   // for `WhenGui`
void CloseGui();  // after it
void DrawGui(SDL_Renderer* device, Vector2 size);

}  // namespace engine
