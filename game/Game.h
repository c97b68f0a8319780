#pragma once

namespace Verdalis {

// The components and assets of the game and its foundation that content can name. Once, after the engine has started.
void RegisterGame();
// Ends the player's game and all services, once the scenes have gone.
void EndGame();

}  // namespace Verdalis
