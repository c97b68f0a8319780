#include "engine/drawing/DrawingTweens.h"

namespace engine {

Tween FadeTo(SpriteRenderer& sprite, float alpha, float seconds) {
  return TweenTo(
      sprite, [&] { return sprite.Color.A; }, [&](float value) { sprite.Color.A = value; }, alpha, seconds);
}
Tween ZoomTo(Camera& camera, float halfHeight, float seconds) {
  return TweenTo(
      camera, [&] { return camera.HalfHeight; }, [&](float value) { camera.HalfHeight = value; }, halfHeight, seconds);
}

}  // namespace engine
