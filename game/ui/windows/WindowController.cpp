#include "game/ui/windows/WindowController.h"

#include "engine/controls/Pointer.h"
#include "game/events/WindowEvents.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {
namespace {

constexpr float SideOffset = 3000;

// Where a window comes from or goes to, and null for those that stay.
engine::Vector2 Side(StartAnimType anim) {
  switch (anim) {
    case StartAnimType::FromLeft:
    case StartAnimType::EventStartShow: return {-1, 0};
    case StartAnimType::FromRight: return {1, 0};
    case StartAnimType::FromTop: return {0, 1};
    case StartAnimType::FromDown: return {0, -1};
    default: return {};
  }
}
engine::Vector2 Side(EndAnimType anim) {
  switch (anim) {
    case EndAnimType::ToLeft: return {-1, 0};
    case EndAnimType::ToRight: return {1, 0};
    case EndAnimType::ToTop: return {0, 1};
    case EndAnimType::ToDown: return {0, -1};
    default: return {};
  }
}

}  // namespace

void WindowController::Describe(engine::Fields& f) {
  f("HideButton", HideButton, {.Optional = true});
  FIELDS(f, StartAnim, EndAnim, BackgroundHide, WithBackground)
}

void WindowController::WhenCreated() {
  GameComponent::WhenCreated();
  _window = Get<BaseWindow>();
  _group = Get<engine::Group>();
  _bounds = engine::Layout::Of(&Owner());
  if (HideButton) HideButton->Clicked.Add({this, &WindowController::Hide});
}

void WindowController::ChangeState(WindowState state, bool force) {
  if (_state == state) return;
  _state = state;
  _group->SetInteractable(IsInteractable());
  if (state == WindowState::Appear) engine::Pointer::TellOfNews();
  engine::Handle<WindowController> self = this;
  if (_host) _host->OnStateChanging(*this, state, force);
  if (state == WindowState::Hidden) End();
  switch (state) {
    case WindowState::Hidden: VQ::EventManager::Fire(Events::Window_Hide{self}); break;
    case WindowState::Appear: VQ::EventManager::Fire(Events::Window_Appear{self}); break;
    case WindowState::Shown: VQ::EventManager::Fire(Events::Window_Show{self}); break;
    case WindowState::Disappear: VQ::EventManager::Fire(Events::Window_Disappear{self}); break;
    case WindowState::Suspended: break;
  }
  if (!self || _state != state) return;  // a listener went on with it
  VQ::EventManager::Fire(Events::Window_StateChanged{self, state, force});
  if (state == WindowState::Hidden && self) Owner().Destroy();
}

void WindowController::End() {
  if (auto whenHidden = std::exchange(_whenHidden, nullptr)) engine::Guarded(whenHidden, Owner().Path());
  engine::Guarded([this] { _window->WhenClosed(); }, Owner().Path());
  Owner().SetActive(false);
}

void WindowController::Show(bool force) {
  if (!force && _state != WindowState::Hidden && _state != WindowState::Suspended) return;
  ChangeState(WindowState::Appear, force);
  if (_state != WindowState::Appear) return;
  Play(Coming()).OnComplete([this] {
    if (_state == WindowState::Appear) ChangeState(WindowState::Shown);
  });
  if (force) _moves.Complete(true);
}

void WindowController::Hide() {
  if (!IsInteractable()) return;
  ChangeState(WindowState::Disappear);
  if (_state != WindowState::Disappear) return;
  Play(Going()).OnComplete([this] { ChangeState(WindowState::Hidden); });
}

void WindowController::Kill() {
  _moves.Kill();
  ChangeState(WindowState::Hidden);
}

void WindowController::Suspend() {
  ChangeState(WindowState::Suspended);
  Play(Going());
}

void WindowController::WakeUp() {
  ChangeState(WindowState::Shown);
  Play(Coming());
}

void WindowController::DelayedShow(float delay) {
  Suspend();
  _moves.Complete();
  Play(engine::Sequence(*this).AppendInterval(delay)).OnComplete([this] { Show(); });
}

engine::Sequence& WindowController::Play(engine::Sequence moves) {
  _moves.Complete();  // a hide that is turned back never ends
  _moves.Kill();
  return _moves = std::move(moves);
}

engine::Sequence WindowController::Coming() {
  engine::Sequence moves(*this);
  const engine::Vector2 side = Side(StartAnim), rest = _bounds->AnchoredPosition();
  if (StartAnim == StartAnimType::NoAnim) {
    _group->SetAlpha(1);
    Owner().SetLocalScale({1, 1, 1});
  } else if (StartAnim == StartAnimType::ScaleUp) {
    _group->SetAlpha(0);
    Owner().SetLocalScale({0.6F, 0.6F, 1});
    moves.Append(FadeTo(*_group, 1, 0.15F)).Join(ScaleTo(Owner(), {1, 1, 1}, 0.34F).SetEase(engine::Ease::OutBack));
  } else if (StartAnim == StartAnimType::RotateScaleUp) {
    _group->SetAlpha(1);
    Owner().SetLocalScale({0, 0, 1});
    moves.Append(ScaleTo(Owner(), {1, 1, 1}, 0.5F))
        .Join(RotateTo(Owner(), {0, 0, 360}, 0.5F, engine::Turn::BeyondCircle));
  } else {
    const bool isEvent = StartAnim == StartAnimType::EventStartShow;
    const float start = isEvent ? 0.05F : 0, shake = isEvent ? 100 : 200, punch = isEvent ? 0.03F : 0.015F;
    _group->SetAlpha(0);
    Owner().SetLocalScale({1, 1, 1});
    _bounds->SetAnchoredPosition(rest + side * SideOffset);
    moves.Append(FadeTo(*_group, 1, 0.255F))
        .Insert(start, MoveTo(*_bounds, rest, 0.5F))
        .Insert(start + 0.5F, Shake(*_bounds, side * -shake, isEvent ? 0.3F : 0.35F, {.Count = 5, .Snapping = true}))
        .Insert(isEvent ? 0.6F : 0.85F, PunchScale(Owner(), {punch * side.X, punch * side.Y, 0}, 1.5F, {.Count = 5})
                                            .SetEase(engine::Ease::InOutBounce));
  }
  return moves;
}

engine::Sequence WindowController::Going() {
  engine::Sequence moves(*this);
  if (EndAnim == EndAnimType::ScaleDown) {
    moves.Insert(0.136F, FadeTo(*_group, 0, 0.255F))
        .Insert(0, ScaleTo(Owner(), {1.06F, 1.06F, 1}, 0.068F))
        .Insert(0.068F, ScaleTo(Owner(), {0, 0, 1}, 0.34F));
  } else if (EndAnim != EndAnimType::NoAnim) {
    Owner().SetLocalScale({1, 1, 1});
    moves.Append(FadeTo(*_group, 0, 1.5F))
        .Insert(0, MoveTo(*_bounds, _bounds->AnchoredPosition() + Side(EndAnim) * SideOffset, 0.5F));
  }
  return moves;
}

}  // namespace Verdalis
