#pragma once

namespace VQ {

// Makes known the components that content can name, and lets the crash reports hear of what the engine has caught.
void RegisterFramework();

// At the end of a game: the project context, the logger, the per-frame context, the buses and the event manager are as
// at the program's start, and are made anew at their next use.
void ResetFramework();

}  // namespace VQ
