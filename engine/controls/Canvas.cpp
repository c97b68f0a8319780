#include "engine/controls/Canvas.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"

namespace engine {

Canvas* Canvas::Above(const Object* object) {
  for (; object; object = object->Parent())
    if (Layout* layout = Layout::Of(object))
      if (Canvas* canvas = layout->AsCanvas()) return canvas;
  return nullptr;
}

void Canvas::SetKind(CanvasKind kind) {
  _kind = kind;
  SizeChanged();
}

void Canvas::SetReference(Vector2 size) {
  _reference = size;
  _isSeenWhole = true;
  SizeChanged();
}

Camera* Canvas::Camera() const { return _camera ? _camera.Get() : Camera::Main(); }

Camera* Canvas::CameraOf(const Object& object) {
  const Canvas* canvas = Above(&object);
  return canvas ? canvas->Camera() : Camera::Main();
}

SortKey Canvas::ScopeKey() const {
  const Canvas* outer = SortsOnItsOwn ? nullptr : Above(Owner().Parent());
  return outer ? outer->ScopeKey() : SortKey{SortingLayer.Id, SortingOrder};
}

Vector2 Canvas::Size() const {
  if (!FillsScreen()) return Layout::Size();
  const Vector2 screen = Screen::Size();
  if (_isSeenWhole) return screen / std::min(screen.X / _reference.X, screen.Y / _reference.Y);
  // Halfway between twice as large and half as large is the same size: the mean of the logarithms.
  float pixelsPerUnit = std::exp2(Lerp(std::log2(screen.X / _reference.X), std::log2(screen.Y / _reference.Y), _match));
  return screen / pixelsPerUnit;
}

void Canvas::EnsurePlaced() {
  if (!FillsScreen()) return Layout::EnsurePlaced();
  engine::Camera* camera = Camera();
  if (!camera || camera->Owner().IsBelow(Owner())) return;  // one that hangs on the canvas can't hold it
  Vector2 size = Size();
  float scale = 2 * camera->HalfHeight / size.Y;
  Vector2 place = camera->Owner().Position().Flat() + (Pivot() - Vector2{0.5f, 0.5f}) * size * scale;
  if (const Object* parent = Owner().Parent()) {
    place = parent->ToWorld().Inverse().Apply(place);
    scale /= parent->Scale().Y;
  }
  Place(Owner(), place, {scale, scale, 1});
}

void Canvas::Describe(Fields& f) {
  Layout::Describe(f);
  FIELDS(f, SortingLayer, SortingOrder, SortsOnItsOwn)
  f("Kind", _kind);
  f("Reference", _reference);
  f("Match", _match);
  f("SeenWhole", _isSeenWhole);
  f("Camera", _camera, {.Optional = true});
}

}  // namespace engine
