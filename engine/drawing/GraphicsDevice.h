// What the files of this room share: the graphics device and what is shown on it.
#pragma once

#include "engine/base/Base.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class DisplayList;

namespace GraphicsDevice {

// Opened on first use; null when the machine can't draw.
SDL_Renderer* Get();
// Textures to draw on, kept until another size is asked for. The first one is for the whole picture, the others for
// what fades.
SDL_Texture* GetSheet(size_t index, int width, int height);
// Lets the picture show what a player sees now: only what has changed is drawn. False when nothing has.
bool UpdatePicture();

}  // namespace GraphicsDevice

// Everything that the main camera sees.
DisplayList DrawWorld();
void ForgetWorld();

void StartGui();
void StopGui();
void OpenGui();   // for `WhenGui`
void CloseGui();  // after it
void DrawGui(DisplayList& picture);

}  // namespace engine
