#pragma once

#include "game/ui/windows/BaseWindow.h"
#include "game/ui/windows/WindowContentLoader.h"

namespace Verdalis {

class WindowBackground;

// All windows of the game. They stand on a canvas of their own that outlives scenes; the ones that are shown form a
// stack, and others wait in a queue until it is empty.
//
// Each opening answers whether its window will be shown, now or later. Its filling is called with the new window.
class WindowManager final : public engine::Living, public IWindowHost {
 public:
  template <class T>
  using Filling = std::function<void(T& window)>;

  explicit WindowManager(WindowContentLoader& loader);
  ~WindowManager() override;

  WindowController* CurrentWindow() const { return _stack.empty() ? nullptr : _stack.back().Get(); }
  template <class T>
  T* Current() const {  // the current window if it is one of these
    WindowController* current = CurrentWindow();
    return current ? dynamic_cast<T*>(&current->Window()) : nullptr;
  }
  bool HasWindows() const { return !_stack.empty() || !_queue.empty() || !_loading.empty(); }
  bool HasAnyActiveWindows() const;  // also one that is closing

  // On top of the others; false while one of its class is there.
  template <class T>
  bool ShowWindow(Filling<T> fill = {}) {
    return Show(RequestFor<T>(std::move(fill)));
  }
  // Only if there is no other.
  template <class T>
  bool ShowSingleWindow(Filling<T> fill = {}) {
    return !HasWindows() && ShowWindow<T>(std::move(fill));
  }
  // Now or after those that are shown; false when another one waits already.
  template <class T>
  bool ShowOrEnqueueSingleWindow(Filling<T> fill = {}) {
    return (!HasWindows() || _queue.empty()) && EnqueueWindow<T>(std::move(fill));
  }
  // Now or after all others; false when it is the current one or waits already.
  template <class T>
  bool EnqueueWindow(Filling<T> fill = {}) {
    return Enqueue(RequestFor<T>(std::move(fill)));
  }
  // In place of all others. Those that say so come back with `ResumeWindows`.
  template <class T>
  bool ShowFullscreenWindow(Filling<T> fill = {}) {
    return ShowFullscreen(RequestFor<T>(std::move(fill)));
  }
  void ResumeWindows();
  void EnqueueCallback(std::function<void()> callback);  // at once if there is no window

  bool TryToHideByBackgroundClick() { return TryToHideByBackButton(); }
  bool TryToHideByBackButton();  // the current one, if it may be closed like that
  void TryToHideAllWindows(std::function<void()> callback = {});

  // A scene change begins: all windows end at once, with their hiding callbacks, while their scene is still there. None
  // opens until the next scene starts.
  void EndWindows();
  void PrepareForSceneLoading() { _loader.PreloadToCache(); }
  void RefreshSceneRelatedWindows();

  void OnStateChanging(WindowController& window, WindowState state, bool force) override;
  void OnStateChanged() override;

 private:
  struct Request {
    std::string Name = {};  // of the window's class; none for a mere callback
    std::type_index Type = typeid(void);
    bool (*Matches)(const BaseWindow&) = nullptr;  // a window of that class or a derived one
    std::function<void(BaseWindow&)> Fill = {};
    std::function<void()> Act = {};
  };
  template <class T>
  static Request RequestFor(Filling<T> fill) {
    Request request{.Name = std::string(engine::TypeName<T>()), .Type = typeid(T)};
    request.Matches = [](const BaseWindow& window) { return dynamic_cast<const T*>(&window) != nullptr; };
    if (fill) request.Fill = [fill = std::move(fill)](BaseWindow& window) { fill(static_cast<T&>(window)); };
    return request;
  }
  struct Opened {
    engine::Handle<WindowController> Controller;
    Request From;
    bool IsActive() const { return Controller && Controller->Owner().IsActive(); }
  };

  bool Show(Request request);
  bool Enqueue(Request request);
  bool ShowFullscreen(Request request);
  bool IsShown(const Request& request) const;
  bool Open(Request request, engine::Template& source);
  void ServeQueue();
  void DimBehind(WindowController& top, bool force);

  WindowContentLoader& _loader;
  engine::Handle<engine::Canvas> _canvas;
  engine::Handle<WindowBackground> _background;
  std::vector<Opened> _opened;  // in the order of their opening, also those that are closing
  std::vector<engine::Handle<WindowController>> _stack;
  std::vector<Request> _queue, _suspended;
  std::vector<std::string> _loading;  // emptied when the scene changes: what still comes is left alone
  bool _isClosed = false;
  bool _isQueueDue = false;  // with the next change that has been told
};

}  // namespace Verdalis
