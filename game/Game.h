#pragma once

namespace Verdalis {

// The game's components and assets that content can name. Once, after the engine has started.
void RegisterGame();

}  // namespace Verdalis
