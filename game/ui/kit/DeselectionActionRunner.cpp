#include "game/ui/kit/DeselectionActionRunner.h"

#include "engine/controls/Pointer.h"
#include "engine/frames/Routines.h"

namespace Verdalis {

void DeselectionActionRunner::OnDeselect(engine::PointerEvent& event) {
  for (const engine::Pointer::Contact& each : engine::Pointer::AllAt(event.Position))
    if (each.Target && each.Target->Name().starts_with("Safe")) {
      // Once the touched one has been selected, so that the next touch is looked at as well.
      engine::After(*this, 0, [this] { engine::Pointer::Select(&Owner()); });
      return;
    }
  _action();
}

}  // namespace Verdalis
