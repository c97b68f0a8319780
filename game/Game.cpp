#include "game/Game.h"

#include "game/proof/Proof.h"

namespace Verdalis {

void RegisterGame() { RegisterProof(); }

}  // namespace Verdalis
