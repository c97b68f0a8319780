#include "engine/controls/LayoutGroups.h"

#include "engine/controls/Loose.h"
#include "engine/drawing/Screen.h"

namespace engine {
namespace {

std::vector<Arranger*> active;
std::vector<Handle<Layout>> waiting;
bool isSettling = false;
Vector2 arrangedScreen;  // the size that all were arranged for

int DepthOf(const Layout& layout) {
  int depth = 0;
  for (const Object* each = &layout.Owner(); each; each = each->Parent()) ++depth;
  return depth;
}

}  // namespace

void Arranger::Wait(Layout& layout) {
  if (std::find(waiting.begin(), waiting.end(), &layout) == waiting.end()) waiting.push_back(&layout);
}

void Arranger::Settle() {
  if (isSettling) return;
  if (Vector2 screen = Screen::Size(); !(screen == arrangedScreen)) {
    arrangedScreen = screen;
    for (const Arranger* each : active) Wait(*each->_own);
  }
  if (waiting.empty()) return;
  isSettling = true;
  // What is inside first, since fitted sizes grow outwards. Sizes given to the inside ask for another round; wishes
  // that go round in a circle are left after a while.
  for (int round = 0; round < 32 && !waiting.empty(); ++round) {
    auto now = std::exchange(waiting, {});
    std::stable_sort(now.begin(), now.end(), [](const Handle<Layout>& a, const Handle<Layout>& b) {
      return a && b ? DepthOf(*a) > DepthOf(*b) : static_cast<bool>(a) > static_cast<bool>(b);
    });
    for (const Handle<Layout>& layout : now) {
      std::erase(waiting, layout);
      if (!layout) continue;
      for (Arranger* each : layout->_arrangers) Guarded([&] { each->Arrange(*layout); }, layout->Owner().Path());
    }
  }
  waiting.clear();
  isSettling = false;
}

void Arranger::WhenEnabled() {
  _own = &Layout::MakeFor(Owner());
  _own->_arrangers.push_back(this);
  active.push_back(this);
  Wait(*_own);
}

void Arranger::WhenDisabled() {
  std::erase(active, this);
  if (_own) std::erase(_own->_arrangers, this);
}

std::vector<Layout*> LayoutGroup::Items() const {
  std::vector<Layout*> items;
  for (Object* each : Owner().Children())
    if (Layout* item = Layout::Of(each); item && each->IsActiveSelf() && !each->Get<Loose>()) items.push_back(item);
  return items;
}

void LayoutGroup::Put(Layout& item, Rect place) const {
  item.SetSize(place.Size());
  item.PutPivot(Layout::Of(&Owner())->LocalRect().Min() + place.Min() + item.Pivot() * place.Size());
}

void LayoutGroup::Describe(Fields& f) { FIELDS(f, Padding, Spacing, Align) }

Vector2 LineGroup::NaturalSize() const {
  Vector2 size;
  std::vector<Layout*> items = Items();
  for (Layout* each : items) {
    Vector2 own = each->Size();
    size.*_along += own.*_along;
    size.*_across = std::max(size.*_across, own.*_across);
  }
  if (!items.empty()) size.*_along += Spacing.*_along * static_cast<float>(items.size() - 1);
  return size + Vector2{Padding.Left + Padding.Right, Padding.Bottom + Padding.Top};
}

void LineGroup::Arrange(Layout& own) {
  std::vector<Layout*> items = Items();
  if (items.empty()) return;
  bool isVertical = _along == &Vector2::Y;
  Vector2 room = own.Size(), free = room - NaturalSize(), span = Align.Max - Align.Min;
  float growth = span.*_along > 0 ? free.*_along / static_cast<float>(items.size()) : 0;
  float lean = isVertical ? 1 - Align.Min.Y : Align.Min.X;
  float at = (isVertical ? Padding.Top : Padding.Left) + (span.*_along > 0 ? 0 : free.*_along * lean);
  float acrossRoom = isVertical ? room.X - Padding.Left - Padding.Right : room.Y - Padding.Bottom - Padding.Top;
  for (Layout* each : items) {
    Vector2 size = each->Size(), corner;
    size.*_along += growth;
    if (span.*_across > 0) size.*_across = acrossRoom;
    corner.*_along = isVertical ? room.Y - at - size.Y : at;
    corner.*_across = (isVertical ? Padding.Left : Padding.Bottom) + (acrossRoom - size.*_across) * Align.Min.*_across;
    Put(*each, {corner.X, corner.Y, size.X, size.Y});
    at += size.*_along + Spacing.*_along;
  }
}

int GridGroup::ColumnCount() const {
  if (Columns > 0) return Columns;
  float room = Layout::Of(&Owner())->Size().X - Padding.Left - Padding.Right;
  return std::max(1, static_cast<int>((room + Spacing.X) / std::max(1.0f, CellSize.X + Spacing.X)));
}

Vector2 GridGroup::NaturalSize() const {
  int count = static_cast<int>(Items().size()), columns = ColumnCount(), rows = (count + columns - 1) / columns;
  auto length = [](int cells, float cell, float spacing) {
    return cells == 0 ? 0 : static_cast<float>(cells) * (cell + spacing) - spacing;
  };
  return {length(std::min(count, columns), CellSize.X, Spacing.X) + Padding.Left + Padding.Right,
          length(rows, CellSize.Y, Spacing.Y) + Padding.Bottom + Padding.Top};
}

void GridGroup::Arrange(Layout& own) {
  Vector2 room = own.Size(), free = room - NaturalSize(), step = CellSize + Spacing;
  float left = Padding.Left + free.X * Align.Min.X, top = room.Y - Padding.Top - free.Y * (1 - Align.Min.Y);
  const std::vector<Layout*> items = Items();
  const int count = static_cast<int>(items.size()), columns = std::min(ColumnCount(), count);
  for (int i = 0; i < count; ++i) {
    const int row = i / columns, missing = std::max((row + 1) * columns - count, 0);
    const float column = static_cast<float>(i % columns) + static_cast<float>(missing) * Align.Min.X;
    Put(*items[static_cast<size_t>(i)],
        {left + step.X * column, top - step.Y * static_cast<float>(row) - CellSize.Y, CellSize.X, CellSize.Y});
  }
}

void GridGroup::Describe(Fields& f) {
  LayoutGroup::Describe(f);
  FIELDS(f, CellSize, Columns)
}

void SizeFitter::Arrange(Layout& own) {
  Vector2 wish = own.NaturalSize(), size = own.Size();
  own.SetSize({Width ? wish.X : size.X, Height ? wish.Y : size.Y});
}

void SizeFitter::Describe(Fields& f) { FIELDS(f, Width, Height) }

}  // namespace engine
