#pragma once

#include "game/shell/utils/GameComponent.h"

namespace Verdalis {

// The first component of a scene, and the last to go. It makes the scene's managers, and brings everything to life that
// needs them.
class BaseStarter : public GameComponent {
 protected:
  virtual void Init() = 0;  // in the scene's first frame
  void WhenCreated() override;
  void WhenFirstFrame() override;
};

}  // namespace Verdalis
