#pragma once

#include <vector>

#include "engine/frames/Tween.h"
#include "engine/objects/Object.h"

// Tweens of an object's place. Their owner is the object.
namespace engine {

ENUM(Axis, X, Y, Z)
ENUM(Space, World, Local)
ENUM(Turn, ShortestWay, BeyondCircle)
// Bezier takes the points in threes: the two handles of a way, then its end.
ENUM(PathKind, Linear, CatmullRom, Bezier)

Tween MoveTo(Object& object, Vector3 end, float seconds, Space space = Space::World);
Tween MoveTo(Object& object, Axis axis, float end, float seconds, Space space = Space::World);
Tween ScaleTo(Object& object, Vector3 end, float seconds);
Tween ScaleTo(Object& object, Axis axis, float end, float seconds);
Tween RotateTo(Object& object, Vector3 degrees, float seconds, Turn turn = Turn::ShortestWay,
               Space space = Space::Local);
Tween PunchScale(Object& object, Vector3 strength, float seconds, Swings swings = {});

// From where it is through all points, at an even pace.
Tween MoveAlong(Object& object, std::vector<Vector3> points, float seconds, PathKind kind = PathKind::CatmullRom,
                Space space = Space::World);

}  // namespace engine
