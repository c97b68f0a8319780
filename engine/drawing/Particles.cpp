/*
 * Moves and paints particles by the numbers of a ParticleEffect. Advance splits a frame into steps
 * of at most 1/60 second; each Step moves the living, removes the old and then emits new ones
 * through Emit. Paint reads sizes and colours from the effect that the particles came from.
 */
#include "engine/drawing/Particles.h"

#include <numbers>

namespace engine {
namespace {

float Chance(Vector2 range) { return Random::Float(range.X, range.Y); }

template <class T>
T Along(const std::vector<T>& values, float share, T otherwise) {
  if (values.empty()) return otherwise;
  float place = share * static_cast<float>(values.size() - 1);
  // Three values at a share of 0.25 give place 0.5, halfway between the first two. At a share of 1
  // both indices are the last one.
  size_t first = std::min(static_cast<size_t>(place), values.size() - 1), next = std::min(first + 1, values.size() - 1);
  return Lerp(values[first], values[next], place - static_cast<float>(first));
}

}  // namespace

void ParticleEffect::Describe(Fields& f) {
  FIELDS(f, Pictures, Rate, Burst, Seconds, Life, Area, Direction, Speed, Gravity, Turn, Spin, Size, Sizes, Colors,
         Blend)
}

void ParticlePlayer::Play() {
  IsEmitting = true;
  // Zero marks a beginning: the next emitting Step sets `_due` to the burst again.
  _emitting = 0;
}

void ParticlePlayer::Emit() {
  const ParticleEffect& effect = *Effect;
  float angle = Chance(effect.Direction) * std::numbers::pi_v<float> / 180, speed = Chance(effect.Speed);
  Vector2 half = effect.Area / 2;
  int picture = Random::Int(0, static_cast<int>(effect.Pictures.size()));
  // A bare pointer, valid as long as `_emitted` holds the effect that owns the sprite.
  _particles.push_back({.Picture = effect.Pictures[static_cast<size_t>(picture)].get(),
                        .Position = {Chance({-half.X, half.X}), Chance({-half.Y, half.Y})},
                        .Speed = Vector2{std::cos(angle), std::sin(angle)} * speed,
                        .Turn = Chance(effect.Turn),
                        .Spin = Chance(effect.Spin),
                        .Size = Chance(effect.Size),
                        .Life = Chance(effect.Life)});
}

void ParticlePlayer::Advance(float seconds) {
  if (!Effect) return;
  if (_emitted != Effect) {
    // The living particles point to sprites of the old effect, so they must go before `_emitted`
    // lets go of it.
    Clear();
    _emitted = Effect;
  }
  // A long frame spreads them as many short ones would.
  for (; seconds > 0; seconds -= 1 / 60.0f) Step(std::min(seconds, 1 / 60.0f));
}

void ParticlePlayer::Step(float seconds) {
  for (Particle& each : _particles) {
    each.Age += seconds;
    // The new speed already counts for this step's move, so the path depends on the step's length;
    // short steps keep it alike at different frame rates.
    each.Speed += Effect->Gravity * seconds;
    each.Position += each.Speed * seconds;
    each.Turn += each.Spin * seconds;
  }
  std::erase_if(_particles, [](const Particle& each) { return each.Age >= each.Life; });
  if (!IsEmitting || Effect->Pictures.empty()) return;
  if (_emitting == 0) _due = static_cast<float>(Effect->Burst);
  _emitting += seconds;
  // The fraction is carried over. With a Burst of 5 and a Rate of 75, the first step of 1/60
  // second makes 6.25 due: six are emitted and 0.25 waits.
  for (_due += Effect->Rate * seconds; _due >= 1; --_due) Emit();
  if (Effect->Seconds > 0 && _emitting >= Effect->Seconds) StopEmitting();
}

void ParticlePlayer::Paint(Painter& painter, const Matrix& toWorld, Color tint) {
  for (const Particle& each : _particles) {
    if (!each.Picture) continue;
    float share = each.Age / each.Life, scale = each.Size * Along(_emitted->Sizes, share, 1.0f);
    painter.DrawRect(each.Picture->Picture(), toWorld * Matrix::Place(each.Position, {0, 0, each.Turn}, {scale, scale}),
                     Rect::Around(each.Picture->Pivot, each.Picture->Size()), {0, 0, 1, 1},
                     tint * Along(_emitted->Colors, share, Color()), _emitted->Blend);
  }
}

void ParticlePlayer::DescribePerformer(Fields& f) { FIELDS(f, Effect, IsEmitting) }

}  // namespace engine
