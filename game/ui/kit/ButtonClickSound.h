#pragma once

#include "engine/controls/Control.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Lets the button on its object be heard.
class ButtonClickSound final : public GameComponent, public engine::ClickListener {
 public:
  std::string Id = "click";
  void Describe(engine::Fields& f) override { FIELDS(f, Id) }

 protected:
  void WhenCreated() override;
  void WhenClicked() override;
};

}  // namespace Verdalis
