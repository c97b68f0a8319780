#pragma once

#include <functional>
#include <vector>

#include "framework/core/Singleton.h"

namespace Verdalis {

// Runs work on a later frame: what a window or a manager can't do while it is being called itself.
class DelayedActionExecutor final : public VQ::SingleBehaviour<DelayedActionExecutor> {
 public:
  // With 0 in the executor's next pass, which may be that of the running frame. An action that may outlive its object
  // is wrapped: WhileLives(*this, [this] { … }).
  void AddAction(std::function<void()> action, int framesToSkip = 1);

 protected:
  void WhenUpdated() override;

 private:
  struct DelayedAction {
    std::function<void()> Action;  // empty once it has run
    int FramesToSkip = 0;
  };
  std::vector<DelayedAction> _actions;
};

}  // namespace Verdalis
