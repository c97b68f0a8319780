#pragma once

#include "game/ui/View.h"

namespace Verdalis {

// A window that takes most of the screen has its close button in the corner: meanwhile the one below it looks empty, so
// that nobody sees two signs there.
class CloseButtonDummy final : public View {
 public:
  engine::Handle<engine::Object> Dummy;
  void Describe(engine::Fields& f) override { FIELDS(f, Dummy) }

 protected:
  void Refresh() override;
};

}  // namespace Verdalis
