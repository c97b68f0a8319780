#pragma once

#include "engine/base/Geometry.h"
#include "game/values/Places.h"

// The map's cells are diamonds, twice as wide as high. Their columns (x) run to the upper right, their rows (y) to the
// upper left.
namespace Verdalis {

// The cells that a building covers: a rectangle from the nearest one, on which it stands, to the farthest one.
struct GridArea {
  GridCoords Bottom, Top;

  bool operator==(const GridArea&) const = default;
  bool Overlaps(const GridArea& other) const;
  bool IsBehind(GridCoords cell) const;  // what stands there hides a part of the building
  std::vector<GridCoords> GridCells() const;
};

namespace IsoGrid {

constexpr float IsoGridCellSize = 300;  // half a diamond's width, and its height

engine::Vector2 GridToCart(GridCoords cell);      // the middle of its diamond, in the world
GridCoords CartToGrid(engine::Vector2 position);  // whose diamond it lies in

}  // namespace IsoGrid
}  // namespace Verdalis
