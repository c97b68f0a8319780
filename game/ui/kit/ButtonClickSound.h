#pragma once

#include "game/shell/utils/GameComponent.h"

namespace Verdalis {

// Lets the button on its object be heard.
class ButtonClickSound final : public GameComponent {
 public:
  std::string Id = "click";
  void Describe(engine::Fields& f) override { FIELDS(f, Id) }

 protected:
  void WhenCreated() override;

 private:
  void Play();
};

}  // namespace Verdalis
