#pragma once

#include "engine/controls/PointerEvents.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Says when the player turns to something else than its selected object; then an opened panel closes. A touch on what
// has a name with "Safe" at its beginning doesn't count.
class DeselectionActionRunner final : public GameComponent, public engine::DeselectHandler {
 public:
  void Init(engine::Callback<> action) { _action = std::move(action); }
  void OnDeselect(engine::PointerEvent& event) override;

 private:
  engine::Callback<> _action;
};

}  // namespace Verdalis
