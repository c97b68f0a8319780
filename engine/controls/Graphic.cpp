#include "engine/controls/Graphic.h"

#include "engine/controls/Control.h"
#include "engine/drawing/Camera.h"

namespace engine {
namespace {

std::vector<Graphic*> active;

bool IsCutAway(const Object* object, Vector2 worldPoint) {
  for (; object; object = object->Parent())
    for (const auto& each : object->Components())
      if (auto* clipper = dynamic_cast<const Clipper*>(each.get()); clipper && each->IsEnabled())
        if (!clipper->ClipRect().Contains(clipper->ClipToWorld().Inverse().Apply(worldPoint))) return true;
  return false;
}

}  // namespace

Layout& Graphic::Bounds() const { return Layout::MakeFor(Owner()); }

SortKey Graphic::Key() const {
  if (OwnKey) return *OwnKey;
  const Canvas* canvas = Canvas::Above(&Owner());
  return canvas ? canvas->ScopeKey() : SortKey();
}

void Graphic::WhenCreated() { Layout::MakeFor(Owner()); }

void Graphic::WhenEnabled() {
  Drawable::WhenEnabled();
  active.push_back(this);
}

void Graphic::WhenDisabled() {
  Drawable::WhenDisabled();
  std::erase(active, this);
}

bool Graphic::IsHit(Vector2 screenPoint) const {
  const Camera* camera = CatchesPointer ? Canvas::CameraOf(Owner()) : nullptr;
  if (!camera) return false;
  Vector2 worldPoint = camera->ToWorld(screenPoint);
  return Bounds().Contains(worldPoint) && !IsCutAway(&Owner(), worldPoint);
}

std::vector<Graphic*> Graphic::AllAt(Vector2 screenPoint) {
  std::vector<Handle<Graphic>> hits;
  for (Graphic* each : active)
    if (each->IsHit(screenPoint)) hits.push_back(each);
  std::ranges::sort(hits, [](const auto& a, const auto& b) {
    return std::pair(a->Key(), a->Owner().Order()) > std::pair(b->Key(), b->Owner().Order());
  });
  // The filters come last and in order: they may act on what they are asked.
  std::vector<Graphic*> caught;
  for (const Handle<Graphic>& each : hits) {
    if (!each) continue;
    auto* filter = each->Get<PointerFilter>();
    if (!filter || filter->Catches(screenPoint)) caught.push_back(each.Get());
  }
  return caught;
}

Color Graphic::ShownColor() const { return _control ? Color * _control->Dye() : Color; }

void Graphic::Describe(Fields& f) {
  f("Color", Color);
  f("CatchesPointer", CatchesPointer);
}

}  // namespace engine
