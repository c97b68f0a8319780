#pragma once

#include "engine/drawing/Painter.h"
#include "engine/objects/Object.h"

namespace engine {

// Layers by name and by id, drawn in the order of their making: "Default" (0), then "UI", then those that content adds.
// An unknown name gives the id of "Default".
namespace SortingLayers {

void Set(std::vector<std::string> names);
int Id(std::string_view name);
std::string Name(int id);

}  // namespace SortingLayers

struct SortKey {
  int Layer = 0;
  int Order = 0;
  auto operator<=>(const SortKey&) const = default;
};

// Rectangles that cut what they hold: a scroll area's or a mask's.
class Clipper {
 public:
  virtual Matrix ClipToWorld() const = 0;
  virtual Rect ClipRect() const = 0;

 protected:
  ~Clipper() = default;
};

// What a canvas gives to the UI drawables below it.
class SortScope {
 public:
  virtual SortKey ScopeKey() const = 0;

 protected:
  ~SortScope() = default;
};

// A group that fades everything below it.
class FadeScope {
 public:
  virtual float Alpha() const = 0;

 protected:
  ~FadeScope() = default;
};

// Whatever can be seen. Draw order is layer, then order, then hierarchy, for the world and the UI alike.
class Drawable : public Component {
 public:
  // A UI drawable answers with its canvas's key.
  virtual SortKey Key() const = 0;
  virtual void Draw(Painter& painter) = 0;
  // Product of the groups above it, 1 without any; a fully transparent one is not drawn.
  virtual float GroupAlpha() const;

 protected:
  void WhenEnabled() override;
  void WhenDisabled() override;
};

}  // namespace engine
