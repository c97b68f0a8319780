#include "engine/drawing/Camera.h"

#include "engine/drawing/Screen.h"

namespace engine {
namespace {

std::vector<Camera*>& Cameras() {
  static std::vector<Camera*> cameras;
  return cameras;
}

}  // namespace

Camera* Camera::Main() { return Cameras().empty() ? nullptr : Cameras().front(); }

void Camera::WhenEnabled() { Cameras().push_back(this); }
void Camera::WhenDisabled() { std::erase(Cameras(), this); }

void Camera::Describe(Fields& f) { FIELDS(f, HalfHeight, Background) }

float Camera::Aspect() const { return Screen::Size().X / Screen::Size().Y; }

Rect Camera::WorldRect() const {
  Vector2 center = Owner().Position().Flat();
  float halfWidth = HalfHeight * Aspect();
  return {center.X - halfWidth, center.Y - HalfHeight, 2 * halfWidth, 2 * HalfHeight};
}

Vector2 Camera::ToWorld(Vector2 screenPoint) const {
  Rect seen = WorldRect();
  return seen.Min() + screenPoint * (seen.Height / Screen::Size().Y);
}

Vector2 Camera::ToScreen(Vector2 worldPoint) const {
  Rect seen = WorldRect();
  return (worldPoint - seen.Min()) * (Screen::Size().Y / seen.Height);
}

Matrix Camera::ToPixels() const {
  Rect seen = WorldRect();
  float scale = Screen::Size().Y / seen.Height;
  return {scale, 0, 0, -scale, -seen.X * scale, seen.Max().Y * scale};
}

}  // namespace engine
