#pragma once

#include <vector>

#include "engine/objects/Object.h"

namespace engine {

// The outline of a thing in the world, for code that asks what lies at a point. It takes no part in the pointer events
// of the UI.
class Collider : public Component {
 public:
  std::vector<Vector2> Points;  // of a polygon in its object's own space

  // The one at this point of the world that is nearest to the camera; null when there is none.
  static Collider* At(Vector2 worldPoint);
  bool Contains(Vector2 worldPoint) const;
  void Describe(Fields& f) override;

 protected:
  void WhenEnabled() override;
  void WhenDisabled() override;
};

}  // namespace engine
