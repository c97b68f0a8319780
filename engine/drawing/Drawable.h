#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/Painter.h"
#include "engine/objects/Object.h"

namespace engine {

// Layers by name and by id, in the order in which they are drawn: "Default" (0) and "UI", until others are set. An
// unknown name gives the id of "Default".
namespace SortingLayers {

void Set(std::vector<std::string> names);
int Id(std::string_view name);
std::string Name(int id);

}  // namespace SortingLayers

// A layer as a field that content sets by name.
struct SortingLayer {
  int Id = 0;
  bool operator==(const SortingLayer&) const = default;
};
bool Parse(std::string_view text, SortingLayer& value);
std::string Print(SortingLayer value);

struct SortKey {
  int Layer = 0;
  int Order = 0;
  auto operator<=>(const SortKey&) const = default;
};

// A component that cuts everything below its object: a scroll area's window.
class Clipper {
 public:
  virtual Matrix ClipToWorld() const = 0;
  virtual Rect ClipRect() const = 0;

 protected:
  ~Clipper() = default;
};

// A component that fades its object and everything below it.
class FadeScope {
 public:
  virtual float Alpha() const = 0;

 protected:
  ~FadeScope() = default;
};

// Whatever can be seen. Draw order is layer, then order, then hierarchy, for the world and the UI alike.
class Drawable : public Component {
 public:
  // A UI drawable answers with its canvas's key. Asked in every frame that is drawn.
  virtual SortKey Key() const = 0;
  // The painter already clips and fades as the components above want it.
  virtual void Draw(Painter& painter) = 0;

 protected:
  void WhenEnabled() override;
  void WhenDisabled() override;
};

}  // namespace engine
