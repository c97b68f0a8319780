#include "engine/controls/Label.h"

namespace engine {

void Label::SetText(std::string text) {
  if (_block.Text == text) return;
  _block.Text = std::move(text);
  Bounds().ContentChanged();
}

TextBlock::Fit Label::Fit() const { return _block.FitInto(Bounds().LocalRect()); }

Vector2 Label::NaturalSize() const { return _block.PreferredSize(_block.Style.Wraps ? Bounds().Size().X : 0); }

void Label::Draw(Painter& painter) { _block.Draw(painter, Owner().ToWorld(), Bounds().LocalRect(), ShownColor()); }

void Label::Describe(Fields& f) {
  Graphic::Describe(f);
  f("Text", _block.Text);
  _block.Style.Describe(f);
}

}  // namespace engine
