#pragma once

#include "engine/controls/Layout.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// A window that takes most of the screen may have its close button over this one's icon: meanwhile it looks empty, so
// that nobody sees two signs there. Where they meet depends on the screen, which can change while the window is open.
class CloseButtonDummy final : public GameComponent {
 public:
  engine::Handle<engine::Object> Dummy;
  engine::Handle<engine::Layout> Icon;
  void Describe(engine::Fields& f) override { FIELDS(f, Dummy, Icon) }

 protected:
  void WhenUpdated() override;
};

}  // namespace Verdalis
