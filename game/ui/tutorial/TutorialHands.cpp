#include "game/ui/tutorial/TutorialHands.h"

#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {
namespace {

constexpr float Hold = 0.7F, DragTime = 1.4F, Rest = 0.3F;  // a robot has to be held before he comes along

}  // namespace

void Pointer::Describe(engine::Fields& f) { FIELDS(f, Hand, Stop) }

void Pointer::SetPointerCoords(engine::Vector2 position) { Owner().SetPosition({position.X, position.Y, 0}); }

void Pointer::StartAnimation(bool inverted) {
  constexpr float Offset = 50, Delay = 0.15F;
  _taps.Kill();
  engine::Object& hand = Hand->Owner();
  hand.SetLocalPosition({});
  hand.SetLocalRotation({0, inverted ? 180.0F : 0.0F, 0});
  hand.SetLocalScale({1, 1, 1});
  _taps = engine::Sequence(*this);
  _taps.Append(engine::MoveTo(hand, {inverted ? Offset : -Offset, -Offset, 0}, Delay, engine::Space::Local))
      .Append(engine::ScaleTo(hand, engine::Axis::Y, 0.8F, Delay))
      .Append(engine::ScaleTo(hand, engine::Axis::Y, 1, Delay))
      .Append(engine::MoveTo(hand, {}, Delay, engine::Space::Local))
      .AppendInterval(1)
      .SetLoops(-1);
}

void Pointer::WhenUpdated() {
  if (!_taps || Stop != _taps.IsPlaying()) return;
  if (Stop)
    _taps.Rewind();
  else
    _taps.Play();
}

void DragHand::SetDragCoords(engine::Vector2 from, engine::Vector2 to) {
  _from = from;
  _to = to;
  Place();
}

void DragHand::WhenUpdated() {
  _seconds = std::fmod(_seconds + engine::Clock::FrameSeconds(), Hold + DragTime + Rest);
  Place();
}

void DragHand::Place() {
  const float way = std::clamp((_seconds - Hold) / DragTime, 0.0F, 1.0F);
  const engine::Vector2 place = Lerp(_from, _to, way);
  Owner().SetPosition({place.X, place.Y, 0});
}

void TutorialFieldNotification::Describe(engine::Fields& f) { FIELDS(f, Pointer) }

void TutorialFieldNotification::Init(int fieldIndex, int levelIdGlobalIndex) {
  _fieldIndex = fieldIndex;
  _levelIndex = levelIdGlobalIndex;
  _timer.Reset(Patience);
  Pointer->Hide();
}

void TutorialFieldNotification::WhenEnabled() {
  if (_levelIndex == 0 && _fieldIndex == 1) _timer.Reset(Patience);
}

void TutorialFieldNotification::WhenUpdated() {
  if (!_timer.DeltaTick() || TutorialManager::IsTutorialActive()) return;
  Pointer->Show();
  Pointer->StartAnimation(false);
  _timer.Reset(Never);
}

void TutorialFieldNotification::WhenDisabled() {
  if (Pointer) Pointer->Hide();
  _timer.Reset(Never);
}

}  // namespace Verdalis
