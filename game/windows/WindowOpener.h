#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Beside a button: opens a window that needs nothing but its scene.
class WindowOpener final : public GameComponent {
 public:
  std::string Window;
  void Describe(engine::Fields& f) override { FIELDS(f, Window) }

 protected:
  void WhenCreated() override;

 private:
  void Open();
};

}  // namespace Verdalis
