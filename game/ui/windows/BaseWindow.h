#pragma once

#include "game/ui/View.h"
#include "game/ui/windows/WindowController.h"
#include "game/values/Kinds.h"

namespace Verdalis {

struct SceneScope;

// A window's own component. The window is made for each showing and destroyed after it; what it should remember belongs
// to whoever opens it:
//
//   windows.ShowWindow<QuitWindow>();
//   windows.ShowWindow<RobotInfoWindow>([=](RobotInfoWindow& window) { window.RobotName = name; });
//
// Its fields are filled first, then come WhenOpened, the first Refresh of all views in it, and its appearance.
class BaseWindow : public View, public ViewHost {
 public:
  std::shared_ptr<SceneScope> Scope;  // of the scene that opened it

  WindowController& Controller() const { return *Get<WindowController>(); }
  void Hide() { Controller().Hide(); }
  // Once, when it is no longer seen; also at the end of its scene, which is then still there.
  void SetHidingCallback(std::function<void()> callback) { Controller().SetHidingCallBack(std::move(callback)); }

  // Whether it opens again, filled as before, when a full-screen window that came over it has gone.
  virtual bool ComesBack() const { return false; }
  // What it shows has been paid already: the counters behind it run when it has gone and the icons fly to them.
  virtual bool HoldsCounters() const { return false; }
  bool AreViewsLive() const override {
    return Controller().IsInteractable() || Controller().State() == WindowState::Hidden;
  }

 protected:
  virtual void WhenOpened() {}
  virtual void WhenClosed() {}  // after the hiding callback
  void Refresh() override {}
  // Said in WhenOpened: there is nothing to show, so it goes at once.
  void Withdraw() { _isWithdrawn = true; }

 private:
  friend class WindowController;
  friend class WindowManager;
  bool _isWithdrawn = false;
};

}  // namespace Verdalis
