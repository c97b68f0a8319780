#include "game/Game.h"

#include "framework/Framework.h"
#include "game/proof/Proof.h"

namespace Verdalis {

void RegisterGame() {
  VQ::RegisterFramework();
  RegisterProof();
}

}  // namespace Verdalis
