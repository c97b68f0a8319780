#include "game/shell/context/DelayedActionExecutor.h"

#include "framework/log/Log.h"

namespace Verdalis {

void DelayedActionExecutor::AddAction(std::function<void()> action, int framesToSkip) {
  if (action) _actions.push_back({std::move(action), framesToSkip});
}

void DelayedActionExecutor::WhenUpdated() {
  // By index: an action may add others, which have their turn in the same pass.
  for (size_t i = 0; i < _actions.size(); ++i) {
    if (_actions[i].FramesToSkip-- > 0) continue;
    try {
      std::exchange(_actions[i].Action, nullptr)();
    } catch (...) {
      VQ::Log::TraceException(engine::Capture(), true);
    }
  }
  std::erase_if(_actions, [](const DelayedAction& each) { return !each.Action; });
}

}  // namespace Verdalis
