#include "game/farm_views/FarmView.h"

#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/state/GameState.h"

namespace Verdalis {

FarmScope& FarmView::Farm() const {
  if (!_farm) _farm = &FarmStarter::Of(Owner()).Scope();
  return *_farm;
}

std::shared_ptr<const RegionSpriteSetup> FarmView::RegionLook() const {
  return Player<SpriteSetupController>().GetRegionSpriteSetup(Info().GetCurRegionIndexForSprites());
}

void FarmView::WhenEnabled() {
  View::WhenEnabled();
  TryInit();
}

void FarmView::TryInit() {
  if (!_isInit && FarmStarter::Of(Owner()).IsReady()) {
    _isInit = true;
    Init();
  }
}

bool FarmView::IsResting() const { return View::IsResting() || !_isInit || !Farm().FarmManager.IsActive(); }

}  // namespace Verdalis
