#pragma once

#include <functional>
#include <vector>

#include "framework/core/SafeCallWrapper.h"

namespace Verdalis {

// Who waits for what an outside service will say: once, or always.
template <class T>
class AdCallbacksContainer {
 public:
  using Callback = std::function<void(T)>;

  void AddCallback(Callback callback, bool isPermanent) {
    if (callback) (isPermanent ? _permanentCallbacks : _callbacks).push_back(std::move(callback));
  }
  void ProcessAllCallbacks(T result) {
    auto callbacks = std::exchange(_callbacks, {});  // one of them may add the next
    callbacks.insert(callbacks.end(), _permanentCallbacks.begin(), _permanentCallbacks.end());
    for (const Callback& each : callbacks) VQ::SafeCallWrapper::Call([&] { each(result); });
  }

 private:
  std::vector<Callback> _callbacks, _permanentCallbacks;
};

}  // namespace Verdalis
