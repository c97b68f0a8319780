#include "game/ui/kit/Animations.h"

#include "engine/controls/ControlTweens.h"
#include "engine/drawing/DrawingTweens.h"
#include "engine/frames/ObjectTweens.h"
#include "game/values/LogTags.h"

namespace Verdalis {

using engine::Ease;
using engine::Sequence;
using engine::Space;

void LoopingAnimation::WhenEnabled() {
  if (_tween)
    _tween.Restart();
  else
    _tween = Make();
}

void LoopingAnimation::WhenDisabled() { _tween.Rewind(); }

engine::Vector3 LocalMoveAnim::StepBack() {
  const float length = std::hypot(Direction.X, Direction.Y);
  const engine::Vector2 way = length < 0.00001F ? engine::Vector2() : Direction * (Amplitude / length);
  Owner().SetLocalPosition(Owner().LocalPosition() - engine::Vector3{way.X, way.Y, 0});
  return {2 * way.X, 2 * way.Y, 0};
}

engine::Tween LocalMoveAnim::Make() {
  const engine::Vector3 way = StepBack(), low = Owner().LocalPosition();
  return Sequence(*this)
      .Append(MoveTo(Owner(), low + way, Duration / 2, Space::Local))
      .Append(MoveTo(Owner(), low, Duration / 2, Space::Local))
      .SetEase(Ease::InOutSine)
      .SetLoops(-1);
}

void JumpShake::Describe(engine::Fields& f) {
  LocalMoveAnim::Describe(f);
  FIELDS(f, Delay)
}

engine::Tween JumpShake::Make() {
  const engine::Vector3 way = StepBack(), low = Owner().LocalPosition();
  return Sequence(*this)
      .AppendInterval(Delay)
      .Append(MoveTo(Owner(), low + way, Duration / 3, Space::Local))
      .Append(RotateTo(Owner(), {0, 0, 10}, Duration / 6))
      .Append(RotateTo(Owner(), {0, 0, -10}, Duration / 6))
      .Append(RotateTo(Owner(), {0, 0, 0}, 0))
      .Append(MoveTo(Owner(), low, Duration / 3, Space::Local))
      .SetEase(Ease::InOutSine)
      .SetLoops(-1);
}

engine::Tween Rotation::Make() {
  return RotateTo(Owner(), {0, 0, 360}, RotationPeriod, engine::Turn::BeyondCircle)
      .SetRelative()
      .SetEase(Ease::Linear)
      .SetOwner(*this)
      .SetLoops(-1);
}

engine::Tween Glow::Make() {
  const auto breathe = [this](auto& picture) {
    const float half = GlowingPeriod / 2;
    return Sequence(*this).Append(FadeTo(picture, MinAlpha, half)).Append(FadeTo(picture, MaxAlpha, half)).SetLoops(-1);
  };
  if (auto* image = Get<engine::Image>()) return breathe(*image);
  if (auto* sprite = Get<engine::SpriteRenderer>()) return breathe(*sprite);
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Nothing to glow at {0}", Owner().Path());
  return {};
}

void PulseFadeImage::WhenCreated() {
  GameComponent::WhenCreated();
  Get<engine::Image>()->SetEnabled(false);
}

void PulseFadeImage::WhenDisabled() {
  LoopingAnimation::WhenDisabled();
  Get<engine::Image>()->SetEnabled(false);
}

engine::Tween PulseFadeImage::Make() {
  auto* image = Get<engine::Image>();
  return Sequence(*this)
      .Append(ScaleTo(Owner(), {ScaleMax, ScaleMax, ScaleMax}, Period))
      .Join(FadeTo(*image, 0, Period))
      .SetDelay(Delay)
      .SetLoops(-1)
      .OnStart([image] { image->SetEnabled(true); });
}

void Drift::WhenUpdated() {
  auto& pattern = *Get<engine::SpriteRenderer>();
  if (!pattern.Sprite) return;
  const engine::Vector2 scroll = pattern.Scroll + Speed * engine::Clock::FrameSeconds(), size = pattern.Sprite->Size();
  pattern.Scroll = {std::fmod(scroll.X, size.X), std::fmod(scroll.Y, size.Y)};
}

void FieldAnimationRunner::WhenCreated() {
  GameComponent::WhenCreated();
  Clip().FrameChanged.Add({this, &FieldAnimationRunner::WhenFrameChanged});
}

void FieldAnimationRunner::Rest(float seconds) {
  Clip().GoToAndStop(0);
  _rest.Stop();
  _rest = engine::After(*this, seconds, [this] { Clip().Play(); });
}

void FieldAnimationRunner::WhenFrameChanged() {
  if (Clip().IsPlaying && Clip().Frame() + 1 == Clip().FrameCount()) Rest(Period);
}

void FieldAnimationRunner::WhenDisabled() {
  _rest.Stop();
  Clip().Stop();
}

void AlphaBasedObjectMover::WhenUpdated() {
  const float alpha = Get<engine::Group>()->Alpha();
  if (alpha == std::exchange(_alpha, alpha)) return;
  engine::Object& moved = ObjectToMove->Owner();
  const engine::Vector3 place = moved.LocalPosition();
  moved.SetLocalPosition({place.X, _start - ObjectToMove->Size().Y * alpha, place.Z});
}

void PopIn::WhenCreated() {
  GameComponent::WhenCreated();
  _rest = Owner().LocalScale();
}

void PopIn::WhenEnabled() {
  Owner().SetLocalScale(_rest * From);
  _tween = ScaleTo(Owner(), _rest, 0.25F).SetEase(Ease::OutBack);
}

void PopIn::WhenDisabled() {
  _tween.Kill();
  Owner().SetLocalScale(_rest);
}

void Pulse::WhenCreated() {
  GameComponent::WhenCreated();
  _tween = Sequence(*this)
               .Append(ScaleTo(Owner(), {ScaleMax, ScaleMax, ScaleMax}, Period / 2))
               .Append(ScaleTo(Owner(), {1, 1, 1}, Period / 2))
               .SetLoops(Looped ? -1 : 1)
               .SetAutoKill(false);
  if (!Autostart) _tween.Pause();
}

void Pulse::Play() {
  if (_tween.IsComplete())
    _tween.Restart();
  else
    _tween.Play();
}

void MoveFadeCanvasGroup::WhenCreated() {
  GameComponent::WhenCreated();
  CanvasGroup->SetAlpha(0);
  _tween = Sequence(*this)
               .AppendCallback([this] { CanvasGroup->SetAlpha(1); })
               .Append(MoveTo(Owner(), Target->LocalPosition(), Duration, Space::Local))
               .Insert(Duration / 2, FadeTo(*CanvasGroup, 0, Duration / 2))
               .SetAutoKill(false);
  _tween.Pause();
}

void MoveFadeCanvasGroup::Play() {
  if (!_tween.IsPlaying()) _tween.Restart();
}

void MoveFadeText::WhenCreated() {
  GameComponent::WhenCreated();
  auto* label = Get<engine::Label>();
  label->SetEnabled(false);
  _tween = Sequence(*this)
               .Append(MoveTo(Owner(), Target->LocalPosition(), Duration, Space::Local))
               .Join(FadeTo(*label, 0, Duration))
               .AppendCallback([label] { label->SetEnabled(false); })
               .SetAutoKill(false);
  _tween.Pause();
}

void MoveFadeText::Play(std::string_view value) {
  if (_tween.IsPlaying()) return;
  auto* label = Get<engine::Label>();
  label->SetText(engine::Format("+{0}", value));
  label->SetEnabled(true);
  _tween.Restart();
}

}  // namespace Verdalis
