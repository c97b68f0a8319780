#include "engine/controls/Collider.h"

namespace engine {
namespace {

std::vector<Collider*> active;

}  // namespace

// A camera looks from the lower depths to the higher ones; at the same depth the later object lies above.
Collider* Collider::At(Vector2 worldPoint) {
  Collider* nearest = nullptr;
  auto rank = [](const Collider& each) { return std::pair(-each.Owner().Position().Z, each.Owner().Order()); };
  for (Collider* each : active)
    if (each->Contains(worldPoint) && (!nearest || rank(*each) > rank(*nearest))) nearest = each;
  return nearest;
}

bool Collider::Contains(Vector2 worldPoint) const {
  Vector2 point = Owner().ToWorld().Inverse().Apply(worldPoint);
  // A ray to the right leaves the polygon as often as it enters it, unless it starts inside.
  bool isInside = false;
  for (size_t i = 0, before = Points.size() - 1; i < Points.size(); before = i++) {
    Vector2 a = Points[i], b = Points[before];
    if ((a.Y > point.Y) != (b.Y > point.Y) && point.X < a.X + (point.Y - a.Y) / (b.Y - a.Y) * (b.X - a.X))
      isInside = !isInside;
  }
  return isInside;
}

void Collider::WhenEnabled() { active.push_back(this); }
void Collider::WhenDisabled() { std::erase(active, this); }

void Collider::Describe(Fields& f) { FIELDS(f, Points) }

}  // namespace engine
