#include "engine/controls/Collider.h"

#include "engine/drawing/SpriteRenderer.h"

namespace engine {
namespace {

std::vector<Collider*> active;

}  // namespace

Collider* Collider::At(Vector2 worldPoint) {
  Collider* topmost = nullptr;
  auto rank = [](const Collider& each) {
    const auto* seen = each.Get<Drawable>();
    return std::pair(seen ? seen->Key() : SortKey(), each.Owner().Order());
  };
  for (Collider* each : active)
    if ((!topmost || rank(*each) > rank(*topmost)) && each->Contains(worldPoint)) topmost = each;
  return topmost;
}

bool Collider::Contains(Vector2 worldPoint) const {
  if (const auto* sprite = Get<SpriteRenderer>(); sprite && Points.empty()) return sprite->IsSeenAt(worldPoint);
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
