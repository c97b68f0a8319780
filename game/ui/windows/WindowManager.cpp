#include "game/ui/windows/WindowManager.h"

#include "engine/controls/ScrollArea.h"
#include "game/events/WindowEvents.h"
#include "game/ui/Attention.h"
#include "game/ui/windows/WindowBackground.h"
#include "game/values/LogTags.h"

namespace Verdalis {

// What every screen has room for. Windows are drawn larger than the bars behind them: they are to be read.
constexpr engine::Vector2 Room = {1400, 2480};

namespace {

// The mouse wheel turns the current window's only list, wherever the pointer is.
class WindowWheel final : public engine::Component, public engine::WheelHandler {
 public:
  const WindowManager* Windows = nullptr;

  void OnWheel(float notches) override {
    const WindowController* current = Windows->CurrentWindow();
    if (!current) return;
    const auto lists = current->Owner().GetAllBelow<engine::ScrollArea>(false);
    if (lists.size() == 1) lists.front()->OnWheel(notches);
  }
};

}  // namespace

WindowManager::WindowManager() {
  engine::Object* root = engine::Object::Make("[UICanvas]");
  root->SurviveSceneLoads();
  _canvas = root->Add<engine::Canvas>();
  _canvas->SetKind(engine::CanvasKind::Screen);
  _canvas->SetReference(Room);
  _canvas->SortingLayer.Id = engine::SortingLayers::Id("UI");
  _canvas->SortingOrder = 100;
  root->Add<WindowWheel>()->Windows = this;
}

WindowManager::~WindowManager() {
  if (_canvas) _canvas->Owner().Destroy();
}

bool WindowManager::HasAnyActiveWindows() const { return std::ranges::any_of(_opened, &Opened::IsActive); }

bool WindowManager::IsSceneFree() const {
  return Attention::IsFree() && !HasAnyActiveWindows() &&
         std::ranges::count(_queue, WindowTurn::Earned, &Request::When) == 0;
}

bool WindowManager::AreCountersHeld() const {
  return std::ranges::any_of(
      _opened, [](const Opened& each) { return each.IsActive() && each.Controller->Window().HoldsCounters(); });
}

bool WindowManager::HasCloseButtonOver(const engine::Rect& area) const {
  return std::ranges::any_of(_opened, [&](const Opened& each) {
    if (!each.IsActive() || !each.Controller->HideButton) return false;
    const engine::Rect button = engine::Layout::Of(&each.Controller->HideButton->Owner())->WorldRect();
    return button.X < area.Max().X && area.X < button.Max().X && button.Y < area.Max().Y && area.Y < button.Max().Y;
  });
}

bool WindowManager::IsShown(const Request& request) const {
  return std::ranges::any_of(_opened,
                             [&](const Opened& each) { return each.IsActive() && each.From.Name == request.Name; });
}

// --- Opening

bool WindowManager::Show(const Request& request) {
  if (_isClosed || IsShown(request)) return false;
  const auto source = engine::Packages::Find<engine::Template>(request.Name);
  BaseWindow* window = source ? source->Copy<BaseWindow>(&_canvas->Owner(), engine::CopyPlace::Own) : nullptr;
  if (!window || !window->Get<WindowController>()) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Window, "WindowManager: there is no window {0}", request.Name);
    if (window) window->Owner().Destroy();
    return false;
  }
  engine::Handle<BaseWindow> opened = window;
  WindowController& controller = window->Controller();
  controller.SetHost(*this);
  std::erase_if(_opened, [](const Opened& each) { return !each.Controller; });
  _opened.push_back({&controller, request});
  engine::Guarded(
      [&] {
        if (request.Fill) request.Fill(*window);
        if (opened) window->WhenOpened();
      },
      request.Name);
  if (!opened) return false;
  if (window->_isWithdrawn) {
    window->Owner().Destroy();
    return false;
  }
  View::RefreshBelow(window->Owner());
  controller.Show();  // nothing happens if the filling has shown it in its own way
  return true;
}

bool WindowManager::Enqueue(Request request) {
  const auto isSame = [&](const Request& each) { return each.Name == request.Name && each.About == request.About; };
  const bool isCurrent = CurrentWindow() && std::ranges::any_of(_opened, [&](const Opened& each) {
                           return each.Controller == CurrentWindow() && isSame(each.From);
                         });
  if (_isClosed || isCurrent || std::ranges::any_of(_queue, isSame)) return false;
  const std::type_index type = request.Type;
  _queue.push_back(std::move(request));
  VQ::EventManager::Fire(Events::Window_WindowEnqueued{type});
  return true;
}

