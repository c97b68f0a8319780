#pragma once

namespace Verdalis {

// The components and assets of the game and its foundation that content can name. Once, after the engine has started.
void RegisterGame();

}  // namespace Verdalis
