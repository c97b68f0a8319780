#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Fields;
}

namespace Verdalis {

// A farm level. Saved as "(0, 3)", or "invalid" when an index is negative.
struct LevelId {
  static const LevelId Invalid;

  int RegionIndex = 0;
  int LevelIndex = 0;

  bool IsValid() const { return RegionIndex >= 0 && LevelIndex >= 0; }
  // Its place among the levels of all regions, from 0; the number that the player sees is one more.
  int GlobalIndex() const;
  // How many levels each region has. The farm's rules tell it whenever they are read; without them there is one region.
  static void SetRegions(std::vector<int> levelCounts);

  bool operator==(const LevelId&) const = default;
  // Regions first. Throws for invalid levels; none is greater than itself.
  bool operator<(const LevelId& other) const;
  bool operator>(const LevelId& other) const { return *this != other && !(*this < other); }

  std::string ToString() const;
  static bool TryParse(std::string_view text, LevelId& result);  // Invalid when it fails
  static LevelId FromString(std::string_view text);
};
inline constexpr LevelId LevelId::Invalid{-1, -1};

bool Parse(std::string_view text, LevelId& level);
inline std::string Print(const LevelId& level) { return level.ToString(); }

// A cell of the world map's grid.
struct GridCoords {
  static const GridCoords Empty;

  int X = 0;
  int Y = 0;

  bool IsEmpty() const { return *this == Empty; }
  bool operator==(const GridCoords&) const = default;
  GridCoords operator+(GridCoords other) const;  // both wrap around, so that Empty can take part
  GridCoords operator-(GridCoords other) const;
  void Describe(engine::Fields& f);
};
inline constexpr GridCoords GridCoords::Empty{INT32_MIN, INT32_MIN};

std::string Print(const GridCoords& coords);  // "(3,-2)"

}  // namespace Verdalis

template <>
struct std::hash<Verdalis::LevelId> {
  size_t operator()(const Verdalis::LevelId& level) const {
    return static_cast<size_t>(level.LevelIndex) ^ static_cast<size_t>(level.RegionIndex) * 397;
  }
};
template <>
struct std::hash<Verdalis::GridCoords> {
  size_t operator()(const Verdalis::GridCoords& coords) const {
    return static_cast<size_t>(coords.Y) ^ static_cast<size_t>(coords.X) * 397;
  }
};
