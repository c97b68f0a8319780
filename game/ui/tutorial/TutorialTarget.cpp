#include "game/ui/tutorial/TutorialTarget.h"

#include "engine/drawing/Camera.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

using namespace Events::Tutorials;

namespace {

template <class Event>
void Tell(const decltype(Event::TargetParam)& param) {
  if (TutorialManager::IsTutorialActive()) VQ::EventManager::Fire(Event{param});
}

}  // namespace

const TutorialTarget* TutorialTarget::Find(TutorialHoleTargetType target, std::string_view param) {
  const auto found = std::ranges::find_if(
      _instances, [&](const TutorialTarget* each) { return each->Target == target && each->TargetParam == param; });
  return found == _instances.end() ? nullptr : *found;
}

engine::Rect TutorialTarget::Area() const {
  if (const engine::Layout* layout = engine::Layout::Of(&Owner())) return layout->WorldRect();
  const engine::Vector3 position = Owner().Position();
  return {position.X, position.Y, 0, 0};
}

bool TutorialTarget::IsSeen() const {
  for (const engine::Object* each = &Owner(); each; each = each->Parent())
    if (const auto* group = each->Get<engine::Group>(); group && group->Alpha() == 0) return false;
  return true;
}

bool TutorialTarget::IsInView() const {
  return IsSeen() && engine::Camera::Main()->WorldRect().Contains(Area().Center()) &&
         Owner().GetAbove<WindowController>() == VerdalisContext::Instance().WindowManager.CurrentWindow();
}

void TutorialTarget::OnClick(engine::PointerEvent&) { Tell<TutorialClick>(TargetParam); }
void TutorialTarget::OnPointerDown(engine::PointerEvent&) { Tell<TutorialPointerDown>(TargetParam); }
void TutorialTarget::OnPointerUp(engine::PointerEvent&) { Tell<TutorialPointerUp>(TargetParam); }
void TutorialTarget::Describe(engine::Fields& f) { FIELDS(f, Target, TargetParam) }

void TutorialTargetWithDrag::OnEndDrag(engine::PointerEvent&) { Tell<TutorialEndDrag>(TargetParam); }

void BoosterButtonTrigger::OnPointerDown(engine::PointerEvent&) { Tell<TutorialClick>({}); }

void TutorialTapCanvas::Describe(engine::Fields& f) { FIELDS(f, AreaClick) }

void TutorialTapCanvas::WhenCreated() {
  GameComponent::WhenCreated();
  AreaClick->Clicked.Add({this, &TutorialTapCanvas::OnClick});
}

void TutorialTapCanvas::OnClick() { VQ::EventManager::Fire(TutorialPointerUp{"CommonTapArea"}); }

void TutorialTargetStateDependentObject::Describe(engine::Fields& f) { FIELDS(f, TargetParam, AfterTutorialState) }

void TutorialTargetStateDependentObject::WhenFirstFrame() {
  _isInit = true;
  Owner().SetActive(AfterTutorialState);
  VQ::Hear<TutorialFinished>(this, &TutorialTargetStateDependentObject::OnFinished);
  VQ::Hear<TutorialTargetFound>(this, &TutorialTargetStateDependentObject::OnTargetFound);
  VQ::Hear<TutorialClick>(this, &TutorialTargetStateDependentObject::OnClick);
  VQ::Hear<TutorialChangedStep>(this, &TutorialTargetStateDependentObject::OnStep);
}

void TutorialTargetStateDependentObject::WhenEnabled() {
  if (_isInit && !_isTargeted && TutorialManager::IsTutorialActive()) Owner().SetActive(false);
}

void TutorialTargetStateDependentObject::Show(bool isActive) {
  _isTargeted = isActive;
  Owner().SetActive(isActive);
}

void TutorialTargetStateDependentObject::OnTargetFound(const TutorialTargetFound& event) {
  if (event.TargetParam == TargetParam) Show(true);
}

void TutorialTargetStateDependentObject::OnClick(const TutorialClick& event) {
  if (event.TargetParam == TargetParam) Show(false);
}

}  // namespace Verdalis
