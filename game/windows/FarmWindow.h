#pragma once

#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

struct FarmScope;

// A window that only the farm opens.
class FarmWindow : public BaseWindow {
 protected:
  FarmScope& Farm() const;
};

}  // namespace Verdalis
