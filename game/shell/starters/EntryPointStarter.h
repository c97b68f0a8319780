#pragma once

#include "game/shell/starters/BaseStarter.h"

namespace Verdalis {

// The program's first scene chooses the one in which the player goes on: the farm level that he is in, else the world
// map, unless it is still closed and has been introduced.
class EntryPointStarter final : public BaseStarter {
 protected:
  void Init() override {}
  void Start() override;
};

}  // namespace Verdalis
