#pragma once

#include "engine/controls/Layout.h"
#include "engine/drawing/Sprite.h"

namespace engine {

// Arranges a rectangle or what is in it whenever something has changed on which that depends, its own settings
// excepted: they are the content's. While it is switched off, everything stays as it is.
class Arranger : public Component {
 public:
  // Brings everything that waits to be arranged up to date. Whoever reads a rectangle gets it done.
  static void Settle();

 protected:
  virtual void Arrange(Layout& own) = 0;
  void WhenEnabled() override;
  void WhenDisabled() override;

 private:
  friend class Layout;
  static void Wait(Layout& layout);
  Handle<Layout> _own;
};

// Places the active children of its object in the order of the hierarchy; each keeps its size, except in a direction in
// which `Align` spans: there it fills the group.
class LayoutGroup : public Arranger, public SizeSource {
 public:
  Border Padding;
  Vector2 Spacing;
  Anchors Align{{0, 1}};
  void Describe(Fields& f) override;

 protected:
  std::vector<Layout*> Items() const;
  void Put(Layout& item, Rect place) const;  // relative to the lower left corner of the group's rectangle
};

class LineGroup : public LayoutGroup {
 public:
  Vector2 NaturalSize() const override;

 protected:
  LineGroup(float Vector2::*along, float Vector2::*across) : _along(along), _across(across) {}
  void Arrange(Layout& own) override;

 private:
  float Vector2::*_along;
  float Vector2::*_across;
};
class HorizontalGroup : public LineGroup {  // from the left
 public:
  HorizontalGroup() : LineGroup(&Vector2::X, &Vector2::Y) {}
};
class VerticalGroup : public LineGroup {  // from the top
 public:
  VerticalGroup() : LineGroup(&Vector2::Y, &Vector2::X) {}
};

// Rows of cells of one size, filled from the upper left.
class GridGroup : public LayoutGroup {
 public:
  Vector2 CellSize{100, 100};
  int Columns = 0;  // 0: as many as the width holds
  Vector2 NaturalSize() const override;
  void Describe(Fields& f) override;

 protected:
  void Arrange(Layout& own) override;

 private:
  int ColumnCount() const;
};

// Gives its rectangle the size that its content would like to have.
class SizeFitter : public Arranger {
 public:
  bool Width = true, Height = true;  // which of the two it sets
  void Describe(Fields& f) override;

 protected:
  void Arrange(Layout& own) override;
};

}  // namespace engine
