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

void Arranger::Changed() {
  if (_own) _own->ContentChanged();
}

void LayoutGroup::SetPadding(const Border& padding) {
  _padding = padding;
  Changed();
}
void LayoutGroup::SetSpacing(Vector2 spacing) {
  _spacing = spacing;
  Changed();
}
void LayoutGroup::SetAlign(const Anchors& align) {
  _align = align;
  Changed();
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

void LayoutGroup::Describe(Fields& f) {
  f("Padding", _padding);
  f("Spacing", _spacing);
  f("Align", _align);
}

Vector2 LineGroup::NaturalSize() const {
  Vector2 size;
  std::vector<Layout*> items = Items();
  for (Layout* each : items) {
    Vector2 own = each->Size();
    size.*_along += own.*_along;
    size.*_across = std::max(size.*_across, own.*_across);
  }
  if (!items.empty()) size.*_along += _spacing.*_along * static_cast<float>(items.size() - 1);
  return size + Vector2{_padding.Left + _padding.Right, _padding.Bottom + _padding.Top};
}

void LineGroup::Arrange(Layout& own) {
  std::vector<Layout*> items = Items();
  if (items.empty()) return;
  bool isVertical = _along == &Vector2::Y;
  Vector2 room = own.Size(), free = room - NaturalSize(), span = _align.Max - _align.Min;
  float growth = span.*_along > 0 ? free.*_along / static_cast<float>(items.size()) : 0;
  float lean = isVertical ? 1 - _align.Min.Y : _align.Min.X;
  float at = (isVertical ? _padding.Top : _padding.Left) + (span.*_along > 0 ? 0 : free.*_along * lean);
  float acrossRoom = isVertical ? room.X - _padding.Left - _padding.Right : room.Y - _padding.Bottom - _padding.Top;
  for (Layout* each : items) {
    Vector2 size = each->Size(), corner;
    size.*_along += growth;
    if (span.*_across > 0) size.*_across = acrossRoom;
    corner.*_along = isVertical ? room.Y - at - size.Y : at;
    corner.*_across =
        (isVertical ? _padding.Left : _padding.Bottom) + (acrossRoom - size.*_across) * _align.Min.*_across;
    Put(*each, {corner.X, corner.Y, size.X, size.Y});
    at += size.*_along + _spacing.*_along;
  }
}

void GridGroup::SetColumns(int columns) {
  _columns = columns;
  Changed();
}

int GridGroup::ColumnCount() const {
  if (_columns > 0) return _columns;
  float room = Layout::Of(&Owner())->Size().X - _padding.Left - _padding.Right;
  return std::max(1, static_cast<int>((room + _spacing.X) / std::max(1.0f, _cellSize.X + _spacing.X)));
}

Vector2 GridGroup::NaturalSize() const {
  int count = static_cast<int>(Items().size()), columns = ColumnCount(), rows = (count + columns - 1) / columns;
  auto length = [](int cells, float cell, float spacing) {
    return cells == 0 ? 0 : static_cast<float>(cells) * (cell + spacing) - spacing;
  };
  return {length(std::min(count, columns), _cellSize.X, _spacing.X) + _padding.Left + _padding.Right,
          length(rows, _cellSize.Y, _spacing.Y) + _padding.Bottom + _padding.Top};
}

void GridGroup::Arrange(Layout& own) {
  Vector2 room = own.Size(), free = room - NaturalSize(), step = _cellSize + _spacing;
  float left = _padding.Left + free.X * _align.Min.X, top = room.Y - _padding.Top - free.Y * (1 - _align.Min.Y);
  int column = 0, row = 0, columns = ColumnCount();
  for (Layout* each : Items()) {
    Put(*each, {left + step.X * static_cast<float>(column), top - step.Y * static_cast<float>(row) - _cellSize.Y,
                _cellSize.X, _cellSize.Y});
    if (++column == columns) column = 0, ++row;
  }
}

void GridGroup::Describe(Fields& f) {
  LayoutGroup::Describe(f);
  f("CellSize", _cellSize);
  f("Columns", _columns);
}

void SizeFitter::SetFit(bool width, bool height) {
  _width = width;
  _height = height;
  Changed();
}

void SizeFitter::Arrange(Layout& own) {
  Vector2 wish = own.NaturalSize(), size = own.Size();
  own.SetSize({_width ? wish.X : size.X, _height ? wish.Y : size.Y});
}

void SizeFitter::Describe(Fields& f) {
  f("Width", _width);
  f("Height", _height);
}

}  // namespace engine
