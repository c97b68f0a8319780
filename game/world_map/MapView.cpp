#include "game/world_map/MapView.h"

#include "game/shell/starters/MetaStarter.h"

namespace Verdalis {

MapScope& MapView::Map() const { return MetaStarter::Of(Owner()).Scope(); }
CollectManager& MapView::Flights() const { return *MetaStarter::Of(Owner()).FlyingItemManager; }

}  // namespace Verdalis
