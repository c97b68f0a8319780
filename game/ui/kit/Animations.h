// Movements that content gives to an object without any code. Those that loop run while they are enabled.
#pragma once

#include "engine/controls/Group.h"
#include "engine/controls/Label.h"
#include "engine/drawing/Clip.h"
#include "engine/frames/Routines.h"
#include "engine/frames/Tween.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Starts from rest each time that it is enabled.
class LoopingAnimation : public GameComponent {
 protected:
  virtual engine::Tween Make() = 0;
  void WhenEnabled() override;
  void WhenDisabled() override;

  engine::Tween _tween;
};

// Around its place, along a direction.
class LocalMoveAnim : public LoopingAnimation {
 public:
  engine::Vector2 Direction;
  float Amplitude = 0, Duration = 1;
  void Describe(engine::Fields& f) override { FIELDS(f, Direction, Amplitude, Duration) }

 protected:
  engine::Tween Make() override;
  engine::Vector3 StepBack();  // to the lower end, from where the animation goes to the upper one
};

// Waits, jumps, wiggles and sinks back.
class JumpShake final : public LocalMoveAnim {
 public:
  float Delay = 0;
  void Describe(engine::Fields& f) override;

 protected:
  engine::Tween Make() override;
};

class Rotation final : public LoopingAnimation {
 public:
  float RotationPeriod = 1;
  void Stop() { _tween.Pause(); }
  void Describe(engine::Fields& f) override { FIELDS(f, RotationPeriod) }

 protected:
  engine::Tween Make() override;
};

// Breathes between two alphas.
class Glow final : public LoopingAnimation {
 public:
  float GlowingPeriod = 1, MinAlpha = 0, MaxAlpha = 1;
  void Stop() { _tween.Pause(); }
  void Describe(engine::Fields& f) override { FIELDS(f, GlowingPeriod, MinAlpha, MaxAlpha) }

 protected:
  engine::Tween Make() override;
};

// The picture on its object grows and vanishes, again and again.
class PulseFadeImage final : public LoopingAnimation {
 public:
  float Delay = 0, ScaleMax = 1, Period = 1;  // the delay is that of the first time
  void Describe(engine::Fields& f) override { FIELDS(f, Delay, ScaleMax, Period) }

 protected:
  void WhenCreated() override;
  void WhenDisabled() override;
  engine::Tween Make() override;
};

// Lets the pattern of the tiled picture on its object pass by: clouds.
class Drift final : public GameComponent {
 public:
  engine::Vector2 Speed;  // units a second
  void Describe(engine::Fields& f) override { FIELDS(f, Speed) }

 protected:
  void WhenUpdated() override;
};

// Plays the clip on its object once in a while: after a delay, and then so long after each end.
class FieldAnimationRunner final : public GameComponent {
 public:
  float StartDelay = 0, Period = 1;
  void Describe(engine::Fields& f) override { FIELDS(f, StartDelay, Period) }

 protected:
  void WhenCreated() override;
  void WhenEnabled() override { Rest(StartDelay); }
  void WhenDisabled() override;

 private:
  engine::ClipPlayer& Clip() const { return *Get<engine::ClipPlayer>(); }
  void Rest(float seconds);
  void WhenFrameChanged();

  engine::Routine _rest;
};

// Sinks by its own height while the group on the object fades in.
class AlphaBasedObjectMover final : public GameComponent {
 public:
  engine::Handle<engine::Layout> ObjectToMove;
  void Describe(engine::Fields& f) override { FIELDS(f, ObjectToMove) }

 protected:
  void WhenFirstFrame() override { _start = ObjectToMove->Owner().LocalPosition().Y; }
  void WhenUpdated() override;

 private:
  float _start = 0, _alpha = 0;
};

// Springs into its place each time that it appears.
class PopIn final : public GameComponent {
 public:
  float From = 0.6F;  // of its size
  void Describe(engine::Fields& f) override { FIELDS(f, From) }

 protected:
  void WhenCreated() override;
  void WhenEnabled() override;
  void WhenDisabled() override;

 private:
  engine::Vector3 _rest;
  engine::Tween _tween;
};

// Grows and shrinks again.
class Pulse final : public GameComponent {
 public:
  float ScaleMax = 1, Period = 1;
  bool Looped = true, Autostart = true;

  void Play();
  void Stop() { _tween.Rewind(); }
  void Describe(engine::Fields& f) override { FIELDS(f, ScaleMax, Period, Looped, Autostart) }

 protected:
  void WhenCreated() override;

 private:
  engine::Tween _tween;
};

// What `Play` shows floats to its target and fades. A running one isn't disturbed.
class MoveFadeCanvasGroup final : public GameComponent {
 public:
  engine::Handle<engine::Group> CanvasGroup;
  engine::Handle<engine::Object> Target;
  float Duration = 1;

  void Play();
  void Describe(engine::Fields& f) override { FIELDS(f, CanvasGroup, Target, Duration) }

 protected:
  void WhenCreated() override;

 private:
  engine::Tween _tween;
};

class MoveFadeText final : public GameComponent {
 public:
  engine::Handle<engine::Object> Target;
  float Duration = 1;

  void Play(std::string_view value);  // "+25"
  void Describe(engine::Fields& f) override { FIELDS(f, Target, Duration) }

 protected:
  void WhenCreated() override;

 private:
  engine::Tween _tween;
};

}  // namespace Verdalis
