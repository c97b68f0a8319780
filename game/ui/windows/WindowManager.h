#pragma once

#include <typeindex>

#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

class WindowBackground;

// When something that begins by itself has its turn. What explains comes between these two.
enum class WindowTurn { Earned, Offered };

// All windows of the game. Each is a template named as its class, which lies in a package that the scene has opened.
// They stand on a canvas of their own that outlives scenes; the ones that are shown form a stack.
//
// What the player opens is shown at once, on top of the others. What opens by itself is enqueued: it comes when he is
// free for it, one after the other.
//
// Each opening answers whether its window will be shown, now or later. Its filling is called with the new window.
class WindowManager final : public engine::Living, public IWindowHost {
 public:
  template <class T>
  using Filling = std::function<void(T& window)>;

  WindowManager();
  ~WindowManager() override;

  WindowController* CurrentWindow() const { return _stack.empty() ? nullptr : _stack.back().Get(); }
  template <class T>
  T* Current() const {  // the current window if it is one of these
    WindowController* current = CurrentWindow();
    return current ? dynamic_cast<T*>(&current->Window()) : nullptr;
  }
  bool HasWindows() const { return !_stack.empty() || !_queue.empty(); }
  bool HasAnyActiveWindows() const;  // also one that is closing
  bool IsSceneFree() const;          // for something that needs it to itself
  bool AreCountersHeld() const;      // by a window that shows what has just been paid
  bool HasCloseButtonOver(const engine::Rect& area) const;

  // On top of the others; false while one of its class is there.
  template <class T>
  bool ShowWindow(Filling<T> fill = {}) {
    return Show(RequestFor<T>(std::move(fill)));
  }
  bool ShowWindow(std::string_view name, Filling<BaseWindow> fill) {
    return Show({.Name = std::string(name), .Fill = std::move(fill)});
  }
  // Only if there is no other.
  template <class T>
  bool ShowSingleWindow(Filling<T> fill = {}) {
    return !HasWindows() && ShowWindow<T>(std::move(fill));
  }
  // An offer, which must not become one of many: false when another one waits already.
  template <class T>
  bool ShowOrEnqueueSingleWindow(Filling<T> fill = {}) {
    return std::ranges::count(_queue, WindowTurn::Offered, &Request::When) == 0 &&
           Enqueue(RequestFor<T>(std::move(fill), WindowTurn::Offered));
  }
  // What must not be lost: false only when it is the current one, waits already, or its scene ends. Windows of one
  // class about several matters, as rewards are, say which: each is shown.
  template <class T>
  bool EnqueueWindow(Filling<T> fill = {}, std::string_view about = {}) {
    return Enqueue(RequestFor<T>(std::move(fill), WindowTurn::Earned, about));
  }
  // In place of all others. Those that say so come back with `ResumeWindows`, as soon as the player is free.
  template <class T>
  bool ShowFullscreenWindow(Filling<T> fill = {}) {
    return ShowFullscreen(RequestFor<T>(std::move(fill)));
  }
  void ResumeWindows();
  void EnqueueCallback(std::function<void()> callback);  // for whatever isn't a window
  // The next of those that wait, if the player is free. True when there is one, although it may still have to wait for
  // a window of its class.
  bool BeginNext(WindowTurn turn);

  bool TryToHideByBackgroundClick();  // not while another one closes, for which the click may have been
  bool TryToHideByBackButton();       // the current one, if it may be closed like that
  void TryToHideAllWindows(std::function<void()> callback = {});

  // A scene change begins: all windows end at once, with their hiding callbacks, while their scene is still there. None
  // opens until the next scene starts.
  void EndWindows();
  void RefreshSceneRelatedWindows() { _isClosed = false; }

  void OnStateChanging(WindowController& window, WindowState state, bool force) override;

 private:
  struct Request {
    std::string Name = {};  // of the window's class; none for a mere callback
    std::type_index Type = typeid(void);
    WindowTurn When = WindowTurn::Earned;
    std::string About = {};
    std::function<void(BaseWindow&)> Fill = {};
    std::function<void()> Act = {};
  };
  template <class T>
  static Request RequestFor(Filling<T> fill, WindowTurn when = WindowTurn::Earned, std::string_view about = {}) {
    Request request{
        .Name = std::string(engine::TypeName<T>()), .Type = typeid(T), .When = when, .About = std::string(about)};
    if (fill) request.Fill = [fill = std::move(fill)](BaseWindow& window) { fill(dynamic_cast<T&>(window)); };
    return request;
  }
  struct Opened {
    engine::Handle<WindowController> Controller;
    Request From;
    bool IsActive() const { return Controller && Controller->Owner().IsActive(); }
  };

  bool Show(const Request& request);
  bool Enqueue(Request request);
  bool ShowFullscreen(const Request& request);
  bool IsShown(const Request& request) const;
  void DimBehind(WindowController& top, bool force);

  engine::Handle<engine::Canvas> _canvas;
  engine::Handle<WindowBackground> _background;
  std::vector<Opened> _opened;  // in the order of their opening, also those that are closing
  std::vector<engine::Handle<WindowController>> _stack;
  std::vector<Request> _queue, _suspended;
  bool _isClosed = false;
};

}  // namespace Verdalis
