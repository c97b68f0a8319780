#pragma once

#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// Asks before the game ends. The back key opens it when nothing else is left to go back from.
class QuitWindow final : public BaseWindow {
 public:
  engine::Handle<engine::Button> YesButton, NoButton;
  void Describe(engine::Fields& f) override { FIELDS(f, YesButton, NoButton) }

 protected:
  void WhenOpened() override;
};

}  // namespace Verdalis
