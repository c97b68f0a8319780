/*
 * Builds the tweens that move, turn and scale an object. A getter and a setter of the object are
 * bound into one pair, which the general tweens of values then read at their first run and set at
 * each step. Turning and moving along a path make their own steps, since they have to work out
 * angles or a whole line from the start value. Nothing here changes the object in the call itself.
 */
#include "engine/frames/ObjectTweens.h"

namespace engine {
namespace {

// One of the places that an object has, to be read and set.
struct Place {
  // A plain pointer, which holds because each tween made here has the object as its target and
  // stops applying once that is gone.
  Object* Of;
  Vector3 (Object::*Get)() const;
  void (Object::*Set)(Vector3);

  Vector3 operator()() const { return (Of->*Get)(); }
  void operator()(Vector3 value) const { (Of->*Set)(value); }
};

Place PositionOf(Object& object, Space space) {
  if (space == Space::World) return {&object, &Object::Position, &Object::SetPosition};
  return {&object, &Object::LocalPosition, &Object::SetLocalPosition};
}
Place RotationOf(Object& object, Space space) {
  if (space == Space::World) return {&object, &Object::Rotation, &Object::SetRotation};
  return {&object, &Object::LocalRotation, &Object::SetLocalRotation};
}
Place ScaleOf(Object& object) { return {&object, &Object::LocalScale, &Object::SetLocalScale}; }

// Reads the whole vector anew for each value and replaces one part of it, so tweens of different
// axes can run on the same object side by side.
Tween TweenAxis(Place place, Axis axis, float end, float seconds) {
  float Vector3::*part = axis == Axis::X ? &Vector3::X : axis == Axis::Y ? &Vector3::Y : &Vector3::Z;
  auto set = [=](float value) {
    Vector3 now = place();
    now.*part = value;
    place(now);
  };
  return TweenTo(
      *place.Of, [=] { return place().*part; }, set, end, seconds);
}

// The remainder lies between -180 and 180, so the result may leave the circle: from 350 to 10 it
// is 350 + 20 = 370.
float ShortestWay(float from, float to) { return from + std::remainder(to - from, 360.0F); }

// A path as a line through many points, each with the length of the way to it.
class Line {
 public:
  Line(const std::vector<Vector3>& points, PathKind kind) {
    // Past the end the last point is repeated, which gives the last piece of a Catmull-Rom line
    // its missing neighbour.
    auto at = [&](size_t i) { return points[std::min(i, points.size() - 1)]; };
    Add(points.front());
    for (size_t i = 0; i + 1 < points.size(); i += kind == PathKind::Bezier ? 3 : 1)
      for (int part = 1; part <= Parts; ++part) {
        float share = static_cast<float>(part) / Parts;
        if (kind == PathKind::Linear)
          Add(Lerp(at(i), at(i + 1), share));
        else if (kind == PathKind::Bezier)
          Add(Bezier(at(i), at(i + 1), at(i + 2), at(i + 3), share));
        else
          Add(CatmullRom(at(i == 0 ? 0 : i - 1), at(i), at(i + 1), at(i + 2), share));
      }
  }

  Vector3 At(float share) const {
    float way = std::clamp(share, 0.0F, 1.0F) * _ways.back();
    // Finds the first point at or beyond the way, so the one before it lies truly short of it and
    // the division has no zero below. With ways 0, 2, 6 and a share of 0.5 the way is 3: a quarter
    // from the second point to the third.
    size_t next = static_cast<size_t>(std::ranges::lower_bound(_ways, way) - _ways.begin());
    if (next == 0) return _points.front();
    return Lerp(_points[next - 1], _points[next], (way - _ways[next - 1]) / (_ways[next] - _ways[next - 1]));
  }

 private:
  static constexpr int Parts = 10;

  static Vector3 Bezier(Vector3 from, Vector3 fromHandle, Vector3 toHandle, Vector3 to, float share) {
    Vector3 middle = Lerp(fromHandle, toHandle, share);
    Vector3 near = Lerp(Lerp(from, fromHandle, share), middle, share);
    return Lerp(near, Lerp(middle, Lerp(toHandle, to, share), share), share);
  }
  static Vector3 CatmullRom(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float share) {
    // The same curve written as a Bezier: each handle lies a sixth of the distance between the
    // neighbours of its point away from it.
    return Bezier(from, from + (to - before) * (1.0F / 6), to - (after - from) * (1.0F / 6), to, share);
  }

  void Add(Vector3 point) {
    if (!_points.empty()) {
      Vector3 step = point - _points.back();
      float length = std::hypot(step.X, step.Y, step.Z);
      // A point on top of the last one adds no way. If all are the same, one point is left and
      // `At` gives it for every share.
      if (length == 0) return;
      _ways.push_back(_ways.back() + length);
    } else {
      _ways.push_back(0);
    }
    _points.push_back(point);
  }

  std::vector<Vector3> _points;
  std::vector<float> _ways;
};

}  // namespace

Tween MoveTo(Object& object, Vector3 end, float seconds, Space space) {
  Place position = PositionOf(object, space);
  return TweenTo(object, position, position, end, seconds);
}
Tween MoveTo(Object& object, Axis axis, float end, float seconds, Space space) {
  return TweenAxis(PositionOf(object, space), axis, end, seconds);
}
Tween ScaleTo(Object& object, Vector3 end, float seconds) {
  return TweenTo(object, ScaleOf(object), ScaleOf(object), end, seconds);
}
Tween ScaleTo(Object& object, Axis axis, float end, float seconds) {
  return TweenAxis(ScaleOf(object), axis, end, seconds);
}
Tween PunchScale(Object& object, Vector3 strength, float seconds, Swings swings) {
  return TweenPunch(object, ScaleOf(object), ScaleOf(object), strength, seconds, swings);
}

Tween RotateTo(Object& object, Vector3 degrees, float seconds, Turn turn, Space space) {
  return MakeStep(object, seconds, [=, rotation = RotationOf(object, space)](bool isRelative) -> Change {
    Vector3 from = rotation(), to = isRelative ? from + degrees : degrees;
    // A relative turn keeps its full size, so 720 degrees more are two whole turns.
    if (turn == Turn::ShortestWay && !isRelative)
      to = {ShortestWay(from.X, to.X), ShortestWay(from.Y, to.Y), ShortestWay(from.Z, to.Z)};
    // On the way from 350 to 10 the angle runs up to 370, but the last step sets 10 as it was
    // asked for.
    Vector3 end = isRelative ? to : degrees;  // not a whole turn away from it
    return [=](float share) { rotation(share == 1 ? end : Lerp(from, to, share)); };
  });
}

Tween MoveAlong(Object& object, std::vector<Vector3> points, float seconds, PathKind kind, Space space) {
  return MakeStep(object, seconds, [=, position = PositionOf(object, space)](bool isRelative) -> Change {
    Vector3 from = position();
    std::vector<Vector3> way = {from};
    // Relative points all count from the start, not from the point before them.
    for (Vector3 point : points) way.push_back(isRelative ? from + point : point);
    return [=, line = Line(way, kind)](float share) { position(line.At(share)); };
  });
}

}  // namespace engine
