#include "game/world_map/IsoGrid.h"

#include <cmath>

namespace Verdalis {

bool GridArea::Overlaps(const GridArea& other) const {
  return Bottom.X <= other.Top.X && other.Bottom.X <= Top.X && Bottom.Y <= other.Top.Y && other.Bottom.Y <= Top.Y;
}

bool GridArea::IsBehind(GridCoords cell) const {
  return cell.X <= Top.X && cell.Y <= Top.Y && (cell.X < Bottom.X || cell.Y < Bottom.Y);
}

std::vector<GridCoords> GridArea::GridCells() const {
  std::vector<GridCoords> cells;
  for (int x = Bottom.X; x <= Top.X; ++x)
    for (int y = Bottom.Y; y <= Top.Y; ++y) cells.push_back({x, y});
  return cells;
}

engine::Vector2 IsoGrid::GridToCart(GridCoords cell) {
  const auto x = static_cast<float>(cell.X), y = static_cast<float>(cell.Y);
  return {(x - y) * IsoGridCellSize, (x + y - 1) / 2 * IsoGridCellSize};
}

GridCoords IsoGrid::CartToGrid(engine::Vector2 position) {
  const float x = position.X / 2 / IsoGridCellSize, y = position.Y / IsoGridCellSize + 0.5F;
  return {static_cast<int>(std::nearbyint(y + x)), static_cast<int>(std::nearbyint(y - x))};
}

}  // namespace Verdalis
