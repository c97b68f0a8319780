#pragma once

#include <string>

namespace Verdalis {

// The components and assets of the game and its foundation that content can name. Once, after the engine has started.
void RegisterGame();
// The program was started by a link into the game: what it brings waits for the first scene that can show it.
void FollowLink(const std::string& value);
// Ends the player's game and all services, once the scenes have gone.
void EndGame();

}  // namespace Verdalis
