#pragma once

#include "game/ui/View.h"
#include "game/ui/kit/CollectManager.h"
#include "game/world_map/MapScope.h"

namespace Verdalis {

// Shows a part of the world map.
class MapView : public View {
 protected:
  MapScope& Map() const;  // from its first frame on
  CollectManager& Flights() const;
  void Refresh() override {}
};

}  // namespace Verdalis
