#pragma once

#include "game/ui/GameComponent.h"
#include "game/values/Kinds.h"

namespace Verdalis {

class BaseWindow;
class WindowController;

ENUM(StartAnimType, NoAnim, ScaleUp, FromLeft, FromRight, FromTop, FromDown, RotateScaleUp, EventStartShow)
ENUM(EndAnimType, NoAnim, ScaleDown, ToLeft, ToRight, ToTop, ToDown)

// Who keeps the order of the windows. It hears of each change before all others.
class IWindowHost {
 public:
  virtual ~IWindowHost() = default;
  virtual void OnStateChanging(WindowController& window, WindowState state, bool force) = 0;
};

// How a window comes and goes. It stands on the window's first object, beside the window's own component and a Group;
// the window manager calls it.
//
//   Hidden → Appear → Shown → Disappear → Hidden, and then it is destroyed
class WindowController : public GameComponent {
 public:
  engine::Handle<engine::Button> HideButton;
  StartAnimType StartAnim = StartAnimType::FromLeft;
  EndAnimType EndAnim = EndAnimType::ScaleDown;
  bool BackgroundHide = false;  // a tap beside it or the back key closes it
  bool WithBackground = true;   // everything behind it is dimmed

  WindowState State() const { return _state; }
  bool IsVisible() const { return _state == WindowState::Shown; }
  bool IsInteractable() const { return _state == WindowState::Appear || _state == WindowState::Shown; }
  bool IsSuspended() const { return _state == WindowState::Suspended; }
  BaseWindow& Window() const { return *_window; }
  void SetHost(IWindowHost& host) { _host = &host; }

  void Show() { Show(false); }
  void ForceShow() { Show(true); }  // without its animation
  void Hide();
  void Kill();                    // hidden at once; everybody hears of it
  void Suspend();                 // out of sight, but still there
  void WakeUp();                  // from there
  void DelayedShow(float delay);  // out of sight until then
  void SetHidingCallBack(std::function<void()> callback) { _whenHidden = std::move(callback); }

  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void Show(bool force);
  void ChangeState(WindowState state, bool force = false);
  void End();
  engine::Sequence& Play(engine::Sequence moves);
  engine::Sequence Coming();
  engine::Sequence Going();

  IWindowHost* _host = nullptr;
  engine::Handle<BaseWindow> _window;
  engine::Handle<engine::Group> _group;
  engine::Handle<engine::Layout> _bounds;
  WindowState _state = WindowState::Hidden;
  engine::Sequence _moves;
  std::function<void()> _whenHidden;
};

}  // namespace Verdalis
