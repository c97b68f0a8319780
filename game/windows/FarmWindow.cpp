#include "game/windows/FarmWindow.h"

#include "game/farm_views/FarmScope.h"

namespace Verdalis {

FarmScope& FarmWindow::Farm() const {
  if (auto* farm = dynamic_cast<FarmScope*>(Scope.get())) return *farm;
  throw engine::Exception("A FarmWindow can be opened only on the farm");
}

}  // namespace Verdalis
