#include "game/farm_views/FarmView.h"

#include "game/shell/starters/FarmStarter.h"

namespace Verdalis {

FarmScope& FarmView::Farm() const {
  if (!_farm) _farm = &FarmStarter::Of(Owner()).Scope();
  return *_farm;
}

bool FarmView::IsResting() const { return View::IsResting() || !Farm().FarmManager.IsActive(); }

}  // namespace Verdalis
