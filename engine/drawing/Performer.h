#pragma once

#include "engine/drawing/SpriteRenderer.h"

namespace engine {

// What moves by itself: a clip, a figure, particles. It knows neither world nor UI; `InWorld` and `InUi` make a
// component of it.
class Performer {
 public:
  virtual void Advance(float seconds) = 0;
  // About the zero point of `toWorld`.
  virtual void Paint(Painter& painter, const Matrix& toWorld, Color tint) = 0;
  virtual void DescribePerformer(Fields& f) = 0;

 protected:
  ~Performer() = default;
};

// With a layer and order of its own.
template <class T>
class InWorld : public WorldDrawable, public T {
 public:
  engine::Color Color;

  void Describe(Fields& f) override {
    WorldDrawable::Describe(f);
    f("Color", Color);
    this->DescribePerformer(f);
  }

 protected:
  void WhenUpdated() override { this->Advance(Clock::FrameSeconds()); }
  void DrawInside(Painter& painter) override { this->Paint(painter, Owner().ToWorld(), Color); }
};

}  // namespace engine
