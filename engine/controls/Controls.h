#pragma once

namespace engine {

// Connects the room to the frame: input, then pointer events.
void StartControls();
void StopControls();
// The components that content can name.
void RegisterControls();

}  // namespace engine
