#pragma once

#include "engine/objects/Object.h"

namespace engine {

// Looks straight at the world: its place is the centre of the screen.
class Camera : public Component {
 public:
  float HalfHeight = 1360;  // half the height that it shows, in units
  Color Background = {0, 0, 0, 1};

  // The one that draws; null while a scene has none.
  static Camera* Main();

  float Aspect() const;  // width by height
  Rect WorldRect() const;
  Vector2 ToWorld(Vector2 screenPoint) const;
  Vector2 ToScreen(Vector2 worldPoint) const;
  Matrix ToPixels() const;  // as the device counts them, from the upper left corner

  void Describe(Fields& f) override;

 protected:
  void WhenEnabled() override;
  void WhenDisabled() override;
};

}  // namespace engine
