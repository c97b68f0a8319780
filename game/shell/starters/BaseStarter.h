#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// The first component of a scene, and the last to go. It makes the scene's managers, and brings everything to life that
// needs them.
class BaseStarter : public GameComponent {
 protected:
  virtual void Init() = 0;  // in the scene's first frame, before all others have theirs
  virtual void Start() {}   // after them: everything is in its place
  void WhenCreated() override;
  void WhenFirstFrame() override;
  void WhenUpdated() override;

 private:
  bool _hasStarted = false;
};

}  // namespace Verdalis
