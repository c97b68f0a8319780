#include "game/world_map/IsoGrid.h"

#include <cmath>

namespace Verdalis::IsoGrid {

engine::Vector2 GridToCart(GridCoords cell) {
  const auto x = static_cast<float>(cell.X), y = static_cast<float>(cell.Y);
  return {(x - y) * IsoGridCellSize, (x + y - 1) / 2 * IsoGridCellSize};
}

GridCoords CartToGrid(engine::Vector2 position) {
  const float x = position.X / 2 / IsoGridCellSize, y = position.Y / IsoGridCellSize + 0.5F;
  return {static_cast<int>(std::nearbyint(y + x)), static_cast<int>(std::nearbyint(y - x))};
}

}  // namespace Verdalis::IsoGrid
