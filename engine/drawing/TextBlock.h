#pragma once

#include <memory>
#include <string>

#include "engine/drawing/Font.h"
#include "engine/drawing/Painter.h"

namespace engine {

ENUM(TextAlign, Left, Center, Right)
ENUM(TextPlace, Top, Middle, Bottom)

struct TextStyle {
  std::shared_ptr<engine::Font> Font;
  float FontSize = 36;  // in units
  TextAlign Align = TextAlign::Center;
  TextPlace Place = TextPlace::Middle;  // of the lines in a higher box
  float LineSpacing = 1;
  bool Wraps = true;
  bool AutoSize = false;  // the largest size between the two at which the text fits its box
  float MinSize = 10, MaxSize = 72;
  float Outline = 0;  // its width in units; it lies around the letters and needs no room
  Color OutlineColor = {0.2f, 0.1f, 0, 1};

  bool operator==(const TextStyle&) const = default;
  void Describe(Fields& f);  // a component calls it from its own, so that content writes them on the same element
};

// A text laid out in a box, with "<br>" and "<color=#rrggbb>…</color>". Layout and texture are made when they are first
// needed and kept until something that they depend on changes.
class TextBlock {
 public:
  TextBlock();
  ~TextBlock();

  TextStyle Style;  // may be changed at any time
  std::string Text;

  // The room that the text takes, lines no longer than `width`; 0 breaks only where the text does.
  Vector2 PreferredSize(float width = 0);
  // As it is drawn in a box.
  struct Fit {
    float FontSize = 0;
    Rect Lines;             // higher or wider than the box where they don't fit
    bool CutsWord = false;  // one that is longer than a line
  };
  Fit FitInto(const Rect& box);
  void Draw(Painter& painter, const Matrix& toWorld, const Rect& box, Color tint);

 private:
  struct Layout;
  Layout& Current();
  Layout& PlacedIn(const Rect& box);
  std::unique_ptr<Layout> _layout;
};

}  // namespace engine
