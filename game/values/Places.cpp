#include "game/values/Places.h"

#include "engine/base/Fields.h"
#include "engine/base/Format.h"
#include "framework/core/WrapperException.h"
#include "game/values/Counts.h"

namespace Verdalis {
namespace {

std::vector<int>& LevelCounts() {
  static std::vector<int> counts;
  return counts;
}

int Wrapped(int64_t value) { return static_cast<int>(static_cast<uint32_t>(value)); }

}  // namespace

void LevelId::SetRegions(std::vector<int> levelCounts) { LevelCounts() = std::move(levelCounts); }

int LevelId::GlobalIndex() const {
  int index = LevelIndex;
  for (int region = 0; const int levels : LevelCounts())
    if (region++ < RegionIndex) index = LimitedSum(index, levels);
  return index;
}

bool LevelId::operator<(const LevelId& other) const {
  if (!IsValid() || !other.IsValid()) {
    engine::Console::Write(engine::LogType::Log, {}, engine::Format("{0}, {1}", *this, other));
    throw VQ::InvalidArgumentException("LevelId", "Can't compare invalid LevelId(s)", "LevelId.operator <");
  }
  return RegionIndex != other.RegionIndex ? RegionIndex < other.RegionIndex : LevelIndex < other.LevelIndex;
}

std::string LevelId::ToString() const {
  return IsValid() ? engine::Format("({0}, {1})", RegionIndex, LevelIndex) : "invalid";
}

bool LevelId::TryParse(std::string_view text, LevelId& result) {
  result = Invalid;
  return Parse(text, result);
}

LevelId LevelId::FromString(std::string_view text) {
  LevelId level;
  TryParse(text, level);
  return level;
}

bool Parse(std::string_view text, LevelId& level) {
  std::vector<int> indices;
  constexpr std::string_view marks = "(),";
  for (size_t from = 0; (from = text.find_first_not_of(marks, from)) != std::string_view::npos;) {
    size_t to = std::min(text.find_first_of(marks, from), text.size());
    if (!engine::Parse(text.substr(from, to - from), indices.emplace_back())) return false;
    from = to;
  }
  if (indices.size() != 2 || indices[0] < 0 || indices[1] < 0) return false;
  level = {indices[0], indices[1]};
  return true;
}

GridCoords GridCoords::operator+(GridCoords other) const {
  return {Wrapped(int64_t{X} + other.X), Wrapped(int64_t{Y} + other.Y)};
}
GridCoords GridCoords::operator-(GridCoords other) const {
  return {Wrapped(int64_t{X} - other.X), Wrapped(int64_t{Y} - other.Y)};
}

void GridCoords::Describe(engine::Fields& f) {
  f("x", X);
  f("y", Y);
}

std::string Print(const GridCoords& coords) { return engine::Format("({0},{1})", coords.X, coords.Y); }

}  // namespace Verdalis