void WindowManager::EnqueueCallback(std::function<void()> callback) {
  if (!callback) return VQ::Log::TraceError(VerdalisLogTag::Window, "WindowManager.EnqueueCallback: callback is null!");
  _queue.push_back({.Act = std::move(callback)});
  VQ::EventManager::Fire(Events::WindowActionEnqueued{});
}

bool WindowManager::BeginNext(WindowTurn turn) {
  const auto next = std::ranges::find(_queue, turn, &Request::When);
  if (next == _queue.end()) return false;
  if (!Attention::IsFree() || !_stack.empty() || (!next->Act && IsShown(*next))) return true;
  const Request request = std::move(*next);
  _queue.erase(next);
  if (request.Act)
    engine::Guarded(request.Act);
  else
    Show(request);
  return true;
}

bool WindowManager::ShowFullscreen(const Request& request) {
  if (_isClosed || IsShown(request)) return false;
  Attention opening;
  opening.Take();  // nothing begins because the others have gone
  for (const Opened& each : std::vector(_opened)) {
    if (!each.Controller) continue;
    const bool comesBack = each.Controller->Window().ComesBack();
    each.Controller->Kill();
    if (comesBack) _suspended.push_back(each.From);
  }
  return Show(request);
}

void WindowManager::ResumeWindows() {
  if (_suspended.empty()) return;
  _queue.insert(_queue.begin(), {.Act = [this, all = std::exchange(_suspended, {})] {
                  for (const Request& each : all) Show(each);
                }});
}

// --- Closing

bool WindowManager::TryToHideByBackButton() {
  WindowController* current = CurrentWindow();
  if (!current || !current->BackgroundHide) return false;
  current->Hide();
  return true;
}

bool WindowManager::TryToHideByBackgroundClick() {
  const auto isClosing = [](const Opened& each) {
    return each.Controller && each.Controller->State() == WindowState::Disappear;
  };
  return std::ranges::none_of(_opened, isClosing) && TryToHideByBackButton();
}

void WindowManager::TryToHideAllWindows(std::function<void()> callback) {
  while (TryToHideByBackButton()) {
  }
  if (callback) callback();
}

void WindowManager::EndWindows() {
  _isClosed = true;
  _suspended.clear();
  _queue.clear();
  for (const Opened& each : std::vector(_opened))
    if (each.Controller) each.Controller->Kill();
  _opened.clear();
  _stack.clear();
}

// --- The windows' own changes

void WindowManager::OnStateChanging(WindowController& window, WindowState state, bool force) {
  if (state == WindowState::Appear) {
    _stack.emplace_back(&window);
    window.Owner().SetLast();
    DimBehind(window, force);
  } else if (state == WindowState::Disappear || state == WindowState::Hidden) {
    if (std::erase_if(_stack, [&](const auto& each) { return each == &window; }) == 0) return;
    if (_stack.empty()) {
      if (_background) _background->Hide(!window.WithBackground);
      return;
    }
    DimBehind(*CurrentWindow(), false);
    window.Owner().SetLast();  // it leaves above the one that it uncovers
    if (CurrentWindow()->IsSuspended()) CurrentWindow()->WakeUp();
  } else {
    return;
  }
  VQ::EventManager::Fire(Events::Window_TopWindowChanged{CurrentWindow()});
}

void WindowManager::DimBehind(WindowController& top, bool force) {
  if (!_background) {
    if (const auto source = engine::Packages::Find<engine::Template>("WindowBackground")) {
      _background = source->Copy<WindowBackground>(&_canvas->Owner(), engine::CopyPlace::Own);
      _background->Owner().SetActive(false);
      _background->Button->Clicked.Add({this, &WindowManager::TryToHideByBackgroundClick});
    }
  }
  const bool isWanted = std::ranges::any_of(_stack, [](const auto& each) { return each && each->WithBackground; });
  if (_background && top.WithBackground) {
    const engine::Object* covered = nullptr;  // not one that is closing: it leaves in the light
    for (const auto& each : _stack)
      if (each && each != &top) covered = &each->Owner();
    _background->StandAbove(covered);
    _background->Show(force);
  } else if (_background && !isWanted) {
    _background->Hide(false);
  }
}

}  // namespace Verdalis
