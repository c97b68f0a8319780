#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Base.h"
#include "engine/objects/Object.h"

namespace engine {

class Arranger;
class Canvas;

// The part of its parent that a rectangle holds on to, in shares of the parent. Where both ends are equal it keeps its
// own size, otherwise it stretches with the parent.
struct Anchors {
  Vector2 Min{0.5f, 0.5f}, Max{0.5f, 0.5f};

  Anchors() = default;
  Anchors(Vector2 point) : Min(point), Max(point) {}
  Anchors(Vector2 min, Vector2 max) : Min(min), Max(max) {}
  bool operator==(const Anchors&) const = default;
};

// Words, each of which changes one direction of a centred point: Left, Right, Wide, Bottom, Top, High, and Fill for
// both; or the numbers: "Top Wide" is "0, 1, 1, 1".
bool Parse(std::string_view text, Anchors& value);
std::string Print(const Anchors& value);

// The rectangle of an object: a piece of the UI, the view of a scroll area, the bounds of a place in the world. Its
// object's local position follows from it and the other way round. Everything is computed when it is asked for: a size
// read right after a change is the new one.
class Layout : public Component, public Placer {
 public:
  static Layout* Of(const Object* object);  // null when it has none
  static Layout& MakeFor(Object& object);   // the one it has or a new one

  const Anchors& Anchor() const { return _anchor; }
  void SetAnchor(const Anchors& anchor);  // keeps the anchored position: the rectangle moves
  Vector2 Pivot() const { return _pivot; }
  void SetPivot(Vector2 pivot);
  // From the anchor's point in the parent to the pivot.
  Vector2 AnchoredPosition() const;
  void SetAnchoredPosition(Vector2 position);
  void PutPivot(Vector2 parentPoint);  // there in the parent's space

  virtual Vector2 Size() const;
  void SetSize(Vector2 size);
  void SetWidth(float width) { SetSize({width, Size().Y}); }
  void SetHeight(float height) { SetSize({Size().X, height}); }
  // What the groups, texts and pictures on its object would like to have.
  Vector2 NaturalSize() const;

  Rect LocalRect() const;                       // in its own space, where the pivot is the origin
  std::array<Vector2, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right
  Rect WorldRect() const;                       // the upright one around the corners
  Vector2 ToLocal(Vector2 worldPoint) const;
  bool Contains(Vector2 worldPoint) const;

  // The content's size is another one, so that whoever arranges it has to look again.
  void ContentChanged();

  virtual Canvas* AsCanvas() { return nullptr; }
  void Describe(Fields& f) override;

 protected:
  void EnsurePlaced() override;
  void WasPlaced(Vector2 localPosition) override { PutPivot(localPosition); }
  void ChildrenChanged() override { ContentChanged(); }

  void SizeChanged();  // tells all whose places depend on it

 private:
  friend class Arranger;
  Vector2 AnchorPoint() const;  // in the parent's space
  Vector2 Span() const;         // of the anchors, in the parent's units

  Anchors _anchor;
  Vector2 _pivot{0.5f, 0.5f};
  Vector2 _position;
  Vector2 _extra{100, 100};  // the size beyond the span of the anchors
  std::vector<Arranger*> _arrangers;
};

// Whoever has a natural size: a text, a picture, a group of children.
class SizeSource {
 public:
  virtual Vector2 NaturalSize() const = 0;

 protected:
  ~SizeSource() = default;
};

}  // namespace engine
