#include "game/farm_views/FarmViews.h"

#include "game/farm_views/FieldUpgradeButton.h"
#include "game/shell/starters/FarmStarter.h"

namespace Verdalis {

void RegisterFarmViews() { engine::Types::Add<FarmStarter, FieldUpgradeButton>(); }

}  // namespace Verdalis
