#pragma once

#include <vector>

#include "engine/objects/Object.h"

namespace engine {

// The outline of a thing in the world, for code that asks what lies at a point. It takes no part in the pointer events
// of the UI.
class Collider : public Component {
 public:
  // Of a polygon in its object's own space. Without any it has the shape of the sprite on its object.
  std::vector<Vector2> Points;

  // The one at this point of the world that is drawn over the others, by what is drawn on its object; null when there
  // is none.
  static Collider* At(Vector2 worldPoint);
  bool Contains(Vector2 worldPoint) const;
  void Describe(Fields& f) override;

 protected:
  void WhenEnabled() override;
  void WhenDisabled() override;
};

}  // namespace engine
