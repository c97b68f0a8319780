#pragma once

#include "game/farm_views/FarmScope.h"
#include "game/ui/View.h"

namespace Verdalis {

// Shows a part of the farm level. It rests once the level has ended: the farm is still on the screen then, and its
// information is that of the next level.
class FarmView : public View {
 protected:
  FarmScope& Farm() const;  // from its first frame on
  const FarmInfoProvider& Info() const { return Farm().FarmInfoProvider; }
  bool IsResting() const override;

 private:
  mutable FarmScope* _farm = nullptr;
};

}  // namespace Verdalis
