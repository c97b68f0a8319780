#include "engine/controls/Layout.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/drawing/Camera.h"

namespace engine {
bool Parse(std::string_view text, Anchors& value) {
  Vector2 point;
  if (Parse(text, point)) {
    value = point;
    return true;
  }
  Rect ends;  // four numbers, but the second pair is a point too
  if (Parse(text, ends)) {
    value = {ends.Min(), ends.Size()};
    return true;
  }
  static const std::map<std::string_view, void (*)(Anchors&)> words = {
      {"Center", [](Anchors&) {}},
      {"Left", [](Anchors& a) { a.Min.X = a.Max.X = 0; }},
      {"Right", [](Anchors& a) { a.Min.X = a.Max.X = 1; }},
      {"Wide", [](Anchors& a) { a.Min.X = 0, a.Max.X = 1; }},
      {"Bottom", [](Anchors& a) { a.Min.Y = a.Max.Y = 0; }},
      {"Top", [](Anchors& a) { a.Min.Y = a.Max.Y = 1; }},
      {"High", [](Anchors& a) { a.Min.Y = 0, a.Max.Y = 1; }},
      {"Fill",
       [](Anchors& a) {
         a = {{0, 0}, {1, 1}};
       }},
  };
  Anchors parsed;
  for (std::string_view word : Split(Trim(text), ' ')) {
    auto found = words.find(word);
    if (found == words.end()) return false;
    found->second(parsed);
  }
  value = parsed;
  return true;
}

std::string Print(const Anchors& value) {
  return value.Min == value.Max ? Print(value.Min) : Print(value.Min) + ", " + Print(value.Max);
}

Layout* Layout::Of(const Object* object) { return object ? static_cast<Layout*>(object->OwnPlacer()) : nullptr; }

Layout& Layout::MakeFor(Object& object) {
  if (Layout* own = Of(&object)) return *own;
  const Vector3 place = object.LocalPosition();
  Layout& made = *object.Add<Layout>();
  object.SetLocalPosition(place);
  return made;
}

void Layout::SetAnchor(const Anchors& anchor) {
  if (_anchor == anchor) return;
  _anchor = anchor;
  SizeChanged();
}

void Layout::SetPivot(Vector2 pivot) {
  if (_pivot == pivot) return;
  _pivot = pivot;
  SizeChanged();
}

Vector2 Layout::AnchoredPosition() const {
  Arranger::Settle();
  return _position;
}
void Layout::SetAnchoredPosition(Vector2 position) { _position = position; }

Vector2 Layout::Span() const {
  Vector2 share = _anchor.Max - _anchor.Min;
  const Layout* parent = share == Vector2() ? nullptr : Of(Owner().Parent());
  return parent ? share * parent->Size() : Vector2();
}

Vector2 Layout::AnchorPoint() const {
  const Layout* parent = Of(Owner().Parent());
  if (!parent) return {};
  Vector2 shares = _anchor.Min + (_anchor.Max - _anchor.Min) * _pivot - parent->_pivot;
  return shares == Vector2() ? Vector2() : shares * parent->Size();
}

Vector2 Layout::Size() const {
  Arranger::Settle();
  return Span() + _extra;
}

void Layout::SetSize(Vector2 size) {
  Vector2 extra = size - Span();
  if (_extra == extra) return;
  _extra = extra;
  SizeChanged();
}

void Layout::SizeChanged() {
  ContentChanged();
  if (Layout* parent = Of(Owner().Parent())) parent->ContentChanged();
  for (Object* each : Owner().Children())
    if (Layout* child = Of(each); child && child->_anchor.Min != child->_anchor.Max) child->SizeChanged();
}

void Layout::ContentChanged() {
  if (!_arrangers.empty()) Arranger::Wait(*this);
}

Vector2 Layout::NaturalSize() const {
  Vector2 size;
  for (const auto& each : Owner().Components())
    if (auto* source = dynamic_cast<const SizeSource*>(each.get())) {
      Vector2 wish = source->NaturalSize();
      size = {std::max(size.X, wish.X), std::max(size.Y, wish.Y)};
    }
  return size;
}

Rect Layout::LocalRect() const { return Rect::Around(_pivot, Size()); }

std::array<Vector2, 4> Layout::WorldCorners() const {
  const Matrix& toWorld = Owner().ToWorld();
  Rect rect = LocalRect();
  Vector2 min = rect.Min(), max = rect.Max();
  return {toWorld.Apply(min), toWorld.Apply({min.X, max.Y}), toWorld.Apply(max), toWorld.Apply({max.X, min.Y})};
}

Rect Layout::WorldRect() const {
  std::array<Vector2, 4> corners = WorldCorners();
  auto [left, right] = std::minmax({corners[0].X, corners[1].X, corners[2].X, corners[3].X});
  auto [bottom, top] = std::minmax({corners[0].Y, corners[1].Y, corners[2].Y, corners[3].Y});
  return {left, bottom, right - left, top - bottom};
}

Vector2 Layout::ToLocal(Vector2 worldPoint) const { return Owner().ToWorld().Inverse().Apply(worldPoint); }

bool Layout::Contains(Vector2 worldPoint) const { return LocalRect().Contains(ToLocal(worldPoint)); }

void Layout::EnsurePlaced() {
  Arranger::Settle();
  Place(Owner(), AnchorPoint() + _position);
}

void Layout::PutPivot(Vector2 parentPoint) { _position = parentPoint - AnchorPoint(); }

void Layout::Describe(Fields& f) {
  f("Anchor", _anchor);
  f("Pivot", _pivot);
  f("Position", _position);
  f("Size", _extra);
}

}  // namespace engine
