#pragma once

#include "engine/controls/Graphic.h"
#include "engine/drawing/TextBlock.h"

namespace engine {

// A text in its rectangle.
class Label : public Graphic, public SizeSource {
 public:
  const std::string& Text() const { return _block.Text; }
  void SetText(std::string text);
  const TextStyle& Style() const { return _block.Style; }
  void SetOutlineColor(engine::Color color) { _block.Style.OutlineColor = color; }
  TextBlock::Fit Fit() const;  // in its rectangle

  Vector2 NaturalSize() const override;
  void Draw(Painter& painter) override;
  void Describe(Fields& f) override;

 private:
  mutable TextBlock _block;
};

}  // namespace engine
