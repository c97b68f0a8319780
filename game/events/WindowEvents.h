// How windows come and go.
#pragma once

#include <typeindex>

#include "engine/base/Living.h"
#include "game/values/Kinds.h"

namespace Verdalis {

class WindowController;

namespace Events {

struct Window_Appear {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_Show {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_Disappear {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_Hide {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_StateChanged {
  engine::Handle<WindowController> Window;
  WindowState State = WindowState::Hidden;
  bool Force = false;
};
struct Window_TopWindowChanged {
  engine::Handle<Verdalis::WindowController> WindowController;
};
struct Window_WindowEnqueued {
  std::type_index Type = typeid(void);
};
struct WindowActionEnqueued {};
struct DeepLinkWindowClosed {
  CloseType ClosingType = CloseType::Close;
};

}  // namespace Events
}  // namespace Verdalis
