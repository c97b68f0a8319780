#include "game/windows/FarmWindow.h"

#include "game/farm_views/FarmScope.h"

namespace Verdalis {

FarmScope& FarmWindow::Farm() const { return static_cast<FarmScope&>(*Scope); }

}  // namespace Verdalis
