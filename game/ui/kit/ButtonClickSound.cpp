#include "game/ui/kit/ButtonClickSound.h"

#include "engine/controls/Group.h"
#include "engine/frames/ObjectTweens.h"
#include "game/shell/sound/SoundHelper.h"

namespace Verdalis {

// Not through `Clicked`, whose listeners a window may replace.
void ButtonClickSound::WhenCreated() {
  GameComponent::WhenCreated();
  if (auto* button = Get<engine::Button>()) button->Listeners.emplace_back(this);
  _rest = Owner().LocalScale();
  _restTurn = Owner().LocalRotation();
}

void ButtonClickSound::WhenClicked() {
  _hasWorked = true;
  if (IsActiveAndEnabled() && !Id.empty()) SoundHelper::PlaySound(SoundId{Id});
}

// A toggle also changes without the player, and is silent then.
void ButtonClickSound::OnClick(engine::PointerEvent&) {
  if (!_hasWorked && IsSeenOff()) return Refuse();  // one that has done its work may be off now
  if (auto* toggle = Get<engine::Toggle>(); toggle && toggle->IsInteractable()) WhenClicked();
}

// By itself: a group above it rests while something moves, and answers later.
bool ButtonClickSound::IsSeenOff() const {
  for (const engine::Object* each = &Owner(); each; each = each->Parent())
    if (auto* group = each->Get<engine::Group>(); group && (!group->IsInteractable() || group->Alpha() == 0))
      return false;
  return !Get<engine::Control>()->IsInteractable();
}

void ButtonClickSound::Refuse() {
  SoundHelper::PlaySound({"refused"});
  _shake.Complete();
  const auto turn = [this] { return _restTurn; };
  const auto turnTo = [this](engine::Vector3 degrees) { Owner().SetLocalRotation(degrees); };
  _shake = TweenPunch(*this, turn, turnTo, {0, 0, 4}, 0.4F, {.Count = 6});
}

void ButtonClickSound::OnPointerDown(engine::PointerEvent&) {
  _hasWorked = false;
  if (!Get<engine::Control>()->IsInteractable()) return;
  _isDown = true;
  _way.Kill();
  const engine::Layout* bounds = engine::Layout::Of(&Owner());
  const float width = std::max(300.0F, bounds ? bounds->Size().X : 0);
  _way = ScaleTo(Owner(), _rest * (1 - 30 / width), 0.06F);  // a wide one by as many units
}

void ButtonClickSound::OnPointerUp(engine::PointerEvent&) {
  if (!std::exchange(_isDown, false)) return;
  _way.Kill();
  _way = ScaleTo(Owner(), _rest, 0.2F).SetEase(engine::Ease::OutBack);
}

void ButtonClickSound::WhenDisabled() {
  if (std::exchange(_isDown, false)) Owner().SetLocalScale(_rest);
  _shake.Complete();
}

}  // namespace Verdalis
