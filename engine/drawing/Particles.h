#pragma once

#include "engine/drawing/Performer.h"
#include "engine/objects/Template.h"

namespace engine {

// How particles come and go. Two numbers are the least and the most that chance gives to each.
class ParticleEffect : public DataAsset {
 public:
  std::vector<std::shared_ptr<Sprite>> Pictures;  // each particle has one of them
  float Rate = 10;                                // a second
  int Burst = 0;                                  // at once, when it begins
  float Seconds = 0;                              // that it emits; 0: until it is stopped
  Vector2 Life = {1, 1};                          // seconds
  Vector2 Area;                                   // where they begin, around the object's place
  Vector2 Direction = {0, 360};                   // degrees: 0 is right, 90 up
  Vector2 Speed;                                  // units a second
  Vector2 Gravity;                                // added to the speed in each second
  Vector2 Turn;                                   // degrees at the start
  Vector2 Spin;                                   // degrees a second
  Vector2 Size = {1, 1};                          // scale
  std::vector<float> Sizes;                       // scale over its life, at equal distances
  std::vector<Color> Colors;                      // the same
  engine::Blend Blend = Blend::Normal;

  void Describe(Fields& f) override;
};

class ParticlePlayer : public Performer {
 public:
  std::shared_ptr<ParticleEffect> Effect;
  bool IsEmitting = true;

  void Play();                                 // from its beginning; the living ones stay
  void StopEmitting() { IsEmitting = false; }  // the living ones finish
  void Clear() { _particles.clear(); }
  int Count() const { return static_cast<int>(_particles.size()); }

  void Advance(float seconds) override;
  void Paint(Painter& painter, const Matrix& toWorld, Color tint) override;
  void DescribePerformer(Fields& f) override;

 private:
  struct Particle {
    const Sprite* Picture;
    Vector2 Position, Speed;
    float Turn, Spin, Size, Life, Age = 0;
  };
  void Emit();
  void Step(float seconds);

  std::shared_ptr<ParticleEffect> _emitted;  // keeps their pictures
  std::vector<Particle> _particles;
  float _emitting = 0, _due = 0;  // seconds; particles, of which the whole ones are there
};

class ParticleRenderer : public InWorld<ParticlePlayer> {};

}  // namespace engine
