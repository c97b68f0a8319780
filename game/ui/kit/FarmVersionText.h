#pragma once

#include "game/ui/View.h"

namespace Verdalis {

// Which game this is, on the label of its object: what a player tells the support.
class FarmVersionText final : public View {
 public:
  bool ShowConfigVersion = true;
  void Describe(engine::Fields& f) override { FIELDS(f, ShowConfigVersion) }

 protected:
  void Refresh() override;
};

}  // namespace Verdalis
