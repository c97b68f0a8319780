#pragma once

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/frames/Tween.h"

// Tweens of what stands in the world. Their owner is the component.
namespace engine {

Tween FadeTo(SpriteRenderer& sprite, float alpha, float seconds);
Tween ZoomTo(Camera& camera, float halfHeight, float seconds);

}  // namespace engine
